/** Shoemarker tells how many of a size there are when one puts it into the order, which its own page alone may do. */
import { sleep } from '../../core/clock.ts';
import { amongScripts, evalIn } from '../../core/page-script.ts';
import { closeHidden, failureOf, openHidden } from '../page-access.ts';
import { FETCH_FAILED, type RawStockRow } from '../records.ts';
import { SHOEMARKER_API } from '../sites/shoemarker.ts';
import { apiDone, careful } from '../stock-frame.ts';

const TRIES = 12;
const PAUSE_MS = 700;
/** Of all sizes together. */
const RUN_MS = 30_000;

/** In the page: every size with the answer to it. Nothing while the page offers none. */
const orderEach = async (code: string, api: typeof SHOEMARKER_API) => {
  // biome-ignore lint/suspicious/noExplicitAny: the page's own library
  const library = (globalThis as any).jQuery;
  const sizes = [...document.querySelectorAll<HTMLInputElement>(api.sizes)];
  const delivery = document.querySelector<HTMLInputElement>(api.delivery)?.value ?? '';
  const answers: [size: string, html: string][] = [];
  for (const { value, labels } of sizes) {
    const { fields } = api;
    const data = {
      [fields.product]: code,
      [fields.size]: value,
      [fields.oldProduct]: '',
      [fields.oldSize]: '',
      [fields.delivery]: delivery,
    };
    const html = await new Promise<string>(done => {
      const failed = () => done('');
      library.ajax({ type: 'POST', url: api.add, data, dataType: 'text', success: done, error: failed });
    });
    const name = labels?.[0]?.textContent?.trim().split(/\s/)[0];
    answers.push([name || value, html]);
    await new Promise(done => setTimeout(done, 300));
  }
  return answers.length ? answers : null;
};

const leftIn = (html: string): number => {
  const found = SHOEMARKER_API.left.map(pattern => pattern.exec(html)?.[1]).find(Boolean);
  return Number(found ?? Number.NaN);
};

export const shoemarkerStock = careful(async url => {
  const code = SHOEMARKER_API.id.exec(url)?.[1];
  if (!code) return null;
  const page = SHOEMARKER_API.page.replace('{id}', code);
  const hidden = await openHidden(page);
  try {
    const failure = failureOf(hidden, page);
    if (failure) return failure === FETCH_FAILED ? null : { error: failure };
    for (let turn = 0; turn < TRIES; turn++) {
      await sleep(PAUSE_MS);
      const answers = await evalIn(hidden.w, amongScripts(orderEach, code, SHOEMARKER_API), RUN_MS);
      if (answers) return apiDone(answers.map(([size, html]): RawStockRow => [size, leftIn(html)]));
    }
    return null;
  } finally {
    closeHidden(hidden);
  }
});

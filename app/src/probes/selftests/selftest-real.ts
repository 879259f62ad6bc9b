/**
 * `--realcheck=FILE.json`: looks up products whose price somebody has noted by hand, `[{ "url", "price", "model_no" }]`,
 * and tells where the program sees something else. What is left out of a line is not compared.
 */
import { readFile, writeFile } from 'node:fs/promises';
import type { MainWindow, Page } from '../../../../shell/types.ts';
import { isRecord } from '../../../contract/page/convert.ts';
import type { SingleListItem } from '../../../contract/page.ts';
import { sleep } from '../../core/clock.ts';
import { Report } from './report.ts';

interface Held {
  getWin(): MainWindow | null;
  getSite(): Page | null;
  file: string;
}

/** Between two lookups the program wants a pause. */
const GAP_MS = 2000;

export const run = async ({ getWin, getSite, file }: Held) => {
  const report = new Report('realcheck');
  const noted: unknown = JSON.parse(await readFile(file, 'utf8'));
  if (!Array.isArray(noted)) throw new Error(`${file} holds no list`);
  const found: object[] = [];
  for (const wanted of noted.filter(isRecord)) {
    const answer = await getWin()!.run<{ ok: boolean; message?: string }>(
      `jw.lookupFrom(${JSON.stringify({ url: String(wanted.url) })})`,
    );
    const [item] = await getWin()!.run<SingleListItem[]>('jw.state().then(({ list }) => list)');
    const seen = { price: item?.price ?? null, model_no: item?.model_no ?? '' };
    const names = (['price', 'model_no'] as const).filter(name => name in wanted);
    const wrong = names.filter(name => seen[name] !== wanted[name]);
    report.check(String(wanted.url), answer.ok && !wrong.length, answer.ok ? seen : answer.message);
    found.push({ ...wanted, found: seen, at: getSite()?.url });
    await sleep(GAP_MS);
  }
  report.end();
  await writeFile(file.replace(/\.json$/i, '.found.json'), JSON.stringify(found, null, 1));
};

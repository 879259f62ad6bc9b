/** The products that KREAM's search has found, as somebody wants to see them who stores goods there. */
import type { StorageCard } from '../../../contract/page.ts';
import { inPage } from '../../core/page-script.ts';
import { LOGIN } from '../marks/every-page.ts';
import { FOUND } from '../marks/search-page.ts';

const TIMES = { 만: 10_000, 천: 1_000 };

const cards = (login: string, marks: typeof FOUND, times: Record<string, number>) => {
  if (location.pathname.startsWith(login) || document.readyState === 'loading') return null;
  const { id, name, en, style } = marks.record;
  const known = new Map<string, Record<string, unknown>>();
  try {
    const list: unknown[] = JSON.parse(document.querySelector(marks.data)!.textContent!);
    for (const entry of list) {
      if (typeof entry !== 'string' || !entry.includes(`"${id}"`)) continue;
      const product = JSON.parse(entry);
      known.set(String(product[id]), product);
    }
  } catch {
    // The cards tell the most important things too.
  }

  const found = new Map<string, StorageCard>();
  for (const link of document.querySelectorAll<HTMLAnchorElement>(marks.link)) {
    const pid = /^\/products\/(\d{1,12})/.exec(link.pathname)?.[1];
    if (!pid || found.has(pid) || link.hostname !== location.hostname) continue;
    const product = known.get(pid);
    const wordsOf = (field: string, selector = '') =>
      String(
        product?.[field] ?? (selector && link.querySelector<HTMLElement>(selector)?.innerText) ?? '',
      ).trim();
    const [, count, unit = ''] = new RegExp(marks.trades).exec(link.innerText) ?? [];
    const thumb = link.querySelector('img')?.src ?? '';
    found.set(pid, {
      pid,
      name: wordsOf(name, marks.name),
      en: wordsOf(en, marks.en),
      style: wordsOf(style),
      thumb: thumb.startsWith('https:') ? thumb.slice(0, 500) : '',
      trades: count ? Math.round(Number(count.replaceAll(',', '')) * (times[unit] ?? 1)) : null,
      buyOnly: new RegExp(marks.buyOnly).test(link.innerText),
    });
  }
  const isNothing = new RegExp(marks.nothing).test(document.body.innerText);
  return found.size || isNothing ? { items: isNothing ? [] : [...found.values()] } : null;
};
export const FOUND_CARDS = inPage(cards, LOGIN, FOUND, TIMES);

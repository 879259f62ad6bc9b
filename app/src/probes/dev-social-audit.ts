/**
 * Which sites really offer a login with Kakao, Naver or Apple? Compared with what the program believes of them; nothing
 * is pressed but what shows the buttons. `{ "ids": ["ssg"] }` looks at those sites only.
 */
import { PROVIDERS, WAYS } from '../../contract/providers.ts';
import { inPage } from '../links/form.ts';
import type { eyes } from '../links/form-hands.ts';
import { stateOf } from '../links/link-states.ts';
import { MARKS } from '../links/marks.ts';
import { BUTTONS } from '../links/providers.ts';
import { RECORDS } from '../links/sites.ts';
import { withLoginPage } from './login-pages.ts';

/** Whether the button is there, and whether the program believes so. */
const VERDICTS: Record<string, string> = {
  'true true': 'yes',
  'false false': 'no',
  'true false': 'new',
  'false true': 'missing',
};

/** In the page: whether a control is there that has this selector, or else says or is called this. */
const hasButton = ({ see, labelOf, CONTROLS }: ReturnType<typeof eyes>, selector: string, name: string) => {
  if (selector) return see(selector).length > 0;
  const wanted = new RegExp(name, 'i');
  const about = (one: HTMLElement) =>
    [labelOf(one), one.id, one.className, one.getAttribute('href'), one.getAttribute('onclick')].join(' ');
  return see<HTMLElement>(CONTROLS).some(one => wanted.test(about(one)));
};

export const run = async (answer: (line: object) => void, options: unknown) => {
  const { ids } = (options ?? {}) as { ids?: string[] };
  const found: object[] = [];
  for (const site of RECORDS.filter(({ id, alt }) => !alt && (ids?.includes(id) ?? true))) {
    const { socialPre = [], buttons = {} } = MARKS[site.id].login ?? {};
    const line = await withLoginPage(site, site.socialLogin, socialPre, async page => {
      const looks = WAYS.map(async way => {
        const there = await inPage(page, hasButton, buttons[way] ?? '', BUTTONS[way]);
        const believed = PROVIDERS[way].sites.includes(site.id);
        return [way, there === null ? 'no answer' : VERDICTS[`${there} ${believed}`]];
      });
      return Object.fromEntries(await Promise.all(looks)) as Record<string, string>;
    }).catch(error => ({ error: String(error) }));
    // A member finds no such buttons.
    const seen = { site: site.id, state: stateOf(site.id), ...line };
    answer(seen);
    found.push(seen);
  }
  return found;
};

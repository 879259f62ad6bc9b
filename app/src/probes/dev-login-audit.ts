/** Does the program still find the login form of every site? A site without one has a new page, or knows the user. */
import { sleep } from '../core/clock.ts';
import { readForm } from '../links/form.ts';
import { stateOf } from '../links/link-states.ts';
import { MARKS } from '../links/marks.ts';
import { RECORDS } from '../links/sites.ts';
import { withLoginPage } from './login-pages.ts';

const FORM_MS = 6000;

export const run = async (answer: (line: object) => void) => {
  const found: object[] = [];
  for (const site of RECORDS.filter(({ id }) => MARKS[id].login)) {
    const { pre = [], next } = MARKS[site.id].login!;
    const line = await withLoginPage(site, site.login, pre, async page => {
      let form = await readForm(page);
      for (let waited = 0; !form?.hasPassword && waited < FORM_MS; waited += 1000) {
        await sleep(1000);
        form = await readForm(page);
      }
      return { form: form?.hasPassword ?? false, extra: form?.extra ?? '' };
    }).catch(error => ({ error: String(error) }));
    const seen = { site: site.id, state: stateOf(site.id), ...(next && { idFirst: true }), ...line };
    answer(seen);
    found.push(seen);
  }
  return found;
};

/** How the page steers the mall view and the view of auto sourcing, and lets go of the product looked up there. */
import type { View } from '../../../shell/types.ts';
import { SITE_EVENTS } from '../../contract/page.ts';
import { autoView, siteView } from '../core/embedded-views.ts';
import { startPage } from '../core/own-pages.ts';
import { handle } from '../core/requests.ts';
import { features } from '../features.ts';
import { pickList, resolveInput } from './platforms.ts';
import { refusal, WORDS } from './road.ts';
import { clear, current, saveList } from './single-list.ts';

/** Nobody waits for the page: the view itself tells how its load went. */
const COMMANDS = new Map<string, (view: View, start: string) => Promise<unknown>>([
  ['back', view => view.back()],
  ['forward', view => view.forward()],
  ['reload', view => view.reload()],
  ['home', (view, start) => view.load(start)],
]);

export const init = () => {
  handle('platforms', pickList);

  handle('go', input => {
    const found = resolveInput(input);
    if (!found.ok) return found;
    const view = siteView();
    if (!view) return refusal(WORDS.noView);
    view.load(found.url).catch(() => {});
    return found;
  });

  handle('navCmd', (target, command) => {
    const inAuto = target === 'auto';
    const view = inAuto ? autoView() : siteView();
    if (!view) return { ok: false };
    if (inAuto && features.autoRuns()) {
      return refusal('자동 소싱이 이 화면을 쓰고 있어요. 멈춘 뒤 다시 눌러 주세요.');
    }
    COMMANDS.get(command)?.(view, startPage(target === 'auto' ? 'auto' : 'site')).catch(() => {});
    return { ok: true };
  });

  handle('list', current);
  handle('removeItem', id => saveList(current().filter(item => item.id !== id)));
  handle('clearList', () => {
    clear();
    siteView()?.push(SITE_EVENTS.emptied.name, null);
  });
};

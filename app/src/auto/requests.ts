/** What the page asks of auto sourcing: its list pages, its runs, and where its view stands. */

import { type Result, refuse } from '../../contract/page.ts';
import { autoView } from '../core/embedded-views.ts';
import { type Outside, openOutside } from '../core/open-outside.ts';
import { handle, str } from '../core/requests.ts';
import { publicState } from '../core/server-client.ts';
import { showAuto } from '../core/slots.ts';
import { isHttp } from '../core/web-address.ts';
import { features } from '../features.ts';
import { externalUrl, showSource } from '../market/index.ts';
import { PLATFORMS, resolveInput } from '../sourcing/index.ts';
import { DETAIL_KINDS } from './details.ts';
import { itemUrl } from './malls.ts';
import * as matchRequests from './match-requests.ts';
import type { Engine } from './parts.ts';
import * as list from './url-list.ts';

const ADDRESS = 1000;
/** Keys of products that were split off are longer than those of the malls. */
const KEY = 24;

const BUSY = '자동 소싱이 이 화면을 쓰고 있어요. 멈춘 뒤 다시 해 주세요.';
const LOGIN = '먼저 로그인해 주세요.';

const isHome = (url: string) => PLATFORMS.some(platform => platform.url === url);

export const init = (engine: Engine, desktop: Outside) => {
  const { records, run } = engine;
  matchRequests.init(engine);
  const isIdle = () => !engine.running && !engine.checking;
  const show = (url: string) => {
    if (isIdle())
      autoView()
        ?.load(url)
        .catch(() => {});
  };

  /** Without an address it is the page that the view shows. */
  const add = (typed: string, memo: string): Result<{ url: string; moved?: boolean }> => {
    const open = autoView()?.url ?? '';
    const current = isHttp(open) ? open : '';
    let target = current;
    if (typed && typed !== current) {
      const found = resolveInput(typed);
      if (!found.ok) return found;
      if (isHome(found.url)) {
        if (!isIdle()) return refuse(BUSY);
        show(found.url);
        return {
          ok: false,
          moved: true,
          message: '쇼핑몰을 열었어요. 원하는 목록 페이지에서 추가를 눌러 주세요.',
        };
      }
      target = found.url;
    }
    if (!target) return refuse('추가할 목록 페이지의 주소를 넣어 주세요.');
    const added = list.addUrl(engine, target, memo);
    if (added.ok && target !== current) show(added.url);
    return added;
  };

  handle('autoGet', records.publicState);
  handle('autoItems', records.listItems);

  handle('autoGo', typed => {
    if (!autoView()) return refuse('화면을 준비하고 있어요. 잠시 뒤 다시 눌러 주세요.');
    if (!isIdle()) return refuse(BUSY);
    const found = resolveInput(typed);
    if (found.ok) show(found.url);
    return found;
  });
  handle('autoOpen', url => {
    if (!isIdle()) return refuse(BUSY);
    const checked = list.checkUrl(url);
    if (checked.ok) show(checked.url);
    return checked.ok ? { ok: true } : checked;
  });

  handle('autoAddUrl', (typed, memo) => add(str(typed, ADDRESS), memo));
  handle('autoSetMemo', (index, memo) => list.setMemo(engine, index, memo));
  handle('autoRemoveUrl', index => list.removeUrl(engine, index));
  handle('autoMoveUrl', (index, direction) =>
    Math.abs(direction) === 1 ? list.moveUrl(engine, index, direction) : { ok: false as const },
  );
  handle('autoClearResults', () => list.clearResults(engine));
  handle('autoResetJob', () => list.resetJob(engine));

  handle('autoStart', async resume => {
    if (!publicState().loggedIn) return refuse(LOGIN);
    await features.yieldToUser().catch(() => {});
    return run.start(resume);
  });
  handle('autoStop', run.stop);
  handle('autoCheckSelected', async numbers =>
    publicState().loggedIn ? engine.rechecks.picked(numbers.map(no => str(no, KEY))) : refuse(LOGIN),
  );

  handle('autoShowSite', mall => {
    const lane = engine.laneOf.get(mall);
    showAuto(lane ?? 0);
    return { ok: true, live: lane !== undefined };
  });

  handle('autoOpenItem', async no => {
    const item = records.item(no.slice(0, KEY));
    const url = item && itemUrl(item);
    if (!url || !(await showSource(url))) return refuse('상품 페이지를 찾지 못했어요.');
    return { ok: true };
  });

  handle('autoDetail', async (no, typed) => {
    if (!publicState().loggedIn) return refuse(LOGIN);
    const kind = DETAIL_KINDS.find(one => one === typed);
    return kind ? engine.details.fetch(no, kind) : { ok: false as const };
  });

  handle('autoReveal', async (market, no) => {
    if (market !== 'kream' && market !== 'poizon') return { ok: false as const };
    const item = records.item(no);
    if (!item?.model_no) return refuse('모델번호가 있는 상품만 마켓에서 열 수 있어요.');
    const url = externalUrl(market, item.model_no, item.kream?.url ?? '', item.poizon?.spu ?? '');
    if (!url) return refuse('열 주소를 만들지 못했어요.');
    return openOutside(desktop, url);
  });
};

/** Sets right every login that came loose: by itself where it can, in login windows where only the user can. */
import type { Result } from '../../contract/page/row.ts';
import { pool } from '../core/pool.ts';
import { push } from '../core/requests.ts';
import * as store from '../core/store.ts';
import { supported } from './auto-login.ts';
import { runAuto } from './keeping.ts';
import { list, stateOf, tell } from './link-states.ts';
import { isGivenUp } from './login-guard.ts';
import { isReachable, openLogins } from './login-queue.ts';

const AT_ONCE = 2;
/** Whoever logs in there types a code that he gets each time. */
const LEFT_ALONE = 'kreampartner';

type Fixed = Result<{ text: string; opened: number }>;

let busy = false;
let stopped = false;
/** The user has enough of it: logins that are under way come to their end, and nothing new begins. */
export const stopFixing = () => {
  stopped = true;
};

export const fixAll = async (): Promise<Fixed> => {
  if (busy) return { ok: false, message: '이미 다시 연결하고 있어요. 끝날 때까지 기다려 주세요.' };
  busy = true;
  stopped = false;
  try {
    return await fix();
  } finally {
    busy = false;
  }
};

const fix = async (): Promise<Fixed> => {
  const rows = list().filter(({ id, state }) => state !== 'linked' && id !== LEFT_ALONE && isReachable(id));
  const lost = rows.map(({ id }) => id);
  if (!lost.length) return { ok: true, text: '모두 연동돼 있어요.', opened: 0 };

  await logInAgain(
    lost.length,
    lost.filter(id => supported(id) && store.hasLogin(id) && store.getAuto(id) && !isGivenUp(id)),
  );
  const left = lost.filter(id => stateOf(id) !== 'linked').length;
  const opened = stopped ? 0 : openLogins(lost);
  const text =
    left && !opened
      ? `그만뒀어요. 아직 로그인하지 않은 곳이 ${left}곳 있어요.`
      : resultOf(lost.length, opened);
  push('onLinkProgress', { step: 'end', text });
  tell();
  return { ok: true, text, opened };
};

const logInAgain = async (all: number, ids: string[]) => {
  const total = ids.length;
  let done = 0;
  push('onLinkProgress', { step: 'start', text: `풀린 곳 ${all}곳을 다시 연결하고 있어요.`, done, total });
  await pool(ids, AT_ONCE, async id => {
    if (stopped) return;
    await runAuto(id, { user: true, quiet: true });
    done++;
    if (stopped) return;
    push('onLinkProgress', {
      step: 'login',
      text: `다시 로그인하는 중이에요 (${done}/${total})`,
      done,
      total,
    });
  });
};

const resultOf = (lost: number, opened: number) => {
  if (!opened) return `풀린 곳 ${lost}곳을 모두 다시 연결했어요.`;
  const windows = `${opened}곳은 차례로 열리는 창에서 직접 로그인해 주세요.`;
  return lost > opened ? `${lost - opened}곳을 다시 연결했어요. ${windows}` : windows;
};

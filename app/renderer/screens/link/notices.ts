/** News of logins that the program makes by itself, wherever the user is. */
import type { AutoLoginNotice } from '../../../contract/page.ts';
import { toast } from '../../frame/messages.ts';
import { S } from '../../frame/state.ts';
import { nameOf } from './providers.ts';

/** What follows the site's name. */
const NOTICES: Record<string, string[]> = {
  ok: [' 자동 로그인에 성공했어요.'],
  needs_user: [': ', '추가 인증이 필요해요. 플랫폼 로그인에서 직접 로그인해 주세요.'],
  bad: [': ', '저장된 아이디/비밀번호가 맞지 않아요. 플랫폼 로그인에서 계정을 다시 저장해 주세요.'],
  locked: [
    ': ',
    '사이트가 비밀번호 여러 번 실패로 로그인을 잠갔어요. 사이트에서 직접 비밀번호를 바꾼 뒤 플랫폼 로그인에서 새 비밀번호로 다시 저장해 주세요(그 전까지 자동 로그인을 하지 않아요).',
  ],
  vain: [
    ': ',
    '저장된 계정으로 여러 번 로그인하지 못했어요. 플랫폼 로그인에서 계정을 다시 저장하거나 직접 로그인해 주세요(그 전까지 자동 로그인을 하지 않아요).',
  ],
  blocked: [': ', '접근 제한 또는 캡차 때문에 자동 로그인을 멈췄어요. 직접 로그인해 주세요.'],
  fail: [' 자동 로그인에 실패했어요. 직접 로그인해 주세요.'],
  manual: [
    ': ',
    '계정을 저장했어요. 보안코드가 필요해서 자동으로는 로그인하지 않아요. [로그인]을 누르면 아이디·비밀번호를 채워 둘게요 — 보안코드만 직접 넣어 주세요.',
  ],
};

/** The same where the user logs in with his account at this provider. */
const socialNotice = (result: string, way: string): string[] | undefined => {
  if (result === 'needs_user') {
    return [
      ': ',
      `${way} 로그인이 풀렸거나 확인이 필요해요. 플랫폼 로그인에서 직접 로그인해 주세요(${way} "로그인 상태 유지"를 켜 주세요).`,
    ];
  }
  if (result !== 'fail') return;
  return [': ', `로그인 화면에서 ${way} 버튼을 찾지 못했어요. 직접 로그인해 주세요.`];
};

/** While nobody waits for it, only what went wrong is news. */
const NO_NEWS = ['ok', 'manual'];

/** The row of the site keeps saying so: told again with every look, it would sound like another try. */
const LASTING = ['bad', 'locked', 'vain'];
const told = new Map<string, string>();

export function onAuto({ id, label, result, social, quiet }: AutoLoginNotice): void {
  const isOld = LASTING.includes(result) && told.get(id) === result;
  told.set(id, result);
  const notice = (social && socialNotice(result, nameOf(social))) || NOTICES[result];
  if (!notice || (quiet && (isOld || NO_NEWS.includes(result)))) return;
  // He is at it already.
  if (result === 'needs_user' && S.links.some(row => row.id === id && row.busy)) return;
  toast([label, ...notice], result === 'manual' ? 9000 : 7000);
}

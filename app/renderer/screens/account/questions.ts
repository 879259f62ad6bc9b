/** What the program asks after a login: to agree to changed terms, and once for each account to look at the settings. */
import { DOCUMENTS } from '../../../contract/server.ts';
import { jwDialog } from '../../frame/dialog.ts';
import { recall, remember } from '../../frame/memory.ts';
import { toast } from '../../frame/messages.ts';
import { go } from '../../frame/navigation.ts';
import { $, api, S } from '../../frame/state.ts';

const TOAST_MS = 6000;

/** Each is asked once in the page's life. */
let termsAsked = false;
let setupAsked = false;

/** A second question would close the first and so answer it. */
let asking = false;

export async function askWhatIsDue(): Promise<void> {
  if (asking) return;
  asking = true;
  const { terms } = S.auth;
  if (terms?.needs_consent && !termsAsked) await askTerms(terms.version);
  if (S.auth.loggedIn) await setupGuide(S.auth.email ?? '');
  asking = false;
}

async function askTerms(version: string): Promise<void> {
  termsAsked = true;
  const agreed = await jwDialog(
    '약관 변경 안내',
    `이용약관과 개인정보처리방침이 바뀌었어요.

· 이용약관: ${DOCUMENTS.terms}
· 개인정보처리방침: ${DOCUMENTS.privacy}

내용을 확인하시고 동의하면 계속 사용할 수 있어요. 동의하지 않으면 로그아웃돼요.`,
    { ok: '동의하고 계속', cancel: '동의 안 함', firm: true },
  );
  if (!agreed) {
    termsAsked = false;
    // The question also goes with a session that ended by itself.
    if (S.auth.loggedIn) await api.logout();
    return;
  }
  const reply = await api.termsAgree(version);
  if (reply.ok) return;
  termsAsked = false;
  toast(reply.message || '동의를 저장하지 못했어요. 잠시 뒤 다시 시도해 주세요.', TOAST_MS);
}

async function setupGuide(email: string): Promise<void> {
  const key = `jwSetupGuide:${email.toLowerCase()}`;
  if (setupAsked || recall(key) === '1') return;
  setupAsked = true;
  markSettings(true);
  const wanted = await jwDialog(
    '처음 사용을 환영합니다',
    `정확한 순마진을 보려면 먼저 [설정]에서 아래 항목을 확인해 주세요.

1. KREAM 수수료 등급
2. POIZON 수수료율
3. 텔레그램 알림(수익 상품 알림)

지금 설정으로 이동할까요?`,
    { ok: '설정으로 이동', cancel: '나중에' },
  );
  remember(key, '1');
  markSettings(false);
  if (wanted) go('settings');
}

/** The side panel's way to the settings stands out while it is spoken of. */
const markSettings = (on: boolean) => $('navSettings').classList.toggle('needs-setup', on);

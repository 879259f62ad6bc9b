/** Long jobs work in the same logged-in views, so two at once can disturb each other. */
import { jwDialog } from './dialog.ts';
import type { PageId } from './pages.ts';
import { screens } from './screen.ts';

const JOBS: readonly [screen: PageId, label: string][] = [
  ['auto', '자동 소싱'],
  ['finder', '최저가 찾기'],
  ['stock', '재고 조회'],
  ['kstore', 'KREAM 보관신청'],
  ['kasks', 'KREAM 대량등록'],
  ['kbids', 'KREAM 입찰 지우기'],
  ['ksales', 'KREAM 판매내역 조회'],
  ['b2b', 'B2B 도매 마진 분석'],
  ['erp', '리셀 ERP 주문수집'],
];

export const BUSY_TITLE = '동시 작업 주의';
export const busyText = (labels: string[]) => `지금 [${labels.join(', ')}] 작업이 진행 중이에요.`;

/** The labels of the running jobs, without the asker's own. */
export function busyJobs(own: PageId): string[] {
  return JOBS.filter(([screen]) => screen !== own && isBusy(screen)).map(([, label]) => label);
}

function isBusy(screen: PageId): boolean {
  try {
    return screens[screen]?.busy?.() ?? false;
  } catch {
    return false;
  }
}

/** Every long job asks this first, and does not start on false. */
export async function warnBusy(own: PageId, label: string): Promise<boolean> {
  const others = busyJobs(own);
  if (others.length === 0) return true;
  const warning = `${label}을(를) 함께 실행하면 같은 로그인 화면을 동시에 써서 오류가 날 수 있으니 조심하세요.`;
  return jwDialog(BUSY_TITLE, `${busyText(others)}\n${warning}\n\n그래도 진행할까요?`, {
    ok: '계속',
    cancel: '취소',
  });
}

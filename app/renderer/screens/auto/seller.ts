/** How far a product's seller can be trusted, as its page tells. */
import type { AutoItem } from '../../../contract/page.ts';

type Tone = 'ok' | 'warn' | 'bad' | '';
type Grade = readonly [short: string, full: string, tone: Tone];

/**
 * Grades for the judgement of the offer. A level that is not listed here finds nothing, and
 * sellerOf falls back on SELLER. An empty tone is neutral.
 */
const TRUST: Record<string, Grade> = {
  genuine: ['정품', '정품 판매처', 'ok'],
  ok: ['일반', '일반 판매(확인할 이유 없음)', ''],
  check: ['확인 권장', '정품 확인 권장', 'warn'],
  warn: ['주의', '주의(가품·가격 확인)', 'bad'],
};
const SELLER: Record<string, Grade> = {
  official: ['정품', '정품 판매처', 'ok'],
  hint: ['공식표기', '공식 표기(참고)', ''],
  unknown: ['미확인', '판매자 미확인', 'warn'],
};

/**
 * The short text is the grade in brief, title the whole explanation over several lines. The name
 * is empty when the seller gives none.
 */
export interface SellerMark {
  short: string;
  full: string;
  tone: Tone;
  name: string;
  title: string;
}

/** What was judged of the offer counts more than what the seller calls himself. */
export function sellerOf({ trust, seller }: AutoItem): SellerMark | null {
  const judged = trust && TRUST[trust.level];
  const grade = judged || (seller && SELLER[seller.grade]);
  if (!grade) return null;
  // Read from trust even when the grade comes from the seller. Level check with grey gives the
  // short text '확인 권장 · 해외/병행'.
  const isGrey = trust?.grey === true;
  const short = [grade[0], ...(isGrey ? ['해외/병행'] : [])].join(' · ');
  const full = [grade[1], ...(isGrey ? ['해외직구·병행수입 표시'] : [])].join(' · ');
  // The reasons must come from the same source as the grade. Without a judgement the grade came
  // from seller, so seller is there.
  const reasons = judged ? trust!.why.join(' · ') : seller!.why;
  const lines = [`판매자: ${seller?.name || '표시 없음'} — ${full}${reasons ? ` (${reasons})` : ''}`];
  if (isGrey) lines.push('상세 화면에 해외직구·병행수입·구매대행 표시가 있어요');
  lines.push('(참고용 표시예요. 정품·가품을 판정하지 않아요.)');
  return { short, full, tone: grade[2], name: seller?.name ?? '', title: lines.join('\n') };
}

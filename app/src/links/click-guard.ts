/** What an automated click by text may hit: openers of further pages, and never anything that costs money or a right. */

export const FORBIDDEN: readonly RegExp[] = [
  /결제/,
  /주문/,
  /장바구니/,
  /바로\s*구매/,
  /선물\s*하기/,
  /구매\s*(계속|확정|완료|신청)/,
  /판매\s*(계속|확정|완료|신청)/,
  /입찰\s*(계속|확정|완료|신청)/,
  /입찰\s*등록\s*(하기|완료|확인)/,
  /등록\s*(하기|완료|확인)$/,
  /즉시\s*(구매|판매)\s*(하기|계속)/,
  /(구매|판매)\s*입찰\s*하기/,
  /동의/,
  /약관/,
  /보관\s*신청/,
  /발송/,
  /취소/,
  /삭제/,
  /탈퇴/,
  /쿠폰\s*받기/,
  /다운로드/,
  /checkout/i,
  /purchase/i,
  /place\s*order/i,
  /\bpay\b/i,
  /\bsubmit\b/i,
  /\bconfirm\b/i,
  /add\s*to\s*cart/i,
  /\bbuy\s*now\b/i,
];

export const OPENERS: readonly string[] = [
  '구매',
  '구매하기',
  '판매',
  '판매하기',
  'Sell',
  'Bid',
  '검색',
  'Search',
  '다음',
  '다음 페이지',
];

const LONGEST = 40;

const clean = (text: unknown): string =>
  String(text ?? '')
    .replace(/\s+/g, ' ')
    .trim();

export const isForbidden = (text: unknown): boolean => {
  const said = clean(text);
  return !said || said.length > LONGEST || FORBIDDEN.some(pattern => pattern.test(said));
};

export const isAllowed = (text: unknown): boolean => !isForbidden(text) && OPENERS.includes(clean(text));

/** Runs in the page. Whatever a control says of itself counts: its text, its value, its labels for the blind. */
const clickByText = (wanted: string, forbidden: [source: string, flags: string][]): boolean => {
  const patterns = forbidden.map(([source, flags]) => new RegExp(source, flags));
  const saidBy = (element: HTMLElement) => {
    const { textContent, value, ariaLabel, title } = element as HTMLInputElement;
    return [textContent, value, ariaLabel, title]
      .map(text =>
        String(text ?? '')
          .replace(/\s+/g, ' ')
          .trim(),
      )
      .filter(text => text);
  };
  const control = [
    ...document.querySelectorAll<HTMLElement>(
      'button, a, [role=button], input[type=button], input[type=submit]',
    ),
  ].find(element => {
    const said = saidBy(element);
    return (
      said.includes(wanted) &&
      !said.some(text => patterns.some(pattern => pattern.test(text))) &&
      element.checkVisibility({ opacityProperty: true, visibilityProperty: true })
    );
  });
  control?.click();
  return control !== undefined;
};

const NO_CLICK = 'false';

/** A script that clicks the control with this text, if there may be such a click, and says whether it has. */
export const clickJs = (text: unknown): string => {
  if (!isAllowed(text)) return NO_CLICK;
  const forbidden = FORBIDDEN.map(({ source, flags }) => [source, flags]);
  return `(${clickByText})(${JSON.stringify(clean(text))}, ${JSON.stringify(forbidden)})`;
};

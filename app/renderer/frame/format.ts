/** How numbers, money, times and sizes are written on every screen. */

const KRW_FMT = new Intl.NumberFormat('ko-KR');

export const won = (n: number | string | null) => `${KRW_FMT.format(Number(n))}원`;
export const cnt = (n: number | string) => `${KRW_FMT.format(Number(n))}건`;

/** Empty for anything but a finite number. */
export const fmtNum = (n: unknown) => (Number.isFinite(n) ? KRW_FMT.format(n as number) : '');

/** All digits of a text as one whole number; not a number when it has none. */
export const num = (text: unknown) => Number.parseInt(String(text).replace(/\D/g, ''), 10);

export function dash<T>(value: T | null | undefined | '', format: (value: T) => string = String): string {
  return value === null || value === undefined || value === '' ? '—' : format(value);
}

/** HH:MM of the local clock. */
export function fmtTime(value: number | string): string {
  const date = new Date(value);
  if (Number.isNaN(date.getTime())) return '';
  return [date.getHours(), date.getMinutes()].map(part => String(part).padStart(2, '0')).join(':');
}

export function sizeVal(size: string): number {
  const digits = /\d+(\.\d+)?/.exec(size);
  return digits ? Number(digits[0]) : Number.POSITIVE_INFINITY;
}

/** Labels without digits come last. */
export function bySizeAsc(a: { size: string }, b: { size: string }): number {
  return sizeVal(a.size) - sizeVal(b.size) || a.size.localeCompare(b.size);
}

/** Texts with something between them. Each stays a text of its own, and so can be translated. */
export const between = (texts: string[], separator: string) =>
  texts.flatMap((text, at) => (at ? [separator, text] : [text]));

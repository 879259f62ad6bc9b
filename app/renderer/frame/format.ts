/** How numbers, money, times and sizes are written on every screen. */

const KRW_FMT = new Intl.NumberFormat('ko-KR');

export const won = (n: number | string | null) => `${KRW_FMT.format(Number(n))}원`;
export const cnt = (n: number | string) => `${KRW_FMT.format(Number(n))}건`;

/** Empty for anything but a finite number. */
export const fmtNum = (n: unknown) => (Number.isFinite(n) ? KRW_FMT.format(n as number) : '');

/** All digits of a text as one whole number; not a number when it has none. */
export const num = (text: unknown) => Number.parseInt(String(text).replace(/\D/g, ''), 10);

/** Said of what was typed for an amount and is none. */
export const NO_AMOUNT = '금액은 숫자로만 넣어 주세요. (예: 120,000)';

export function dash<T>(value: T | null | undefined | '', format: (value: T) => string = String): string {
  return value === null || value === undefined || value === '' ? '—' : format(value);
}

const two = (part: number) => String(part).padStart(2, '0');

/** HH:MM of the local clock. */
export function fmtTime(value: number | string): string {
  const date = new Date(value);
  return Number.isNaN(date.getTime()) ? '' : `${two(date.getHours())}:${two(date.getMinutes())}`;
}

/** `12.30 17:05 기준`, by the local clock; empty without a time. */
export function asOf(time: number): string {
  if (!time) return '';
  const date = new Date(time);
  const at = `${two(date.getMonth() + 1)}.${two(date.getDate())} ${fmtTime(time)}`;
  return `${at} 기준`;
}

/** How many months there are from one to the other, both counted: `1년 2개월`. */
export function spanText(from: string, to: string): string {
  const monthOf = (day: string) => Number(day.slice(0, 4)) * 12 + Number(day.slice(5, 7));
  const months = monthOf(to) - monthOf(from) + 1;
  const [years, rest] = [Math.floor(months / 12), months % 12];
  return [years && `${years}년`, rest && `${rest}개월`].filter(Boolean).join(' ');
}

/** Texts with something between them. Each stays a text of its own, and so can be translated. */
export const between = (texts: string[], separator: string) =>
  texts.flatMap((text, at) => (at ? [separator, text] : [text]));

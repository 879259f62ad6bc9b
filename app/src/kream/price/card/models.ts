/** What a seller types to name a product: its address or number at KREAM, or a model number in any spelling. */
import { ORIGIN } from '../../marks/every-page.ts';

const MODEL = /^[A-Z0-9][A-Z0-9\-_/.]{2,39}$/;
const ADDRESS = new RegExp(`${new URL(ORIGIN).host.replaceAll('.', '\\.')}/products/(\\d{1,12})(?!\\d)`);

/** The number in a KREAM address. */
export const numberIn = (text: string): string => ADDRESS.exec(text)?.[1] ?? '';

/** Either of the two; neither for what can't be one. */
export const typedOf = (text: string): { pid: string; model: string } => {
  const pid = numberIn(text) || (/^\d{1,12}$/.test(text) ? text : '');
  const model = text.toUpperCase().replace(/\s/g, '');
  return { pid, model: !pid && MODEL.test(model) ? model : '' };
};

const bare = (model: string) => model.toUpperCase().replace(/[\s\-_/.]/g, '');

/** Some brands write a colour between or behind the two parts that count. */
const HEAD = String.raw`\d[A-Z]{2}\d{3}`;
const TAIL = String.raw`F(?:\d{4}|0[A-Z0-9]{3})`;
const [IS_HEAD, IS_TAIL] = [new RegExp(`^${HEAD}$`), new RegExp(`^${TAIL}$`)];
const JOINED = new RegExp(`^(${HEAD})[A-Z0-9]*?(${TAIL})$`);

const endsOf = (model: string): [head: string, tail: string] | null => {
  const parts = model
    .toUpperCase()
    .split(/[\s\-_/,]+/)
    .filter(Boolean);
  const [head, tail] =
    parts.length < 2 ? (JOINED.exec(bare(model))?.slice(1) ?? []) : [parts[0], parts.at(-1)];
  return head && tail && IS_HEAD.test(head) && IS_TAIL.test(tail) ? [head, tail] : null;
};

/** KREAM may name several models for one product. */
export const isSameModel = (listed: string, typed: string): boolean => {
  if (listed.split(/[,/]/).some(part => bare(part) === bare(typed))) return true;
  const [one, other] = [endsOf(listed), endsOf(typed)];
  return one !== null && String(one) === String(other);
};

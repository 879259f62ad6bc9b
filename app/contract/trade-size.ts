/** POIZON tells a trade's size in words, in one of many ways: `한국 일반 판매자, KR 270`. */
import type { PoizonTrade } from './page/product.ts';

export const NO_SIZE = '—';
const SYSTEMS = {
  KR: 'KR',
  JP: 'JP',
  EU: 'EU',
  US: String.raw`US(?!\s*(?:M|W)(?:EN|OMEN)?\b)`,
  'US Men': String.raw`US\s*M(?:EN)?`,
  'US Women': String.raw`US\s*W(?:OMEN)?`,
  UK: 'UK',
  SIZE: 'SIZE',
};
const VALUE = String.raw`(\d{1,3}(?:\.\d)?\s*[⅓⅔½]?|[2-5]?X{0,3}[SL]|M|F|FREE|ONE\s*SIZE)`;
const IN_SYSTEM = Object.entries(SYSTEMS).map(([label, system]) => ({
  label,
  pattern: new RegExp(String.raw`(?:^|[\s(/])${system}\s*[:.]?\s*${VALUE}(?=$|[\s,)/])`, 'i'),
}));
const BARE = new RegExp(String.raw`(?:^|\s)${VALUE}\s*$`, 'i');
const withoutBlanks = (text: string) => text.replace(/\s/g, '');

export function tradeSize({ size, detail }: Pick<PoizonTrade, 'detail'> & { size?: string }): string {
  if (size) return size;
  for (const { label, pattern } of IN_SYSTEM) {
    const value = pattern.exec(detail)?.[1];
    if (value) return label === 'KR' ? withoutBlanks(value) : `${label} ${withoutBlanks(value)}`;
  }
  const bare = BARE.exec(detail.split(',')[0]!)?.[1];
  return bare ? withoutBlanks(bare) : NO_SIZE;
}

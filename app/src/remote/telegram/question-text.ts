/** The question which model a product is, and how answers in words are read. For the chat: noi18n. */
import type { AutoItem, AutoMatch } from '../../../contract/page.ts';
import { cut, fullName, isSecure, MOST, oneLine, won } from './wording.ts';

/** Where the product and each of its candidates can be looked at. */
export interface QuestionContext {
  src: string | null;
  shop: string;
  pages: (string | null)[];
}

const HEADS = {
  colour: '🎨 어느 색상의 품번인가요?',
  guess: '❓ 찾은 품번을 파는 마켓이 없어요. 같은 상품이 있나요?',
  unknown: '❓ 품번을 찾지 못했어요. 같은 상품이 있나요?',
};
const HOW =
  '번호 버튼을 누르거나 "1번", "2번 상품으로 매칭해줘"처럼 답장해 주세요. 맞는 상품이 없으면 [맞는 상품 없음].';

type Candidate = AutoMatch['cands'][number];

const candidateLines = ({ brand, name, full, price }: Candidate, at: number, page?: string | null) => {
  const model = full ? ` (${full})` : '';
  const asked = price === null ? '' : ` · ${won(price)}`;
  const line = `${at + 1}) ${cut(fullName(brand, name), 90)}${model}${asked}`;
  return isSecure(page) ? [line, `   ${page}`] : [line];
};

const poizonLines = ({ cands, pcands = [], pq, q }: AutoMatch) =>
  pcands.length
    ? [
        '',
        `POIZON에서 찾은 상품: ${pq || q}`,
        ...pcands.map(
          ({ brand, name, full }, at) =>
            `${cands.length + at + 1}) ${cut(fullName(brand, name), 80)} (${full})`,
        ),
      ]
    : [];

export const questionText = (item: AutoItem, match: AutoMatch, { src, shop, pages }: QuestionContext) => {
  const isColour = match.kind === 'poizon-color';
  const guess = item.model_guess;
  const head = isColour ? 'colour' : guess ? 'guess' : 'unknown';
  const price = item.buy ?? item.price;
  const clue = isColour && match.color ? `색상: ${match.color}` : match.q && `검색어: ${match.q}`;
  const lines = [
    HEADS[head],
    `소싱처: [${shop || '소싱처'}]`,
    `상품명: ${cut(fullName(item.brand, item.name), 120) || '상품'}`,
    `품번: ${cut(oneLine(item.style_no_raw) || guess || '—', 40)}`,
    `찾은 품번: ${guess || '—'}`,
    ...(price ? [`정가: ${won(price)}`] : []),
    ...(clue ? [clue] : []),
    '',
    ...match.cands.flatMap((candidate, at) => candidateLines(candidate, at, pages[at])),
    ...poizonLines(match),
    '',
    HOW,
    ...(isSecure(src) ? [`상품 보기: ${src}`] : []),
  ];
  return cut(lines.join('\n'), MOST);
};

/** The number that the user has chosen; 0: none of them is it. Null: it says nothing of the kind. */
export const choiceIn = (reply: string): number | null => {
  const number = /\d{1,2}/.exec(reply)?.[0];
  if (number) return Number(number);
  return /없음|없어|없다|없습니다|아니|노매칭|^\s*no\s*$/i.test(reply) ? 0 : null;
};

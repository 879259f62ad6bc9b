/** What the user reads at an icon. The program knows the words of his language. */
import { ask } from './program.ts';

const TEXTS = {
  compare: '시세 비교',
  model: '모델번호',
  how: '누르면 이 상품의 품번과 혜택가를 읽어 와요',
  busy: '조회 중…',
  done: '조회 리스트에 추가했어요.',
  failed: '실패했어요.',
  unheard: '앱과 통신하지 못했어요.',
};
type Name = keyof typeof TEXTS;

let words: Record<Name, string> = TEXTS;
export const say = (name: Name) => words[name];

export const learnWords = async () => {
  const names = Object.keys(TEXTS) as Name[];
  const said = await ask('siteWords', Object.values(TEXTS)).catch(() => []);
  if (said.length === names.length)
    words = Object.fromEntries(names.map((name, at) => [name, said[at]!])) as typeof words;
};

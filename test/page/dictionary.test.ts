import assert from 'node:assert/strict';
import { test } from 'node:test';
import { buildDictionary, type Foreign, translate } from '../../app/renderer/i18n/dictionary.ts';

const WORDS = {
  로그인: ['登录', 'Log in'],
  '두 단어': ['两个词', 'Two words'],
  '{n}건': ['{n}件', '{n} trades'],
  '0건': ['没有', 'None yet'],
  '+{n}원': ['+{n}韩元', '+₩{n}'],
  '{n}만원': ['{n}万韩元', ''],
  '{n}{s}': ['', '{n} of {s}'],
  '봇: {s}': ['机器人：{s}', 'Bot: {s}'],
  '{n}/{n}개 (남음 {n})': ['{n}/{n}，剩{n}', '{n} left, {n}/{n}'],
  '{n}점 (전체)?': ['{n}分 {n}', '{n} pts{s}'],
  '글씨 크기': ['错', 'wrong'],
} as const;
const JAPANESE = { 로그인: 'ログイン', '글씨 크기': '字の大きさ', '일본어만 있는 말': '日本語だけ' };

const dictionary = buildDictionary({ ...WORDS }, JAPANESE);

const CASES: [what: string, language: Foreign, text: string, expected: string][] = [
  ['each language has its own', 'zh', '로그인', '登录'],
  ['and Japanese comes from its own table', 'ja', '로그인', 'ログイン'],
  ['white space around stays', 'en', '\n  로그인\u3000', '\n  Log in\u3000'],
  ['white space inside does not matter', 'en', '두\n   단어', 'Two words'],
  ['a number is carried over', 'en', '1,204건', '1,204 trades'],
  ['a text of its own goes before a pattern', 'en', '0건', 'None yet'],
  ['a sign is no part of a number', 'en', '-1,204건', '-1,204건'],
  ['a key may hold the sign', 'en', '+12,000원', '+₩12,000'],
  ['a number has no blank inside', 'en', '1 204건', '1 204건'],
  ['a pattern covers the whole text', 'en', '어제 12건', '어제 12건'],
  ['a word has no blank inside', 'en', '봇: 새 봇', '봇: 새 봇'],
  ['one word of any letters', 'en', '봇: $&_bot', 'Bot: $&_bot'],
  ['an empty entry gives way to a later pattern', 'en', '12만원', '12 of 만원'],
  ['in another language it is the first', 'zh', '12만원', '12万韩元'],
  ['an empty entry without a later one leaves the text', 'zh', '12만 원', '12만 원'],
  ['pieces are filled in from left to right', 'en', '3/10개 (남음 7)', '3 left, 10/7'],
  ['signs of a key have no special meaning; what has no piece becomes empty', 'en', '5점 (전체)?', '5 pts'],
  ['the view bar has labels of its own', 'en', '글씨 크기', 'Text size'],
  ['which the Japanese table may replace', 'ja', '글씨 크기', '字の大きさ'],
  ['a Japanese entry alone says nothing in English', 'en', '일본어만 있는 말', '일본어만 있는 말'],
  ['a text without an entry stays', 'en', '없는 말', '없는 말'],
  ['a text without Hangul is left alone', 'en', 'DD1391-100', 'DD1391-100'],
];

for (const [what, language, text, expected] of CASES) {
  test(what, () => assert.equal(translate(text, language, dictionary), expected));
}

/*
 * Checks how Korean texts of the screen are turned into Chinese, English or Japanese. One
 * dictionary is built from a small table of Chinese and English pairs and a separate Japanese one,
 * and every case passes its text through translate with it. The entries are chosen to collide: a
 * fixed text against a pattern, an empty translation against a later pattern, a key against a
 * built-in label. The cases share the dictionary, so a changed entry can alter the result of
 * several of them.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { buildDictionary, type Foreign, translate } from '../../app/renderer/i18n/dictionary.ts';

/**
 * Each pair is Chinese, then English. The order of the keys counts: {n}만원 has no English, so 12만원
 * falls through to {n}{s} and gives 12 of 만원, while Chinese takes the earlier entry. The pair for
 * 글씨 크기 must lose to the label that the dictionary brings itself.
 */
const WORDS = {
  로그인: ['登录', 'Log in'],
  '두 단어': ['两个词', 'Two words'],
  '{n}건': ['{n}件', '{n} trades'],
  '{n}건, 새로': ['{n}件，全新', '{n} trades, all new'],
  '0건': ['没有', 'None yet'],
  '+{n}원': ['+{n}韩元', '+₩{n}'],
  '{n}만원': ['{n}万韩元', ''],
  '{n}{s}': ['', '{n} of {s}'],
  '봇: {s}': ['机器人：{s}', 'Bot: {s}'],
  '{s}. 눌러 주세요.': ['{s}。请点击。', '{s}. Please click.'],
  '{s} 로그인했어요.': ['已登录{s}。', 'Logged in to {s}.'],
  '{s}에서 {n}개 찾았어요.': ['在{s}找到{n}个。', 'Found {n} at {s}.'],
  '인터넷이 끊겼어요. 연결해 주세요.': ['网络断开。请连接。', 'You are offline. Please connect.'],
  '다시 해 주세요.': ['请重试。', 'Please try again.'],
  무신사: ['MUSINSA', 'MUSINSA'],
  노스페이스: ['The North Face', 'The North Face'],
  '{n}/{n}개 (남음 {n})': ['{n}/{n}，剩{n}', '{n} left, {n}/{n}'],
  '{n}점 (전체)?': ['{n}分 {n}', '{n} pts{s}'],
  '글씨 크기': ['错', 'wrong'],
} as const;
const JAPANESE = { 로그인: 'ログイン', '글씨 크기': '字の大きさ', '일본어만 있는 말': '日本語だけ' };

const dictionary = buildDictionary({ ...WORDS }, JAPANESE);

/**
 * Pieces go in by position, not by meaning: 3/10개 (남음 7) yields 3, 10 and 7, which fill {n} left,
 * {n}/{n} as 3 left, 10/7. The value $&_bot would be special in a replacement string and has to
 * come out unchanged. 12만 원 has a blank, so only {n}{s} could fit, and that has no Chinese.
 */
const CASES: [what: string, language: Foreign, text: string, expected: string][] = [
  ['each language has its own', 'zh', '로그인', '登录'],
  ['and Japanese comes from its own table', 'ja', '로그인', 'ログイン'],
  ['white space around stays', 'en', '\n  로그인\u3000', '\n  Log in\u3000'],
  ['white space inside does not matter', 'en', '두\n   단어', 'Two words'],
  ['a number is carried over', 'en', '1,204건', '1,204 trades'],
  ['a text of its own goes before a pattern', 'en', '0건', 'None yet'],
  ['a sign is no part of a number', 'en', '-1,204건', '-1,204건'],
  ['a key may hold the sign', 'en', '+12,000원', '+₩12,000'],
  ['a number has no blank inside', 'en', '+1 204원', '+1 204원'],
  ['a pattern covers the whole text', 'en', '어제 12건', '어제 12건'],
  ['a value may end before a full stop', 'en', '12건. 눌러 주세요.', '12 trades. Please click.'],
  ['a value may have several words', 'en', '봇: 새 봇', 'Bot: 새 봇'],
  ['and is translated where it has words', 'en', '노스페이스 로그인했어요.', 'Logged in to The North Face.'],
  ['each name of a list', 'en', '노스페이스, 무신사 로그인했어요.', 'Logged in to The North Face, MUSINSA.'],
  [
    'a reason of two sentences',
    'en',
    '봇: 인터넷이 끊겼어요. 연결해 주세요.',
    'Bot: You are offline. Please connect.',
  ],
  ['the name may stand elsewhere than in Korean', 'en', '무신사에서 3개 찾았어요.', 'Found 3 at MUSINSA.'],
  [
    'a sentence before is none of the name',
    'en',
    '다시 해 주세요. 무신사 로그인했어요.',
    'Please try again. Logged in to MUSINSA.',
  ],
  [
    'sentences join as the language has it',
    'zh',
    '다시 해 주세요. 무신사 로그인했어요.',
    '请重试。已登录MUSINSA。',
  ],
  [
    'sentences that belong together, among others',
    'en',
    '다시 해 주세요. 인터넷이 끊겼어요. 연결해 주세요. 무신사 로그인했어요.',
    'Please try again. You are offline. Please connect. Logged in to MUSINSA.',
  ],
  ['notes of one line', 'en', '두 단어 · 3건 · 없는 말', 'Two words · 3 trades · 없는 말'],
  ['a note that has a comma of its own', 'en', '두 단어 · 3건, 새로', 'Two words · 3 trades, all new'],
  [
    'a label that ends as a sentence',
    'en',
    '두 단어. 무신사 로그인했어요.',
    'Two words. Logged in to MUSINSA.',
  ],
  ['with the language’s own full stop', 'zh', '두 단어.', '两个词。'],
  ['a value of any letters', 'en', '봇: $&_bot', 'Bot: $&_bot'],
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

// One test for each case, named by its first field, so a failure does not stop the others.
for (const [what, language, text, expected] of CASES) {
  test(what, () => assert.equal(translate(text, language, dictionary), expected));
}

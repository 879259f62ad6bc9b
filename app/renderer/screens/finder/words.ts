import type { Words } from '../../i18n/words.ts';

export const WORDS: Words = {
  '상품명이나 품번으로 여러 쇼핑몰의 가격을 한 번에 비교해요.': [
    '输入商品名或货号，一次比较多家商城的价格。',
    'Compares the prices of many malls at once, by name or model no.',
    '商品名か品番で、複数のモールの価格をまとめて比べます。',
  ],

  // What the search answers
  '이미 찾는 중이에요. 끝난 뒤 다시 눌러 주세요.': [
    '正在查找中。请在结束后再试。',
    'A search is already running. Try again when it has ended.',
    'すでに検索中です。終わってからもう一度押してください。',
  ],
  '검색어를 2글자 이상 넣어 주세요.': [
    '请输入至少2个字符。',
    'Enter at least 2 characters.',
    '検索語を2文字以上入力してください。',
  ],
  '찾을 소싱 플랫폼을 하나 이상 골라 주세요.': [
    '请至少选择一个平台。',
    'Choose at least one mall to search.',
    '検索するモールを1つ以上選んでください。',
  ],
  '찾을 수 없는 소싱 플랫폼이에요.': [
    '找不到该平台。',
    "There's no such mall to search.",
    'そのモールは検索できません。',
  ],
  '이 소싱 플랫폼에는 없는 목록이에요.': [
    '该平台没有这个列表。',
    'This mall has no such list.',
    'このモールにその一覧はありません。',
  ],
  '{s}: 접근 제한·보안 확인 화면이 나와 멈췄어요.': [
    '{s}：出现访问限制或安全验证页面，已停止。',
    '{s}: a block or security page came up, so the search stopped.',
    '{s}: アクセス制限・セキュリティ確認の画面が出たため止めました。',
  ],
  '{s}: 여러 번 열어서 잠시 쉬고 있어요.': [
    '{s}：打开次数较多，暂时休息。',
    '{s}: opened several times, so it rests for a while.',
    '{s}: 何度も開いたため、しばらく休んでいます。',
  ],
  '{s}: 목록을 읽지 못했어요.': [
    '{s}：无法读取列表。',
    "{s}: the list couldn't be read.",
    '{s}: 一覧を読み取れませんでした。',
  ],
};

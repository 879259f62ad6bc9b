import type { Words } from '../../i18n/words.ts';
import { DOCUMENTS } from './texts.ts';

export const WORDS: Words = {
  ...DOCUMENTS,
  이용약관: ['使用条款', 'Terms of Use', '利用規約'],
  개인정보처리방침: ['隐私政策', 'Privacy Policy', 'プライバシーポリシー'],
  '문서를 불러오지 못했어요.': [
    '无法加载文档。',
    "Couldn't load the document.",
    '文書を読み込めませんでした。',
  ],
  '문서 버전 {s}': ['文档版本 {s}', 'Document version {s}', '文書バージョン {s}'],
  '1:1 상담': ['1对1咨询', '1:1 chat', '1:1相談'],
  '카카오톡 1:1 상담 열기': [
    '打开KakaoTalk 1对1咨询',
    'Open 1:1 chat on KakaoTalk',
    'カカオトークの1:1相談を開く',
  ],
};

import { hook } from '../../core/hooks.js';

/** A developer who looks at an account of his own: everything is read, nothing changed. Packaged builds don't know it. */
export const isReadOnly = () => Boolean(hook('JW_KPSHOT'));

export const READ_ONLY = {
  change: '개발 점검 중이라 바꾸지 않았어요(읽기만).', // noi18n
  remove: '개발 점검 중이라 지우지 않았어요(읽기만).', // noi18n
  place: '개발 점검 중이라 등록하지 않았어요(읽기만).', // noi18n
  sell: '개발 점검 중이라 판매하지 않았어요(읽기만).', // noi18n
};

/**
 * What is pressed at the partner centre to change, place, remove and convert asks. Everything is found by its own words,
 * whatever blanks stand between them. They are the centre's: noi18n.
 */

/** In each row of the list. */
export const ROW = {
  /** One stands in each. */
  number: String.raw`[A-Z]-[A-Z]{2}\d{6,}(-\d+)?`,
  edit: '^수정$',
  remove: '^삭제$',
  conversion: '^(보관판매)?(전환)?(미신청|신청|신청함|신청안함)$', // unseen
};

export const LAYERS = '[role=dialog],[role=alertdialog]';
export const SAID =
  '[role=dialog],[role=alertdialog],[role=alert],[role=status],[class*=toast],[class*=Toast],[data-sonner-toast]';
export const CANCEL = '^(취소|닫기)$';
export const YES = '^(확인|적용|저장)$';

export const EDIT = {
  title: '판매입찰수정',
  price: 'input[name=price]',
  save: '^(저장|수정|변경|확인)(하기|완료)?$', // unseen
};
export const REMOVAL = { title: '삭제' };
export const CONVERSION = {
  title: '보관판매전환신청',
  choice: 'input[type=radio],[role=radio]', // unseen
  on: '^신청(함|하기)?$',
  off: '^(미신청|신청안함|신청하지않음)$',
};

export const PLACING = {
  modalTitle: '옵션.수량선택',
  next: '^판매입찰계속$',
  price: '판매희망가',
  tick: 'input[type=checkbox]:not([role=switch]),[role=checkbox]',
  toggle: '[role=switch]',
  total: String.raw`^총(\d+)건$`,
  go: '^(판매)?입찰(하기|등록|등록하기)$', // unseen
  question: '등록하시겠|입찰하시겠|진행하시겠', // unseen
  yes: '^(확인|등록|등록하기)$',
  /** What has come of it, counted where the centre counts. */
  result: '결과|완료|실패', // unseen
  done: String.raw`성공(\d+)건|완료되었`,
  failed: String.raw`실패[1-9]\d*건|실패했|실패하였|불가|오류`,
};

/** What goes over the wire. Some writes only ask whether the real one would be taken. */
export const SENT = { asks: /\/asks?(\/|$)/, checks: /\/(review|preview|validate|check)\b/ };

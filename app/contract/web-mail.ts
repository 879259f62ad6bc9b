/** Where the mail for an address is read, by what follows its "@". Only these inboxes open from the program. */
const DAUM = 'https://mail.daum.net/';
const OUTLOOK = 'https://outlook.live.com/mail/';

export const VF_MAIL: Record<string, string> = {
  'naver.com': 'https://mail.naver.com/',
  'gmail.com': 'https://mail.google.com/mail/',
  'hanmail.net': DAUM,
  'daum.net': DAUM,
  'kakao.com': DAUM,
  'nate.com': 'https://mail.nate.com/',
  'outlook.com': OUTLOOK,
  'hotmail.com': OUTLOOK,
};

/** Places outside the program that its buttons open, by the button's key. The words in them are the sites': noi18n. */
const MAKER = 'https://www.pelvane.example';
const PARCELS = 'https://www.coupang.com/np/search?q=';

export const HELP_LINKS: Record<string, string> = {
  /** How to make a Telegram bot and connect it, as a video. */
  telegram: `${MAKER}/guide/telegram`,
  /** The open chat room about reselling, and the private chat for partners. */
  kakaoInfo: `${MAKER}/chat/info`,
  kakaoPartner: `${MAKER}/chat/partner`,
  download: `${MAKER}/download`,
  guide: `${MAKER}/guide`,
  cpBox: PARCELS + encodeURIComponent('택배박스'),
  cpTape: PARCELS + encodeURIComponent('박스테이프'),
  cpAir: PARCELS + encodeURIComponent('에어캡'),
};

/** Patterns for the texts of all malls. What one mall alone says stands in its own file in `sites/`. */
import { BLOCK_TEXT } from '../core/block-pages.ts';

/** The mall keeps its visitor out. */
export const BLOCK_RE = new RegExp(BLOCK_TEXT, 'i');

/** The product is no longer sold, or no longer there. */
export const ENDED_RE =
  /판매\s*(?:가\s*)?(?:종료|중지)\s*(?:및\s*중지)?된\s*상품|판매\s*중지된\s*상품|존재하지\s*않는\s*상품|삭제된\s*상품입니다/;

/** A caption for a model number, and what follows it. */
export const LABEL_RE =
  /(품번|모델\s*번호|모델명|스타일\s*코드|제품\s*번호|상품\s*코드|style\s*(?:no\.?|code)|model\s*(?:no\.?|number))\s*[:：]?\s*([A-Za-z0-9][A-Za-z0-9._\-/ ]{3,40})/gi;

/** The maker's server is told a model number in these two forms. */
export const CODE_PREFIX = '품번 : ';
export const LABEL_SEPARATOR = ' : ';

/**
 * The brand in a page's source; the first that finds one counts. What stands between ends at the next tag and
 * has an upper length: a source with a million tags that don't end would hold the program up for minutes.
 */
export const BRAND_RES = [
  /<meta[^<>]{1,2000}(?:property|name)=["']product:brand["'][^<>]{1,2000}content=["']([^"']{1,60})["']/i,
  /<meta[^<>]{1,2000}content=["']([^"']{1,60})["'][^<>]{1,2000}(?:property|name)=["']product:brand["']/i,
  /itemprop=["']brand["'][^<>]{0,2000}content=["']([^"']{1,60})["']/i,
  /"brand"\s*:\s*\{[^}]{0,1000}?"name"\s*:\s*"([^"]{1,60})"/i,
  /"brand"\s*:\s*"([^"]{1,60})"/i,
];

export const OG_IMG_RE =
  /<meta[^<>]{1,2000}(?:property|name)=["']og:image["'][^<>]{0,2000}content=["']([^"']{1,600})|<meta[^<>]{1,2000}content=["']([^"']{1,600})["'][^<>]{0,2000}(?:property|name)=["']og:image["']/i;
export const SKU_RE = /"sku"\s*:\s*"([^"]{1,60})"/;
/** The name of a variable in a page. */
export const VAR_RE = /^[A-Za-z_$][\w$]{0,40}$/;

/** What paying in a certain way saves: a line with such a word and an amount. */
export const PAY_HINT = /결제\s*시|즉시\s*할인|페이|pay|머니|카드/i;
export const PAY_AMOUNT = /\d[\d,]*\s*원|\d+\s*[천만]\s*원/;

/** Some benefits show only after a login. */
export const LOGIN_HINT_RE =
  /로그인\s*(을\s*)?하시면|로그인\s*후\s*(확인|이용|구매)|로그인\s*시\s*(최대|혜택|할인)/;

/** Bought abroad, imported by others than the maker, or to be cleared through customs. */
export const MARK_RE = /해외\s*직구|해외\s*배송|병행\s*수입|구매\s*대행|관부가세|개인\s*통관/;

const COLOURS = [
  ...'블랙 화이트 그레이 회색 검정 흰색 네이비 베이지 아이보리 브라운 카키 레드 블루 그린 핑크 퍼플 옐로우'.split(
    ' ',
  ),
  ...'오렌지 실버 골드 크림 차콜 오트밀 민트 라벤더 멜란지 카멜 와인 버건디 올리브 인디고 라일락 코랄 스카이'.split(
    ' ',
  ),
  ...'BLACK WHITE GREY GRAY NAVY BEIGE IVORY BROWN KHAKI RED BLUE GREEN PINK PURPLE YELLOW ORANGE SILVER GOLD'.split(
    ' ',
  ),
  ...'CREAM CHARCOAL MINT'.split(' '),
];
/** Found inside longer words too. */
export const COLOR_WORD = new RegExp(`(${COLOURS.join('|')})`, 'i');

/** A recipe's number of a pattern's group. */
export const okG = (value: unknown): value is number =>
  Number.isInteger(value) && (value as number) >= 1 && (value as number) <= 9;

/** A pattern from a recipe; one that does not compile counts as absent. */
export const patternOf = (text: unknown, most: number, flags = ''): RegExp | null => {
  if (typeof text !== 'string' || !text || text.length > most) return null;
  try {
    return new RegExp(text, flags);
  } catch {
    return null;
  }
};

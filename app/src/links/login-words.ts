/**
 * How login pages call an id or a password wrong, as a pattern for any letter case. A login that is refused is not sent
 * again: words that may mean anything else, as that the site is busy, don't belong here.
 */

const MEMBER = '회원|회원\\s*정보|아이디|계정|사용자|\\bID\\b';
const PASSWORD = '비밀번호|패스워드|\\bpassword\\b|\\bPW\\b|암호';
const SECRET = `${PASSWORD}|로그인\\s*정보`;
const ANY = `(회원\\s*정보|아이디|이메일|계정|사용자|\\bID\\b|${SECRET})`;
/** Codes and dates that are to be checked or changed are something else. */
const NEAR = '((?!인증|문자|코드|변경)[^.!?\\n]){0,12}';

export const WRONG_LOGIN = [
  `${ANY}${NEAR}불일치`,
  `${ANY}${NEAR}(일치하지|올바르지|정확하지|유효하지|맞지|존재하지)\\s*않`,
  `${ANY}${NEAR}(잘못\\s*(입력|되|된)|틀렸|틀립)`,
  `(${PASSWORD})\\s*([이가은는]?\\s*(다릅|달라)|(입력\\s*)?오류(?!\\s*(횟수|시|\\d)))`,
  `(아이디|\\bID\\b|${SECRET})\\s*[를을]?\\s*(다시|정확히|한\\s?번|더|\\s)*확인\\s*(해\\s*[주보]|하여\\s*[주보]|하세|하시|하십|후|바랍|부탁)`,
  `(아이디|${SECRET})\\s*[를을]?\\s*(정확히|정확하게|올바르게)\\s*입력`,
  `(일치하지|올바르지|정확하지|유효하지|존재하지|등록되지|가입되지|있지)\\s*않[은는]\\s*(회원|${ANY})`,
  `(잘못된|틀린|올바른|(?<!수\\s*)없는)\\s*${ANY}`,
  `(일치하는|등록된|가입된)\\s*(정보|${MEMBER})${NEAR}(없습|없어|아닙|아니)`,
  `(${MEMBER})\\s*[이가은는을를]?\\s*(없습니다|찾을\\s*수\\s*없|(등록|가입)되(지|어\\s*있지)\\s*않)`,
  '(e-?mail|password|user ?name|\\bid\\b|account|credentials)[^.!?\\n]{0,20}(incorrect|invalid|wrong|not match|n.t match|not found|not exist|n.t exist)',
  '(incorrect|invalid|wrong|unknown)\\s+(e-?mail|password|user|id\\b|account|login|credentials)',
  '(密码|账号|帐号|账户|用户名)[^。\\n]{0,8}(错误|有误|不正确|不存在|不匹配)',
].join('|');

/** By these a sentence speaks of what would happen. */
const IF = '([류력패]\\s*시|\\s시)[\\s,]|(?<!화)면[\\s,]|경우|때[\\s,]';
/** A sentence as far as it speaks of what has happened. */
const FACT = `((?!${IF})[^.!?])*`;

/** How login pages say that the account is locked by now. That it will be, they say to whoever has one more try. */
export const LOCKED_LOGIN = [
  `(^|[.!?])${FACT}잠(겼(습|어|음)|겨\\s|겨서|긴\\s*상태(?!인))`,
  `(^|[.!?])${FACT}잠금\\s*(처리\\s*)?(되었|됐|된\\s*상태|상태\\s*(입|이[에므며]))`,
  // Crowds are kept out, too.
  `(^|[.!?])${FACT}(${PASSWORD}|\\d\\s*회)[^.!?]{0,20}(오류|실패|초과|잘못|틀)${FACT}(차단|정지|제한|중지)\\s*(되었|됐)`,
  '(account|login)[^.!?]{0,20}\\b(is|was|been)\\s+(now\\s+|temporarily\\s+)?locked',
  '(账号|帐号|账户)[^。\\n]{0,8}(已被?|被)锁定',
].join('|');

/** How they warn of it, where a text speaks of locks at all. */
export const LOCK_WARNING = `\\d\\s*회[^.!?]*(${IF})`;

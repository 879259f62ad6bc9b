/** What several of the tools say to the user. */

export const LOGIN_FIRST = '먼저 로그인해 주세요.';

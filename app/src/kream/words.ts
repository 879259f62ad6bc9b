/** What several of the tools say to the user. */

export const LOGIN_FIRST = '먼저 로그인해 주세요.';
export const LOGGED_OUT = '로그아웃해서 등록하지 않았어요.';

/** Why all of them failed, when it is one and the same reason. */
export const sharedReason = (results: readonly { reason: string }[]): string | undefined => {
  const [first, ...others] = new Set(results.map(({ reason }) => reason));
  return others.length ? undefined : first;
};

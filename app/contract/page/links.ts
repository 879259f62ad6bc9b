/** The user's logins on malls and markets. */
import { type Convert, optText, record, text, texts, truthy, yesNoOrLeftOut } from './convert.ts';
import { ask, type Result } from './row.ts';

/** `never`: nobody has looked yet. `unknown` is the answer of a check that found no sign, and is not kept. */
export type LinkWord = 'linked' | 'unlinked' | 'blocked' | 'unknown' | 'never';
export type SocialProvider = 'kakao' | 'naver' | 'apple';

/**
 * What the user is wanted for where an automatic login can't go on: by the site itself; to log in to the provider again;
 * to approve the login there, or prove that he is a person; to choose an account there, or agree.
 */
export type Stuck = 'site' | 'out' | 'approval' | 'consent';

/** One site of the login list. */
export interface LinkRow {
  id: string;
  label: string;
  /** Malls, or the markets where the user sells. */
  group: 'shop' | 'resell';
  cat: string;
  state: LinkWord;
  /** ISO time of the last check. */
  checkedAt: string | null;
  /** Was linked once and is not any more. */
  expired: boolean;
  reason: string;
  /** A login window is open for the site. */
  busy: boolean;
  checking: boolean;
  /** Its login window opens when those before it are closed. */
  queued: boolean;

  /** An id login or a social login is saved. */
  saved: boolean;
  /** The saved id, masked and whole. */
  user: string;
  uid: string;
  pwSaved: boolean;
  idpwKept: boolean;
  social?: SocialProvider;

  autoSupported: boolean;
  autoOn: boolean;
  /** Where the last automatic login stands or how it ended; empty when there was none. */
  auto: string;
  /**
   * The site has turned down the password, or locked the account over it: only a new one is sent there. `vain`: it led
   * nowhere several times, and nobody knows why; the program sends it no more by itself.
   */
  refused: '' | 'bad' | 'locked' | 'vain';
  /** The last automatic login got as far as only the user can go on from. */
  needsUser: '' | Stuck;
  /** Milliseconds; 0 when automatic login may try. */
  blockedUntil: number;

  /** Logged in through the user's own Chrome. */
  viaChrome: boolean;
}

/** Site id to its icon as a data address. */
export type SiteIcons = Record<string, string>;

export interface SocialWay {
  label: string;
  sites: string[];
  unsupported: string;
}

/** How far a login at many sites is; with `end` it is over. */
export interface LinkProgress {
  step: string;
  text: string;
  done?: number;
  total?: number;
  /** The site that was finished last, and how its login ended. */
  last?: { id: string; r: AutoLoginResult };
}

/** What came of connecting many sites with one account. */
export interface SocialConnection {
  text: string;
  linked: string[];
  /** Where the user still has to log in himself, and for how many of these a window opens. */
  need: string[];
  opened?: number;
  /** Were linked before. */
  skip: string[];
  /** Connected with this account for the first time. */
  first: string[];
  /** The provider can't be used for this at all. */
  unsupported?: true;
}

export type AutoLoginResult =
  'ok' | 'manual' | 'needs_user' | 'bad' | 'locked' | 'vain' | 'blocked' | 'fail' | (string & {});

export interface AutoLoginNotice {
  id: string;
  label: string;
  result: AutoLoginResult;
  social: SocialProvider | '';
  quiet: boolean;
}

export interface ChromeLoginEnd {
  id: string;
  label: string;
  ok: boolean;
  message: string;
}

/** A guarded mall rests from automatic use until this time. */
export interface MallRest {
  site: 'ssg' | 'ssf';
  until: number;
  /** The address that answered with a block page. */
  why: string;
}

/** One site or several, always sent as a list. */
const oneOrMore: Convert<string[], string | string[]> = value =>
  [value]
    .flat()
    .filter(entry => ['string', 'number'].includes(typeof entry))
    .map(text);

const provider = text as Convert<string, SocialProvider>;

export const LINKS = {
  verifyLinks: ask('links:verify', { ok: true })(),
  checkAllLinks: ask('links:checkAll')(),
  linkFavs: ask<SiteIcons>('links:favs', {})(),
  linkLogin: ask<Result<{ chrome?: number; rest: number }>>('links:login')(oneOrMore),
  linkChrome: ask('links:chrome')(text),
  linkUnlink: ask('links:unlink')(text),
  saveCred: ask('links:saveCred')(text, text, text),
  linkAccount: ask<Result<{ result?: AutoLoginResult; saved?: boolean }>>('links:account', {
    ok: false,
    message: '이 판매처는 계정을 저장할 수 없어요.',
  })(
    text,
    record({
      user: optText(100),
      pw: optText(200),
      saveId: yesNoOrLeftOut,
      savePw: yesNoOrLeftOut,
      auto: yesNoOrLeftOut,
      login: truthy,
    }),
  ),
  linkModeId: ask<Result>('links:modeId', { ok: false, message: '저장된 아이디·비밀번호가 없어요.' })(text),
  saveSocial: ask('links:saveSocial')(text, provider),
  clearCred: ask('links:clearCred')(text),
  providerInfo: ask<{ [P in SocialProvider]?: { saved: boolean; user?: string } }>(
    'links:providerInfo',
    {},
  )(),
  saveProvider: ask('links:saveProvider')(provider, text, text),
  clearProvider: ask('links:clearProvider')(provider),
  autoLogin: ask<Result<{ result: AutoLoginResult }>>('links:autoLogin')(text),
  socialInfo: ask<{ [P in SocialProvider]?: SocialWay }>('links:socialInfo', {})(),
  socialConnect: ask<Result<SocialConnection>>('links:connect')(provider, texts()),
  /** The sites that still need their first login through that provider. */
  socialFirst: ask<string[]>('links:socialFirst', [])(provider, texts()),
  linkFixAll: ask<Result<{ text: string; opened: number }>>('links:fixAll')(),
};

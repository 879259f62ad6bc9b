/** The window in which the user logs in to one site: it watches the pages, and closes when the login shows. */
import type { OpenAnswer, OpenRequest, Page } from '../../../shell/types.ts';
import type { Result } from '../../contract/page/row.ts';
import { PROVIDERS } from '../../contract/providers.ts';
import { after, sleep, today } from '../core/clock.ts';
import { guardLoginPopup } from '../core/embedded-views.ts';
import * as store from '../core/store.ts';
import { isHttp } from '../core/web-address.ts';
import { openWindow, partition } from './browser.ts';
import { type Filled, fillLogin, fillSiteLogin, readForm, stayLoggedIn } from './form.ts';
import type { How } from './form-hands.ts';
import { dropExpired } from './kream-tokens.ts';
import { diag, getWin, loginClosed, record, setLoginAt, stateOf } from './link-states.ts';
import { NO_JUDGE_HOSTS } from './marks.ts';
import { tagPage } from './page-verdicts.ts';
import { hasLoginCookie, type PageProbe, readPage, stateFrom } from './probe.ts';
import { passApple } from './provider-login.ts';
import { accountAt, providerAt } from './providers.ts';
import { byId, isAt, type SiteRecord, siteOfUrl } from './sites.ts';

const SIZE = { width: 1000, height: 780 };
const POPUP = { width: 520, height: 740 };
const POLL_MS = 3000;
/** Pages put up their forms, and the boxes in them, some time after they have loaded. */
const FORM_MS = 800;
const FORM_AGAIN_MS = 1200;
const FILL_TRIES = 4;
const LATE_BOX_MS = 2500;
const POPUP_DIAG = 'login-popup-diag.json';
const LOGIN_PAGE = /\/(login|signin|auth)([/?]|$)/i;
/** As long as the page stands. */
const FOR_GOOD_MS = 2 ** 31 - 1;

/** In the page, until its visitor types there; what a script types is not announced so. */
const untilTyped = () => new Promise<void>(done => addEventListener('beforeinput', () => done(), true));

/** The user's saved account goes into its own page only; none does where the page has no use for it. */
const fillSaved = async (page: Page, site: SiteRecord, how: How, goesOn: () => boolean): Promise<Filled> => {
  const provider = providerAt(page.url);
  if (provider === 'apple')
    return (await passApple(page, { submits: false, goesOn })) === 'filled' ? 'filled' : 'taken';
  const login = provider ? accountAt(provider) : store.getCred(site.id);
  if (!login) return 'no form';
  return provider
    ? fillLogin(page, login, PROVIDERS[provider].signIn, how)
    : fillSiteLogin(page, login, site, how);
};

export const isLoginPage = (url: string) =>
  LOGIN_PAGE.test(url) || NO_JUDGE_HOSTS.includes(URL.parse(url)?.hostname ?? '');

class LoginWindow {
  readonly site: SiteRecord;
  readonly page: Page;
  readonly popups = new Set<Page>();
  /** What the pages told last, for the verdict when the window closes. */
  #last: PageProbe | null = null;
  /** A login cookie from before proves nothing. */
  #hadCookie = true;
  /** Whoever was logged in at the start wants something else here than to be sent away at once. */
  readonly #wasLinked: boolean;
  #sawLogin: boolean;
  /** How often each page has loaded: what was typed for one load must not be typed over the user's hands in the next. */
  readonly #loads = new WeakMap<Page, number>();
  /** Whose forms have been filled: after a mistyped password they show the user's own id again. */
  readonly #filled = new Set<string>();
  #stop = () => {};

  constructor(site: SiteRecord) {
    this.site = site;
    this.#wasLinked = stateOf(site.id) === 'linked';
    this.#sawLogin = site.socialLogin !== site.loginUrl;
    const title = `${site.label} 로그인`;
    this.page = openWindow({ ...SIZE, partition: site.partition, title, browserKeys: true });
    tagPage(this.page, site);
    this.page.onOpen = this.#opens;
    this.page.onDialog = this.page.askUser;
    this.page.on('popup', popup => this.#watchPopup(popup));
    this.page.on('closed', () => this.#closed());
    this.page.on('navigated', () => this.#heed(this.page));
    this.page.on('load-end', () => this.#fill(this.page));
    for (const event of ['load-end', 'navigated-within'] as const) {
      this.page.on(event, () => {
        for (const ms of [FORM_MS, LATE_BOX_MS]) after(ms, () => stayLoggedIn(this.page));
      });
    }
    this.#stop = after(POLL_MS, this.#poll);
    this.#start();
  }

  async #start() {
    this.#hadCookie = await hasLoginCookie(this.site).catch(() => true);
    await dropExpired(partition(this.site.partition));
    await this.page.load(this.site.socialLogin).catch(() => {});
  }

  #whose = ({ url }: Page) => providerAt(url) ?? this.site.id;

  /** The user may be done before the page is whole, or with a form that the program doesn't know. */
  #heed(page: Page) {
    const whose = this.#whose(page);
    page.run(untilTyped, { private: true, timeout: FOR_GOOD_MS }).then(
      () => this.#filled.add(whose),
      () => {},
    );
  }

  async #fill(page: Page) {
    const { url } = page;
    const load = (this.#loads.get(page) ?? 0) + 1;
    this.#loads.set(page, load);
    const goesOn = () => page.alive && this.#loads.get(page) === load;
    await sleep(FORM_MS);
    for (let turn = 0; turn < FILL_TRIES && goesOn(); turn++) {
      const whose = this.#whose(page);
      const spares = this.#filled.has(whose) ? 'filled' : 'typed';
      const done = await fillSaved(page, this.site, { spares }, goesOn);
      if (done === 'filled' || done === 'taken') return void this.#filled.add(whose);
      await sleep(FORM_AGAIN_MS);
      // The id was all that the page wanted; it asks for the password when the user has gone on.
      while (done === 'id' && goesOn() && page.url === url && !(await readForm(page))?.hasPassword) {
        await sleep(FORM_AGAIN_MS);
      }
    }
  }

  // ---- windows of the page ------------------------------------------------------------------------------

  /** Some sites open an empty window first and send it on its way then. */
  #opens = ({ url }: OpenRequest): OpenAnswer =>
    isHttp(url) || url === 'about:blank' ? { popup: { ...POPUP, title: this.site.label } } : 'deny';

  #watchPopup(popup: Page) {
    this.popups.add(popup);
    guardLoginPopup(popup);
    popup.on('navigated', () => this.#heed(popup));
    popup.on('closed', () => this.popups.delete(popup));
    popup.on('load-end', async () => {
      this.#fill(popup);
      const probe = await readPage(popup, this.site);
      const seen = { at: today().toISOString(), site: this.site.id, blocked: probe?.blocked ?? null };
      store.write(POPUP_DIAG, { ...store.read(POPUP_DIAG, {}), [probe?.host || 'unknown']: seen });
    });
  }

  // ---- watching for the login ---------------------------------------------------------------------------

  #poll = async () => {
    for (const page of [this.page, ...this.popups]) {
      if (await this.#showsLogin(page).catch(() => false)) return this.#succeeded();
    }
    if (this.page.alive) this.#stop = after(POLL_MS, this.#poll);
  };

  async #showsLogin(page: Page): Promise<boolean> {
    const { site } = this;
    const { url } = page;
    if (!isAt(url, site) || (!site.alt && siteOfUrl(url) !== site)) return false;
    const probe = await readPage(page, site);
    if (!probe || !this.page.alive || page.url !== url) return false;
    const state = stateFrom(probe);
    const onLoginPage = isLoginPage(url);
    if (state !== 'blocked' && (onLoginPage || state === 'unlinked')) this.#sawLogin = true;
    if (state === 'blocked' || state === 'linked' || !this.#last || stateFrom(this.#last) !== 'linked') {
      this.#last = probe;
    }
    if (state === 'blocked' || onLoginPage || probe.loggedOut) return false;
    const cookieCame = probe.byCookie && !this.#hadCookie;
    return (probe.domIn || cookieCame) && (!this.#wasLinked || this.#sawLogin);
  }

  #succeeded() {
    diag(this.site.id, this.#last!);
    this.#last = null;
    record(this.site.id, 'linked');
    this.page.close();
  }

  #closed() {
    this.#stop();
    open = null;
    this.#judgeLast();
    setLoginAt('');
    getWin()
      ?.focus()
      .catch(() => {});
    loginClosed(this.site.id);
  }

  /** The user has closed the window himself, or it was closed for him. */
  #judgeLast() {
    const { id } = this.site;
    if (!this.#last) return;
    const state = stateFrom(this.#last);
    diag(id, this.#last);
    if (state === 'blocked') record(id, state, { reason: '로그인 창에서 접근이 막혔어요' }); // noi18n
    if (state === 'unlinked' || (state === 'linked' && this.#last.domIn)) record(id, state);
  }
}

let open: LoginWindow | null = null;
export const loginBusy = () => open !== null;
export const WINDOW_OPEN = '로그인 창이 열려 있어요. 닫은 뒤 다시 눌러 주세요.';
/** The pages in which the user is logging in. */
export const loginPages = (): Page[] => (open ? [open.page, ...open.popups] : []);

/** Only one such window at a time: while there is one, it comes to the front, whichever site was asked for. */
export const openLogin = (id: string): Result => {
  const site = byId(id);
  if (!site || !getWin()) return { ok: false, message: '알 수 없는 판매처예요.' };
  if (open) open.page.reveal().catch(() => {});
  else {
    open = new LoginWindow(site);
    setLoginAt(id);
  }
  return { ok: true };
};

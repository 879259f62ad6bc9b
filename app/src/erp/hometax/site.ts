/**
 * The tax site in a window of its own. Its user logs in there, turns to his business and issues the receipts; the program
 * brings him to the right screen, and puts the file there and has it verified.
 */
import type {
  App,
  ChildWindowOptions,
  DialogRequest,
  OpenAnswer,
  OpenRequest,
  Page,
} from '../../../../shell/types.ts';
import { isBelow } from '../../../contract/sites.ts';
import { sleep, uptime, within } from '../../core/clock.ts';
import { evalIn, inPage, withKit } from '../../core/page-script.ts';
import { BULK, BUTTONS, DOMAIN, LOGIN, MENU, OVER, SCREEN } from './marks.ts';
import { asksToIssue, takesFile } from './said.ts';

export type Browser = Pick<App, 'openWindow'>;

const WINDOW: ChildWindowOptions = {
  width: 1320,
  height: 920,
  title: '홈택스 현금영수증 일괄발급',
  partition: 'persist:hometax',
  browserKeys: true,
};
const POPUP = { width: 900, height: 760, title: '홈택스' };

// ---- the window -----------------------------------------------------------------------------------------

let open: Page | null = null;
/** The window, while there is one. */
export const sitePage = () => open;

/** The certificates and sign-ins that the site offers have windows of their own, all on its domain. */
const opens = ({ url }: OpenRequest): OpenAnswer => {
  const address = URL.parse(url);
  const isOurs = address?.protocol === 'https:' && isBelow(address.hostname, [DOMAIN]);
  return isOurs ? { popup: POPUP } : 'deny';
};
const leaveToUser = (page: Page) => {
  page.onOpen = opens;
  page.onDialog = page.askUser;
};

/** Opens the screen for receipts in bulk, or whatever the site shows before it. */
export const openSite = async (browser: Browser): Promise<Page> => {
  if (!open?.alive) {
    const page = browser.openWindow(WINDOW);
    leaveToUser(page);
    page.on('popup', leaveToUser);
    page.on('closed', () => {
      if (open === page) open = null;
    });
    open = page;
  }
  const page = open;
  await goTo(page);
  await page.reveal().catch(() => {});
  return page;
};

const LOAD_MS = 25_000;
const goTo = (page: Page) => page.load(BULK, { timeout: LOAD_MS, parsed: true }).catch(() => {});

// ---- in the page ----------------------------------------------------------------------------------------

type Button = (typeof BUTTONS)['attach' | 'verify'];

const buttonOf = ({ id, words }: { id: string; words: string }) => {
  const isIt = (button: HTMLElement) => {
    const text = (button as HTMLInputElement).value || button.innerText || '';
    return text.replace(/\s/g, '') === words && button.checkVisibility();
  };
  const all = document.querySelectorAll<HTMLElement>('input[type=button], button, a');
  return document.getElementById(id) ?? [...all].find(isIt) ?? null;
};
const KIT = { buttonOf };

const look = (attach: Button, { header, out, wanted }: typeof LOGIN) => {
  const said = [...document.querySelectorAll<HTMLInputElement>(header)]
    .filter(part => part.checkVisibility())
    .map(part => `${part.innerText} ${part.title} ${part.value ?? ''}`);
  const text = document.body?.innerText.slice(0, 3000) ?? '';
  const isIn = said.some(part => part.includes(out));
  return {
    isReady: buttonOf(attach) !== null,
    isIn,
    wantsLogin: !isIn && new RegExp(wanted).test(text),
  };
};
const LOOK = withKit(KIT, inPage(look, BUTTONS.attach, LOGIN));

const press = (button: Button) => {
  const found = buttonOf(button);
  found?.click();
  return found !== null;
};
const pressed = (page: Page, button: Button) => evalIn(page, withKit(KIT, inPage(press, button)));

const pressMenu = (link: string) => document.querySelector<HTMLElement>(link)?.click();

const over = ({ busy, dialogs }: typeof OVER) => {
  const shown = [...document.querySelectorAll<HTMLElement>(dialogs)].filter(part => part.checkVisibility());
  return {
    isBusy: new RegExp(busy).test(document.body.innerText),
    dialogs: shown.map(part => part.innerText.trim()).filter(Boolean),
  };
};
const lookOver = async (page: Page) =>
  (await evalIn(page, inPage(over, OVER))) ?? { isBusy: false, dialogs: [] };

const lineOf = (name: string) => {
  const lines = [...document.querySelectorAll<HTMLTableRowElement>('tr:not(:has(tr))')];
  const line = lines.find(({ innerText }) => innerText.includes(name));
  return line ? [...line.cells].map(({ innerText }) => innerText.trim()) : null;
};
/** What the site's list says of the file: the texts of its line. */
export const readLine = (page: Page, name: string) => evalIn(page, inPage(lineOf, name));

// ---- waiting for the user -------------------------------------------------------------------------------

const WAIT_LOGIN_MS = 20 * 60_000;
const LOOK_MS = 2500;
/** Its screens come so long after the page. */
const DRAWN_MS = 20_000;

const openMenu = (page: Page) => evalIn(page, inPage(pressMenu, MENU));

/**
 * Brings a user who is logged in from the site's start page to the screen: by its address and, where that has ended his
 * login or leads nowhere, by the menu. Once each, for he may be at work there.
 */
const guide = (page: Page) => {
  let ways: ((page: Page) => Promise<unknown>)[] = [goTo, openMenu];
  let movedAt = uptime();
  return async (isIn: boolean) => {
    const hasGone = !ways.includes(goTo);
    if (!isIn) {
      if (hasGone) ways = [openMenu];
      return;
    }
    const isThere = page.url.includes(SCREEN);
    if ((isThere || hasGone) && uptime() - movedAt < DRAWN_MS) return;
    if (isThere) ways = ways.filter(way => way !== goTo);
    movedAt = uptime();
    await ways.shift()?.(page);
  };
};

/** Until the user is on the screen; false when he has closed the window or takes too long. */
export const waitScreen = async (page: Page, askLogin: () => void): Promise<boolean> => {
  const lead = guide(page);
  let isAsked = false;
  for (const end = uptime() + WAIT_LOGIN_MS; page.alive && uptime() < end; await sleep(LOOK_MS)) {
    const seen = await evalIn(page, LOOK);
    if (!seen) continue;
    if (seen.isReady) return true;
    if (seen.wantsLogin && !isAsked) askLogin();
    isAsked = seen.wantsLogin || (isAsked && !seen.isIn);
    if (seen.isIn || seen.wantsLogin) await lead(seen.isIn);
  }
  return false;
};

// ---- the file -------------------------------------------------------------------------------------------

const CHOOSER_MS = 15_000;
const ATTACHED_MS = 1500;
/** The site tells its verdict within the first time, unless it still says that it is at work. */
const VERIFY_MS = 6000;
const LONGEST_VERIFY_MS = 120_000;
const VERDICT_LOOK_MS = 500;

/** The site asks him for the file: there he can put the path. */
const notAttached = (path: string) =>
  `파일을 첨부하지 못했어요. 홈택스 창에서 [파일첨부]로 직접 올려 주세요: ${path}`;
const NOT_VERIFIED = '파일은 첨부했지만 [파일검증]을 누르지 못했어요. 홈택스 창에서 직접 눌러 주세요.';
const CLOSED =
  '홈택스 창이 닫혀 파일을 끝까지 올리지 못했어요. 홈택스에서 확인한 뒤 [발급 완료]나 [대기 취소]를 눌러 주세요.';

export type Attached = { ok: true } | { ok: false; message: string };

/** Presses the button and answers the question for a file that the site asks then. */
const attach = async (page: Page, path: string, refused: Promise<void>): Promise<boolean> => {
  const protocol = await page.protocol();
  const chosen = Promise.withResolvers<boolean>();
  refused.then(() => chosen.resolve(false));
  const unhear = page.once('closed', () => chosen.resolve(false));
  const off = protocol.on<{ backendNodeId: number }>('Page.fileChooserOpened', ({ backendNodeId }) => {
    off();
    const isSet = protocol.send('DOM.setFileInputFiles', { files: [path], backendNodeId });
    isSet.then(
      () => chosen.resolve(true),
      () => chosen.resolve(false),
    );
  });
  const intercept = (enabled: boolean) =>
    protocol.send('Page.setInterceptFileChooserDialog', { enabled }).catch(() => {});
  try {
    await protocol.send('Page.enable').catch(() => {});
    await intercept(true);
    await pressed(page, BUTTONS.attach);
    return await within(CHOOSER_MS, chosen.promise, 'a question for a file').catch(() => false);
  } finally {
    off();
    unhear();
    await intercept(false);
    protocol.detach().catch(() => {});
  }
};

/** Puts the workbook there and has it verified. Where the site refuses, its words are the message. */
export const attachAndVerify = async (page: Page, path: string): Promise<Attached> => {
  const before = (await lookOver(page)).dialogs;
  const refused = Promise.withResolvers<void>();
  let refusal = '';
  let isTaken = false;
  const hear = (text: string) => {
    const verdict = takesFile(text);
    isTaken ||= verdict === true;
    if (verdict !== false) return;
    refusal ||= text.replace(/\s+/g, ' ');
    refused.resolve();
  };
  page.onDialog = (request: DialogRequest) => {
    const { type, message } = request;
    if (type !== 'alert' && asksToIssue(message)) return page.askUser(request);
    // Its other questions belong to the way there.
    if (type === 'alert') hear(message);
    return { accept: true };
  };
  const failure = (message: string): Attached => ({
    ok: false,
    message: page.alive ? refusal || message : CLOSED,
  });
  try {
    if (!(await attach(page, path, refused.promise))) return failure(notAttached(path));
    await sleep(ATTACHED_MS);
    if (refusal) return failure('');
    isTaken = false;
    if (!(await pressed(page, BUTTONS.verify))) return failure(NOT_VERIFIED);
    const began = uptime();
    let most = VERIFY_MS;
    while (page.alive && !isTaken && !refusal && uptime() - began < most) {
      await sleep(VERDICT_LOOK_MS);
      const { isBusy, dialogs } = await lookOver(page);
      most = isBusy ? LONGEST_VERIFY_MS : VERIFY_MS;
      for (const text of dialogs) if (!before.includes(text)) hear(text);
    }
    return page.alive && !refusal ? { ok: true } : failure('');
  } finally {
    page.onDialog = page.askUser;
  }
};

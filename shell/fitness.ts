/**
 * Browsers renew themselves every few weeks, and any version may take away what the program lives on; or there is no
 * room left for it. Then it says so in one sentence, where its user will see it.
 */
import { spawn } from 'node:child_process';
import { mkdirSync, readFileSync, statfsSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { pathToFileURL } from 'node:url';
import { believe } from './attention.ts';
import { browserVersion } from './browser.js';
import type { Session } from './connection.ts';
import type { FrameHost } from './frame-host.ts';
import type { LaunchOptions } from './launch.js';
import { answerOf, powershellWindow } from './powershell.ts';

/** Whether a document of ours can hold embedded pages. */
export const CAN_EMBED = `typeof globalThis.HTMLControlledFrameElement?.prototype.setZoomMode === 'function'`;

const sentence = ({ name, browser }: LaunchOptions) =>
  `이 브라우저(${browserVersion(browser)})에서는 ${name}의 화면이 제대로 열리지 않으니, 브라우저와 ${name}을 최신 버전으로 업데이트하거나 다른 브라우저(Chrome, Edge)를 설치한 뒤 다시 시작해 주세요.`;

const asText = (text: string) => text.replace(/[&<]/g, sign => `&#${sign.charCodeAt(0)};`);
const noticePage = (title: string, text: string) => `<!doctype html><html lang="ko"><meta charset="utf-8">
<title>${asText(title)}</title>
<style>
  :root { color-scheme: light dark }
  body { margin: 0; height: 100vh; display: grid; place-items: center }
  p { margin: 0; padding: 0 36px; font: 15px/1.7 system-ui, sans-serif; word-break: keep-all }
</style>
<p role="alert">${asText(text)}</p>`;

/**
 * In the terminal, and in a window that needs nothing but a browser that starts, and outlives the program. Answers whether
 * the user can see it.
 */
export function sayUnfit(launched: LaunchOptions, why: string) {
  const text = sentence(launched);
  console.error(`${text}\n(${why})`);
  if (launched.headless) return true;
  const profile = path.join(launched.dataDir, 'notice');
  const file = path.join(profile, 'notice.html');
  mkdirSync(profile, { recursive: true });
  writeFileSync(file, noticePage(launched.name, text));
  const flags = [
    `--app=${pathToFileURL(file)}`,
    `--user-data-dir=${profile}`,
    '--window-size=560,280',
    '--no-first-run',
    '--no-default-browser-check',
    ...(process.getuid?.() === 0 ? ['--no-sandbox', '--test-type'] : []),
  ];
  const window = spawn(launched.browser, flags, { stdio: 'ignore', detached: true });
  window.on('error', () => {});
  window.unref();
  return window.pid !== undefined;
}

/** The browser can't work with less. */
const LEAST_ROOM = 5 * 2 ** 20;

export function isDiskFull(folder: string) {
  try {
    const { bavail, bsize } = statfsSync(folder);
    return bavail * bsize < LEAST_ROOM;
  } catch {
    return false;
  }
}

const MESSAGE_BOX = `
  Add-Type -AssemblyName System.Windows.Forms
  $front = New-Object System.Windows.Forms.Form -Property @{ TopMost = $true }
  [void][System.Windows.Forms.MessageBox]::Show($front, $env:NOTICE_TEXT, $env:NOTICE_TITLE)`;

/** A window of the browser would need room. Answers whether the user has read it. */
export function sayFull({ name }: LaunchOptions): Promise<boolean> {
  const text = `디스크에 남은 공간이 없어 ${name}을 열 수 없어요. 공간을 비운 뒤 다시 시작해 주세요.`;
  console.error(text);
  if (process.platform !== 'win32') return Promise.resolve(true);
  const read = answerOf(powershellWindow(MESSAGE_BOX, { NOTICE_TEXT: text, NOTICE_TITLE: name })); // unseen
  return read.then(
    () => true,
    () => false,
  );
}

const FRAMES = 5;
/** Generous: a busy computer is no reason to complain of the browser. */
const FRAMES_LIMIT_MS = 60_000;

/** Runs in a page: whether it draws what nobody sees. */
const draws = (wanted: number, ms: number) =>
  new Promise<boolean>(done => {
    let drawn = 0;
    const next = () => {
      document.body.style.width = `${++drawn}px`;
      if (drawn > wanted) done(true);
      else requestAnimationFrame(next);
    };
    requestAnimationFrame(next);
    setTimeout(() => done(false), ms);
  });

/** Looks at a hidden page once for each version of the browser. */
export async function workUnseen(browser: Session, host: FrameHost, profile: string) {
  const mark = path.join(profile, 'works-unseen');
  const { product } = await browser.send<{ product: string }>('Browser.getVersion');
  if (read(mark) === product) return true;
  const { session, close } = await host.blank('fitness', { x: 0, y: 0, width: 100, height: 100 });
  await believe(session, true);
  const { result } = await session.send<{ result: { value: boolean } }>('Runtime.evaluate', {
    expression: `(${draws})(${FRAMES}, ${FRAMES_LIMIT_MS})`,
    awaitPromise: true,
    returnByValue: true,
  });
  close();
  if (result.value) writeFileSync(mark, product);
  return result.value;
}

const read = (file: string) => {
  try {
    return readFileSync(file, 'utf8');
  } catch {
    return '';
  }
};

/** The page's language, text size and theme in the running program. */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { type RunningApp, startApp, until } from '../app.ts';

/**
 * Not a constant, because the restart test puts a second program in its place. The tests build on
 * each other: the box, the language and the looks that one leaves are where the next begins.
 */
let app: RunningApp;
before(async () => {
  app = await startApp();
});
// Reads the variable only at the end, so it quits the program that runs then. The question mark
// covers a start that failed.
after(() => app?.quit());

/** Runs a piece of a script in the page. `box` is a place of the test's own. */
const inPage = <T>(script: string) =>
  app.ui<T>(`(async () => { const box = document.getElementById('testBox'); ${script} })()`);

/** Every text and attribute in the box. */
const STANDING = `[...box.querySelectorAll('*')].map(element =>
  [element.textContent, ...['title', 'placeholder', 'aria-label'].map(name => element.getAttribute(name))])`;

/**
 * Kept as text because it is pasted into scripts that run in the page. It needs a `box` in scope
 * there.
 */
const MARKUP = `
  const add = (tag, text, attributes = {}) => {
    const element = document.createElement(tag);
    element.append(text);
    for (const name in attributes) element.setAttribute(name, attributes[name]);
    box.append(element);
    return element;
  };`;

test('a language comes and goes without a trace', async () => {
  // Does without inPage, which looks the box up before it exists and declares the same name. The
  // elements are one case each: spaces and a line break around a text, a title of two lines, a
  // field for typing, and a part marked noi18n with a child in it.
  await app.ui(`(() => {
    const box = document.createElement('div');
    box.id = 'testBox';
    ${MARKUP}
    add('p', '  로그인\\n ', { title: '닫기', 'aria-label': '취소', placeholder: '이메일' });
    add('i', '', { title: '로그인\\n무신사 로그인했어요.' });
    add('textarea', '로그인', { placeholder: '이메일' });
    add('div', '로그인', { class: 'noi18n', title: '닫기' }).append(document.createElement('b'));
    box.querySelector('b').append('취소');
    document.body.append(box);
  })()`);
  // Five entries, for the b inside the last div counts as well. This is the state that Korean must
  // bring back exactly.
  const korean = await inPage<unknown[]>(`return ${STANDING}`);

  await inPage(`jwI18n.setLang('en')`);
  // Spaces and line breaks stay, and each line of a title is translated by itself. From the third
  // entry on nothing changes: the textarea, the noi18n part and its child.
  assert.deepEqual(await inPage(`return ${STANDING}`), [
    ['  Log in\n ', 'Close', 'Email', 'Cancel'],
    ['', 'Log in\nLogged in to MUSINSA.', null, null],
    ...korean.slice(2),
  ]);
  // Switches from English straight to Chinese, so the translation cannot depend on Korean standing
  // in the page at that moment.
  await inPage(`jwI18n.setLang('zh')`);
  assert.equal(await inPage(`return box.firstChild.textContent`), '  登录\n ');
  assert.equal(await inPage(`return document.documentElement.lang`), 'zh-CN');
  // A language that does not exist ends in Korean, with every text and attribute as it was at the
  // start.
  await inPage(`jwI18n.setLang('klingon')`);
  assert.equal(await inPage(`return document.documentElement.lang`), 'ko');
  assert.deepEqual(await inPage(`return ${STANDING}`), korean);
});

test('what a screen writes is translated before it is drawn', async () => {
  // The three writes differ in kind: a new text node, an attribute, and new data in an existing
  // node. The script waits for one microtask only, which comes before the browser draws, so no
  // Korean is ever seen. Attributes that are null join as empty text.
  const drawn = await inPage(`
    ${MARKUP}
    jwI18n.setLang('en');
    box.replaceChildren();
    const late = add('p', '');
    const attribute = add('p', '');
    const row = add('p', '취소');
    late.textContent = '로그인';
    attribute.title = '닫기';
    row.firstChild.data = '1,204건';
    await Promise.resolve();
    return ${STANDING}.map(texts => texts.join(''))`);
  assert.deepEqual(drawn, ['Log in', 'Close', '1,204']);
});

test('a text written in Korean times is translated at the next switch', async () => {
  // While the page is in Korean the text stays as written. Nothing is awaited after the switch to
  // Japanese, so setLang must have translated by the time it returns.
  const texts = await inPage(`
    jwI18n.setLang('ko');
    box.firstChild.textContent = '취소';
    await Promise.resolve();
    const before = box.firstChild.textContent;
    jwI18n.setLang('ja');
    return [before, box.firstChild.textContent]`);
  assert.deepEqual(texts, ['취소', 'キャンセル']);
});

test('the engine does not follow its own writes', async () => {
  // The page is still in Japanese here, so the Korean text calls for one translation. If the
  // engine answered its own write as well, the 50 ms would let more than two changes gather.
  const writes = await inPage(`
    let writes = 0;
    const observer = new MutationObserver(changes => (writes += changes.length));
    observer.observe(box, { subtree: true, characterData: true, childList: true });
    box.firstChild.firstChild.data = '로그인';
    await new Promise(done => setTimeout(done, 50));
    observer.disconnect();
    return writes`);
  assert.equal(writes, 2, 'the screen writes once, the engine once');
});

test('the choices last over a restart', async () => {
  // Setting a value by script sends no event, so the change is sent by hand. The third button is
  // the largest text size that is checked here, 1.4.
  await inPage(`
    document.querySelector('#viewLogin .view-bar select').value = 'en';
    document.querySelector('#viewLogin .view-bar select').dispatchEvent(new Event('change'));
    document.querySelector('#viewLogin .view-theme').click();
    document.querySelectorAll('#viewLogin .seg button')[2].click()`);
  // The folder is taken over before the program is replaced. The second start finds the choices
  // there, and the first has quit before it opens the same folder.
  const { home } = app;
  await app.quit();
  app = await startApp({ home });

  await until('the zoomed page', () => app.ui(`document.body.style.zoom === '1.4'`));
  const shown = await app.ui(`({
    tag: document.documentElement.lang,
    theme: document.documentElement.dataset.theme,
    titleBar: document.querySelector('meta[name=theme-color]').content,
    button: document.getElementById('loginButton').textContent,
    bars: [...document.querySelectorAll('.view-bar')].map(bar => bar.parentElement.id),
    language: document.querySelector('#viewLogin .view-bar select').value,
    pressed: [...document.querySelectorAll('#viewLogin .seg button')].map(button => button.ariaPressed),
    next: document.querySelector('#viewLogin .view-theme').ariaLabel,
  })`);
  // The second bar is in 'tbView' and must have been built again too. The theme button names what
  // it leads to, hence 'Light mode' while the page is dark.
  assert.deepEqual(shown, {
    tag: 'en',
    theme: 'dark',
    titleBar: '#0c1210',
    button: 'Log in',
    bars: ['viewLogin', 'tbView'],
    language: 'en',
    pressed: ['false', 'false', 'true'],
    next: 'Light mode',
  });
});

test('what stands beside the page looks and speaks as it does', async () => {
  const TITLE = 'Open a mall';
  // Relies on the restart before: English, dark and 1.4 come from the saved choices, not from a
  // switch in this run.
  await until('the first page in English', () => app.site(`document.title === '${TITLE}'`));
  const start = await app.site(`[
    document.documentElement.dataset.theme, document.body.style.zoom, document.querySelector('h1').textContent]`);
  assert.deepEqual(start, ['dark', '1.4', TITLE]);
  await inPage(`jwI18n.setLang('ja')`);
  await until('the other language', () => app.site(`document.documentElement.lang === 'ja'`));
  assert.match(await app.site('document.body.innerText'), /モール/);
  // The program itself must speak the new language too, not only its pages.
  const title = await app.inside(async ({ app }) => app.say('무신사 로그인'));
  assert.equal(title, 'MUSINSAにログイン');
});

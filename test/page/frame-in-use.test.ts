/** What a person sees of the frame, in the real program. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { PATHS } from '../../app/contract/server.ts';
import { startApp, until } from '../app.ts';
import { startHeld } from '../held.ts';
import { handsOn } from './hands.ts';

/**
 * Answers served below with an infinite delay stay open until `letGo` is called. The app is
 * started on this same practice world, so it is the app's own requests that hang.
 */
const { practice, letGo } = await startHeld();
const app = await startApp({ practice, login: true });
after(async () => {
  // The app goes first, so that it does not lose its practice world while still running.
  await app.quit();
  await practice.close();
});

/**
 * The selector travels as source text, so it is quoted by JSON.stringify; one like [data-bar=site]
 * [data-cmd=reload] arrives as a single string.
 */
const press = (selector: string) => app.ui(`document.querySelector(${JSON.stringify(selector)}).click()`);
const shown = (id: string) => app.ui<boolean>(`document.getElementById('${id}').checkVisibility()`);

/** Embedded pages lie beside the body; one that is out of sight is clipped away. */
const MALL_VIEW = `(() => {
  const slot = document.getElementById('siteSlot').getBoundingClientRect();
  return [...document.querySelectorAll('html > :not(head, body)')].some(view => {
    const { x, y, width, height } = view.getBoundingClientRect();
    const near = [x - slot.x, y - slot.y, width - slot.width, height - slot.height].every(off => Math.abs(off) <= 1);
    return near && !view.style.clipPath;
  });
})()`;
/**
 * Polls instead of asserting once, because the view is moved some time after the click that causes
 * it. With `false` it also passes when a view is in place but clipped.
 */
const mallView = (there: boolean) =>
  until(
    `the mall view ${there ? 'in its place' : 'out of sight'}`,
    async () => (await app.ui(MALL_VIEW)) === there,
  );

// Awaited at the top level, so the tests below are not even registered before the login has led to
// the application view.
await until('the application view', () => shown('viewApp'));
// The welcome of a first login.
if (await shown('dlg')) await press('#dlgCancel');

test('the mall view fills its place, whatever the text size, and makes way for every dialog', async () => {
  await press('.nav[data-page=sourcing]');
  await mallView(true);
  // Slot and view are both measured anew on each poll, so at 1.4 the view has to match the
  // enlarged slot within one pixel.
  await app.api('zoom', 1.4);
  await until('the larger text', () => app.ui('document.body.style.zoom === "1.4"'));
  await mallView(true);
  // The tests share one app, so the text size is put back for those that follow.
  await app.api('zoom', 1);

  await press('[data-plat=site]');
  await until('the malls', () => shown('platModal'));
  await mallView(false);
  await app.ui(`document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }))`);
  assert.equal(await shown('platModal'), false);
  await mallView(true);

  await press('.nav[data-page=home]');
  await mallView(false);
});

test('a mall that is picked opens beside the detail', async () => {
  await press('.nav[data-page=sourcing]');
  await press('[data-plat=site]');
  await until('the malls', () => shown('platModal'));
  await app.ui(`[...document.querySelectorAll('.mall')].find(chip => chip.textContent === '스투시').click()`);
  // The address is awaited before the page, and the page by its last event, since an earlier event
  // may still speak of the mall shown before.
  await until('its address', () => app.ui(`document.getElementById('siteUrl').value.includes('stussy')`));
  // One that is still loading would end in the middle of the next test's load.
  await until('its whole page', () => {
    // Both values come from the same latest event; a finished load of another page must not count
    // for this one.
    const { url, loading } = app.events('onSite').at(-1)!;
    return url.includes('stussy') && !loading;
  });
  assert.equal(await shown('platModal'), false);
});

test('the address field follows the mall view, but for what the user is typing', async () => {
  // Elements with an id are globals of the page, hence the bare siteUrl, siteBar and siteState.
  const address = () => app.ui<string>('siteUrl.value');
  const type = (text: string) => app.ui(`(siteUrl.focus(), (siteUrl.value = ${JSON.stringify(text)}))`);
  // requestSubmit fires the submit event as a user's Enter would; submit() would pass the page's
  // handler by.
  const send = () => app.ui('siteBar.requestSubmit()');
  const refusal = () => app.ui<boolean>(`siteState.className.includes('warn')`);
  /** Waits until the view loads that page, or has loaded it. */
  const view = (url: string, loading: boolean) =>
    until(`${url}, ${loading ? 'begun' : 'whole'}`, () => {
      // Only the latest event counts, with the exact address: a page that began and was then
      // replaced does not satisfy the wait.
      const state = app.events('onSite').at(-1)!;
      return state.url === url && state.loading === loading;
    });
  const MUSINSA = 'https://www.musinsa.com/';
  await type('무신사');
  await send();
  await until('the address of the named mall', async () => (await address()) === MUSINSA);
  await view(MUSINSA, false);

  // A refused address does not move the view, which stays at MUSINSA; the field keeps the text and
  // its focus.
  await type('file:///etc/passwd');
  await send();
  await until('the refusal', refusal);
  // Only the next request for this page hangs, which keeps the reload in its loading state long
  // enough to look at the field. Without the delay it could be over before the assertions.
  practice.site('musinsa').serve('/', { delay: Number.POSITIVE_INFINITY, body: 'here again', times: 1 });
  await press('[data-bar=site] [data-cmd=reload]');
  await view(MUSINSA, true);
  assert.equal(await address(), 'file:///etc/passwd', 'there to be corrected');
  assert.equal(await refusal(), true, 'with the reason');
  // Leaving the field ends the typing: the address of the view comes back and the refusal goes.
  await app.ui('siteUrl.blur()');
  assert.equal(await address(), MUSINSA);
  assert.equal(await refusal(), false);
  await letGo();
  await view(MUSINSA, false);

  const SLOW = 'https://www.ssg.com/slow';
  practice.site('ssg').serve('/slow', { delay: Number.POSITIVE_INFINITY, body: 'here at last' });
  await type(SLOW);
  await send();
  await view(SLOW, true);
  // Once sent, the text is no longer being typed, so the field shows the target while its page is
  // still held back.
  await until('where it goes', async () => (await address()) === SLOW);
  await letGo();
  await until('the page', () => app.site(`document.body?.innerText === 'here at last'`));

  await press('[data-bar=site] [data-cmd=home]');
  await until('no address', async () => (await address()) === '');
});

test('the side panel and its groups stay as the user leaves them', async () => {
  await press('#hideSide');
  await press('.nav-group[data-group=kream]');
  // The choice is read from the app's state, not from the page, and polled because saving it is
  // not over when the click returns.
  await until('the saved choice', async () => {
    const { prefs } = (await app.api('state'))!;
    return prefs.sidebarHidden && prefs.collapsed.includes('kream');
  });
  assert.equal(await shown('side'), false);
  await press('#showSide');
  assert.equal(await shown('side'), true);
  // The panel is back, yet this entry stays hidden: showing the panel must not unfold the group
  // that was closed.
  assert.equal(await app.ui(`document.querySelector('[data-page=ksales]').checkVisibility()`), false);
});

test('Tab stays in a dialog, and the keys of a browser do nothing', async () => {
  /** Whether the browser may do with it what it likes. */
  const key = (code: string, more = {}) => {
    // Without `cancelable`, preventDefault would have no effect and dispatchEvent would return
    // true for each key, so the refusals below could not be seen.
    const event = JSON.stringify({ key: code, code, bubbles: true, cancelable: true, ...more });
    return app.ui<boolean>(`document.activeElement.dispatchEvent(new KeyboardEvent('keydown', ${event}))`);
  };
  const STOPS = `[...document.querySelectorAll('#del :is(button, input)')]`;
  const focused = () => app.ui<number>(`${STOPS}.indexOf(document.activeElement)`);
  await press('#openDel');
  const last = (await app.ui<number>(`${STOPS}.length`)) - 1;
  await app.ui(`${STOPS}[0].focus()`);
  // A scripted Tab moves no focus by itself, so the jump from the first stop to the last, and back
  // again, is the work of the page's own handler.
  await key('Tab', { shiftKey: true });
  assert.equal(await focused(), last);
  await key('Tab');
  assert.equal(await focused(), 0);
  await key('Escape');
  assert.equal(await shown('del'), false);

  const ctrl = { ctrlKey: true };
  // The name is passed both as key and as code, so the page sees 'KeyR' in place of the letter
  // 'r'. A result of false means that a listener has called preventDefault.
  for (const [code, detail] of [['F5'], ['KeyR', ctrl], ['KeyP', ctrl], ['KeyW', ctrl]] as const) {
    assert.equal(await key(code, detail), false, `${code} is left to the browser`);
  }
  // Copying has to stay with the browser, so this event must come through uncancelled.
  assert.equal(await key('KeyC', ctrl), true);
});

test('a key that is held presses once, whatever comes under it', async () => {
  const { hold } = handsOn(app);
  for (const key of ['Enter', ' ']) {
    // The listener added next catches the click in the capture phase and stops it, so nobody is
    // really logged out. It notes the target and moves the focus to openDel; a repeat that pressed
    // again would add a second id to the list.
    await app.ui(`document.getElementById('logout').focus()`);
    // What comes up takes the focus, as the question of a button does.
    await app.ui(`globalThis.pressed = [];
      addEventListener('click', event => {
        event.stopImmediatePropagation();
        pressed.push(event.target.id);
        document.getElementById('openDel').focus();
      }, { capture: true, signal: (globalThis.hands = new AbortController()).signal });`);
    await hold(key);
    assert.deepEqual(await app.ui('pressed'), ['logout'], key);
    // Takes the listener away. Left in place it would swallow the clicks of the next round and of
    // the tests after it.
    await app.ui('hands.abort()');
  }
  await press('.nav[data-page=sourcing]');
  await app.ui(`document.getElementById('siteUrl').focus()`);
  // `hold` sends three key-downs, so a text field must gain three spaces: repeats are stopped for
  // buttons only.
  await hold(' ');
  assert.match(
    await app.ui<string>(`document.getElementById('siteUrl').value`),
    / {3}$/,
    'it writes as before',
  );
});

test('a text that is cut off stands whole at the pointer, and goes with it', async () => {
  // One cell is tried three ways: at 40px the text is cut and becomes the title, at 400px it fits
  // and the title is emptied, and a title of its own is left alone. The cell is removed before the
  // answer returns.
  const titles = await app.ui(`(() => {
    const cell = document.createElement('div');
    cell.className = 'clip';
    cell.append(document.createElement('b'));
    cell.firstChild.append('1BA274_2DKA_F0002');
    document.querySelector('#main').append(cell);
    const atWidth = (width, title) => {
      cell.style.width = width;
      if (title) cell.title = title;
      cell.firstChild.dispatchEvent(new PointerEvent('pointerover', { bubbles: true }));
      return cell.title;
    };
    const found = [atWidth('40px'), atWidth('400px'), atWidth('40px', 'its own')];
    cell.remove();
    return found;
  })()`);
  assert.deepEqual(titles, ['1BA274_2DKA_F0002', '', 'its own']);
});

test('while the server hangs, the pressed button waits once, with the focus, and the user hears of it', async () => {
  const { server, requests } = practice;
  const asked = () => requests.filter(({ path }) => path.startsWith(PATHS.reports)).length;
  await press('#openReport');
  await until('the reports', () => app.ui(`repReload.ariaBusy !== 'true' && repList.children.length > 0`));
  // Opening the list and the look for replies make two requests. Both must be over before the
  // hanging answer is served, or one of them would use up its single turn.
  await until('the look for new replies that follows the start', () => asked() === 2);
  server.serve(`GET ${PATHS.reports}`, {
    delay: Number.POSITIVE_INFINITY,
    body: { items: [], categories: [] },
    times: 1,
  });
  const before = asked();
  // Both clicks happen in one script, before an answer could come between them; the count at the
  // end allows for one request.
  await app.ui('(repReload.focus(), repReload.click(), repReload.click())');
  await until('a word about it', () => shown('toast'));
  // Focus and busy state are joined into one string, so both are read at the same moment.
  assert.equal(await app.ui('document.activeElement.id + repReload.ariaBusy'), 'repReloadtrue');
  await letGo();
  await until('the answer', () => app.ui(`repReload.ariaBusy !== 'true'`));
  assert.equal(await shown('toast'), false);
  assert.equal(asked(), before + 1);
});

/** The user's accounts on the screen of his logins. */
import assert from 'node:assert/strict';
import path from 'node:path';
import { after, test } from 'node:test';
import type * as store from '../../app/src/core/store.ts';
import { DEMO } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';
import { handsOn } from './hands.ts';

const STORE = path.join(import.meta.dirname, '../../app/src/core/store.ts');
const app = await startApp({ login: true });
after(app.quit);
const { press, shown, textOf } = handsOn(app);

/** In the row of a site, where its parts are known by their names. */
const inRow = <T>(site: string, expression: string) =>
  app.ui<T>(`(row => {
    const { user, pw, form, open, kept, state, advice, pick, auto } = Object.fromEntries(
      [...row.querySelectorAll('[data-part]')].map(part => [part.dataset.part, part]));
    return ${expression};
  })(document.getElementById('link-${site}').closest('.link-row'))`);

/**
 * Fills the form and sends it with requestSubmit(), which fires the submit event as a click on the
 * button does.
 */
const save = (site: string, account: { user: string; pw: string }) =>
  inRow(
    site,
    `(Object.entries(${JSON.stringify(account)}).forEach(([name, text]) => form
    .querySelector('[data-part=' + name + ']').value = text), form.requestSubmit())`,
  );

/** The program's time goes faster than the pages, but leaves them some. */
const toastSays = (text: string) =>
  until(`a message: ${text}`, async () => {
    await app.clock.advance(100);
    return (await textOf('toast')).includes(text);
  });

await until('the application view', () => shown('viewApp'));
// A dialog that greets the user would lie over the list.
if (await shown('dlg')) await press('dlgCancel');
await app.ui(`document.querySelector('.nav[data-page=link]').click()`);
await until('the list', () => app.ui(`document.querySelectorAll('.link-row').length >= 30`));
// In a closed category nothing counts as visible, and the checks below ask for just that.
await app.ui(`for (const category of document.querySelectorAll('.link-cat')) category.open = true`);

test('a refused password can be typed again, an accepted one is out of sight', async () => {
  await save('brickmansion', { user: 'minsu', pw: 'wrong' });
  await toastSays('브릭맨션: 아이디나 비밀번호가 맞지 않아요.');
  const fields = `[user.checkVisibility(), user.value, pw.value]`;
  // The id stays for correction while the password is emptied, so only that has to be typed again.
  assert.deepEqual(await inRow('brickmansion', fields), [true, 'minsu', '']);
  assert.match(await inRow('brickmansion', 'advice.textContent'), /고쳐서 저장할 때까지/);

  await save('brickmansion', { user: 'minsu', pw: DEMO.password });
  await toastSays('브릭맨션 로그인했어요.');
  // Once accepted, the fields give way to the line that tells which account is kept.
  const end = `[state.textContent, advice.textContent, user.checkVisibility(), kept.checkVisibility()]`;
  assert.deepEqual(await inRow('brickmansion', end), ['연동됨', '', false, true]);
  assert.match(await textOf('linkBoard'), /^로그인 1\//);
});

test('whoever wants his own id back while a login window is open hears that it is in the way', async () => {
  // The provider is written into the store directly, which spares a login at Kakao. Only the types
  // come from the import at the top, the module itself from the program.
  await app.inside(async (_, module) => {
    const { setSocial }: typeof store = await import(module);
    setSocial('brickmansion', 'kakao');
  }, STORE);
  // Another site holds the login window, so the attempts below must be turned down.
  await app.api('linkLogin', ['hmall']);
  await until('his account at Kakao', () => inRow('brickmansion', `/카카오/.test(kept.innerText)`));
  await inRow('brickmansion', `(kept.click(), form.requestSubmit())`);
  await toastSays('로그인 창이 열려 있어요.');
  await save('brickmansion', { user: 'jiwoo', pw: DEMO.password });
  // The password stays in its field, as nothing has been done with it yet. The submit after the
  // window has closed therefore works without typing again.
  await until('what he has typed', () => inRow('brickmansion', `pw.value !== ''`));
  await app.closeLoginWindow();
  // Closing takes a while to arrive. As long as any site is busy, the next attempt would meet the
  // same message.
  await until('the closed window', async () => !(await app.api('links')).some(({ busy }) => busy));
  await inRow('brickmansion', `form.requestSubmit()`);
  await toastSays('브릭맨션 로그인했어요.');
  assert.equal((await app.api('links')).find(({ id }) => id === 'brickmansion')!.uid, 'jiwoo');
});

test('a site that is only looked at can be logged in to', async () => {
  await inRow('brickmansion', 'pick.click()');
  // Not awaited, because the state in the middle of the round is what is tested.
  const round = app.api('checkAllLinks').then(() => true);
  await until('the look', () => inRow('brickmansion', `state.textContent === '확인 중…'`));
  assert.equal(await app.ui('linkLogin.disabled'), false);
  await inRow('brickmansion', 'pick.click()');
  await until('the end of the round', async () => {
    await app.clock.advance(300);
    // Yields true once the round is over and false until then, so each turn of the wait can move
    // the clock on.
    return Promise.race([round, false]);
  });
});

test('what is typed before an icon is pressed becomes the account of its provider', async () => {
  // The 0 at the end is only a plain result for the expression.
  const type = (user: string, pw: string) =>
    inRow('lfmall', `(user.value = '${user}', pw.value = '${pw}', 0)`);
  const kakao = `form.querySelector('button > .way-kakao:only-child').parentElement`;
  await type('minsu@kakao.com', DEMO.password);
  await inRow('lfmall', `${kakao}.click()`);
  await toastSays('LF몰: 카카오로 처음 연결해요.');
  await app.closeLoginWindow();
  // The id is shown with its middle hidden. The s flag lets the dot run over the line break
  // between id and provider.
  await until('the saved login', () =>
    inRow('lfmall', `/^mi\\*\\*\\*@kakao.com.*카카오 로그인 저장됨$/s.test(kept.innerText)`),
  );
  assert.equal(await inRow('lfmall', `${kakao}.ariaPressed`), 'true');

  const naver = `form.querySelector('button > .way-naver').parentElement`;
  // The buttons are locked until the login has ended, and a click on a locked one would bring no
  // question.
  await until('the end of the login', async () => {
    await app.clock.advance(100);
    return inRow('lfmall', `!${naver}.disabled`);
  });
  await inRow('lfmall', `${naver}.click()`);
  assert.match(await until('a question', () => textOf('dlgText')), /지금은 카카오 로그인으로 저장돼 있어요/);
  await press('dlgCancel');
  // Cancelling leaves the provider as it was. The account is then removed, because the last test
  // expects no saved one anywhere.
  assert.equal((await app.api('links')).find(({ id }) => id === 'lfmall')!.social, 'kakao');
  await app.api('linkUnlink', 'lfmall');
});

test('news of a site leaves alone what the user types into its row', async () => {
  await inRow('musinsa', `(user.value = 'min', pw.focus(), pw.value = 'half a pass')`);
  // The change comes from outside the row. With auto off, the tick box shows when the news has
  // reached the page.
  await app.api('linkAccount', 'musinsa', { user: 'other', pw: 'other', auto: false });
  await until('the news', () => inRow('musinsa', `!auto.checked`));
  const typed = `[user.value, pw.value, document.activeElement === pw]`;
  assert.deepEqual(await inRow('musinsa', typed), ['min', 'half a pass', true]);

  // Once the fields are empty and left, the row is free to show the saved account.
  await inRow('musinsa', `(user.value = pw.value = '', pw.blur())`);
  assert.equal(await inRow('musinsa', `kept.checkVisibility()`), true);
});

test('whoever has enough of login windows stops them', async () => {
  await press('linkFix');
  assert.match(await textOf('dlgText'), /^29곳은 직접 로그인해야 해서/);
  await press('dlgCancel');
  const isBusy = async (site: string) => (await app.api('links')).some(({ id, busy }) => busy && id === site);
  // One window is open at a time: kream has it, and poizon and hmall wait.
  await app.api('linkLogin', ['kream', 'poizon', 'hmall']);
  await until('two more to come', async () => (await textOf('linkQueued')) === '열릴 로그인 창 2개');
  // Looks for the open window, which costs none of those to come.
  await until('its button', () => inRow('kream', '!open.disabled'));
  assert.deepEqual(await app.api('linkLogin', ['kream']), { ok: true, rest: 2 });
  await app.closeLoginWindow();
  await until('the second window', async () => {
    await app.clock.advance(100);
    return isBusy('poizon');
  });
  // Stopping empties the queue but leaves the open window alone, so poizon still has to be closed
  // by hand.
  await press('linkStop');
  await until('the end of the queue', async () => !(await shown('linkQueue')));
  await app.closeLoginWindow();
  await until('the closed window', async () => !(await isBusy('poizon')));
  // Two seconds are given for a window that should not come. Without the stop, hmall would be
  // next.
  await app.clock.advance(2000);
  assert.equal(await isBusy('hmall'), false);
});

test('the way out is there from the start, while saved accounts are tried', async () => {
  // Changes the one setting and keeps the account 'other' from before, so there is a saved login
  // to try.
  await app.api('linkAccount', 'musinsa', { auto: true });
  await press('linkFix');
  await press('dlgOk');
  // Looked at without waiting, as the button must be there as soon as the question is answered.
  assert.equal(await shown('linkStop'), true);
  await press('linkStop');
  assert.equal(await shown('linkStop'), false);
  await until('the end', async () => {
    await app.clock.advance(100);
    return /^그만뒀어요/.test(await textOf('linkProg'));
  });
  await app.clock.advance(2000);
  assert.ok(!(await app.api('links')).some(({ busy, queued }) => busy || queued));
});

test('a saved password that was refused lies open to be corrected', async () => {
  // The account 'other' was tried and refused in the test before, so its fields are open although
  // it is saved.
  await until('the fields', () => inRow('musinsa', `user.checkVisibility() && !kept.checkVisibility()`));
  assert.equal(await inRow('musinsa', 'user.value'), 'other');
});

test('what the bar answers is in sight wherever the list has been scrolled to', async () => {
  await app.ui(`void (main.scrollTop = main.scrollHeight)`);
  await press('linkKakao');
  // A single frame's callback still runs before the layout is drawn. The second comes after it, so
  // the positions are the final ones.
  const [top, line, bar] = await app.ui<number[]>(`(async () => {
    await new Promise(done => requestAnimationFrame(() => requestAnimationFrame(done)));
    return [main, linkProg, linkKakao].map(part => part.getBoundingClientRect().top);
  })()`);
  assert.match(await textOf('linkProg'), /체크한 뒤 눌러 주세요/);
  // The message must lie below the upper edge of the scrolled part and above the bar.
  assert.ok(top! <= line! && line! < bar!, `${top} ${line} ${bar}`);
  await app.ui(`void (main.scrollTop = 0)`);
  for (const page of ['home', 'link'])
    await app.ui(`document.querySelector('.nav[data-page=${page}]').click()`);
  assert.equal(await shown('linkProg'), false, 'old news make room for the sites with problems');
});

test('what is kept of an account is asked when there is one', async () => {
  // With this option an element that only has its visibility turned off counts as hidden too.
  const asks = (site: string) => inRow(site, `auto.checkVisibility({ visibilityProperty: true })`);
  assert.deepEqual([await asks('musinsa'), await asks('hmall')], [true, false]);
  await inRow('hmall', `user.focus()`);
  assert.equal(await asks('hmall'), true);
  // Text in the field keeps the question there after the focus has gone. Emptying it takes the
  // question away, though no event is sent.
  await inRow('hmall', `(user.value = 'min', user.blur())`);
  assert.equal(await asks('hmall'), true);
  await inRow('hmall', `(user.value = '', 0)`);
  assert.equal(await asks('hmall'), false);
});

test('several sites are unlinked at once, after a question', async () => {
  for (const site of ['musinsa', 'brickmansion', 'kream']) await inRow(site, `pick.click()`);
  // The names follow the order of the list, not that of the clicks. KREAM is chosen but has
  // nothing to remove, so the question below leaves it out.
  assert.equal(await textOf('linkPicked'), '3개 선택 · KREAM, 무신사, 브릭맨션');
  await press('linkUnlink');
  assert.match(await textOf('dlgText'), /^무신사, 브릭맨션의 로그인 정보와 저장된 계정을/);
  await press('dlgOk');
  await toastSays('무신사, 브릭맨션 연동을 해제했어요.');
  // Goes through all sites, so it also depends on the earlier tests having cleared away what they
  // saved.
  const rows = (await app.api('links')).filter(({ saved, state }) => saved || state === 'linked');
  assert.deepEqual(rows, []);
});

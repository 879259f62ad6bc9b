import { existsSync, readFileSync } from 'node:fs';
import path from 'node:path';
import { after, test } from 'node:test';
import { DEMO, startPractice } from '../../practice/world.ts';
import { type RunningApp, startApp, until } from '../app.ts';

/** This mall's login ends with the browser. */
const MALL = 'https://www.galleria.co.kr';
const practice = await startPractice();
after(practice.close);

/** Waits until the mall view shows a page of the mall as a member sees it, or as a stranger does. */
const shows = (app: RunningApp, member: boolean, when: string) =>
  until(`a page for ${member ? 'members' : 'strangers'} ${when}`, async () => {
    const links = await app.site<string>(`document.querySelector('nav')?.innerText ?? ''`).catch(() => '');
    return links.includes(member ? '로그아웃' : '로그인');
  });

const logIn = async (app: RunningApp) => {
  await app.api('go', `${MALL}/login/login.action`);
  await until('the login form', () => app.site(`document.querySelectorAll('main input').length > 1`));
  await app.site(`(() => {
    const [id, password] = document.querySelectorAll('main input');
    id.value = 'me';
    password.value = ${JSON.stringify(DEMO.password)};
    document.querySelector('main form').submit();
  })()`);
  await shows(app, true, 'after the login');
};

test('a login that would end with the browser outlives the program, however that ends', async () => {
  let app = await startApp({ practice });
  const { home } = app;
  const restart = async () => {
    app = await startApp({ practice, home });
    await app.api('go', MALL);
    await shows(app, true, 'after a restart');
  };
  await logIn(app);
  const kept = path.join(home, 'session-keep.json');
  await until('the login to be noticed', async () => {
    await app.clock.advance(1000);
    return existsSync(kept) && readFileSync(kept, 'utf8').includes('SESSION');
  });
  await app.kill();
  await restart();

  await app.api('go', `${MALL}/login/logout.action`);
  await shows(app, false, 'after the logout');
  await logIn(app);
  await app.quit();
  await restart();
  await app.quit();
});

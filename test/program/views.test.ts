/** The pages that the program embeds: where they lie, what they may do, and what the user sees of them. */
import assert from 'node:assert/strict';
import { once } from 'node:events';
import { mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { after, test } from 'node:test';
import type * as requests from '../../app/src/core/requests.ts';
import type { Page } from '../../shell/types.ts';
import { startApp, until } from '../app.ts';

const REQUESTS = path.join(import.meta.dirname, '../../app/src/core/requests.ts');
const MALL = 'https://www.musinsa.com';
const userHome = mkdtempSync(path.join(tmpdir(), 'pelvane-user-'));
const app = await startApp({ login: true, env: { HOME: userHome } });
after(async () => {
  await app.quit();
  rmSync(userHome, { recursive: true });
});
const mall = app.practice.site('musinsa');

const press = (selector: string) => app.ui(`document.querySelector(${JSON.stringify(selector)}).click()`);
/** As if the user had clicked: only then a page may open windows. The page may be gone before it can answer. */
const act = (script: string) =>
  app
    .inside(({ views }, script) => views.siteView()!.run(`void (${script})`, { gesture: true }), script)
    .catch(() => {});
const site = () => app.events('onSite').at(-1)!;

const visit = async (address: string) => {
  const before = app.events('onSite').length;
  await app.api('go', address);
  await until(address, () => {
    const begun = app.events('onSite').slice(before);
    return begun.some(({ loading }) => loading) && site().url === address && !site().loading;
  });
};
await press('.nav[data-page=sourcing]');

// ---- where they lie -------------------------------------------------------------------------------------

/** The places of the slot, or of all views in sight, as `[x, y, width, height]` on the window. */
const places = (elements: string) =>
  app.ui<[number, number, number, number][]>(
    `[...document.querySelectorAll('${elements}')].map(element => element.getBoundingClientRect()).map(
      ({ x, y, width, height }) => [x, y, width, height])`,
  );
const VIEWS_IN_SIGHT = '[data-frame]:not([style*="clip-path"])';
const edges = async () => (await places(VIEWS_IN_SIGHT)).map(([x]) => x);

test('every request of the page has somebody who answers', async () => {
  const missing = await app.inside(
    async (_, module) => (await import(module)).unanswered() as string[],
    path.join(import.meta.dirname, '../../app/src/core/requests.ts'),
  );
  assert.deepEqual(missing.sort(), ['detailSell', 'siteDump']);
});

test('the mall view follows its slot, and its page is never narrower than malls are made for', async () => {
  await visit(`${MALL}/`);
  for (const [width, height] of [
    [1000, 640],
    [1700, 1000],
  ] as const) {
    for (const text of [1, 1.2, 1.4]) {
      await app.resize(width, height);
      await app.api('zoom', text);
      await until(`the view in its slot at ${width}x${height}, text size ${text}`, async () => {
        const [slot, view] = await places(`#siteSlot, ${VIEWS_IN_SIGHT}`);
        const wanted = Math.max(slot![2], Math.min(1100, 2 * slot![2]));
        const inner = await app.site<number>('innerWidth');
        return slot!.every((edge, at) => Math.abs(edge - view![at]!) <= 0.51) && Math.abs(inner - wanted) < 2;
      });
    }
  }
  await app.api('zoom', 1);
  await app.resize(1440, 900);
});

test('a view whose tool is at work stays at the edge of the window, any other goes out of sight', async () => {
  await press('.nav[data-page=home]');
  await until('no view in sight', async () => (await edges()).length === 0);
  await app.busy('kasks', true);
  await app.busy('kstore', true);
  await app.inside(({ views }) => {
    views.makeEmbed('kasks', 2);
    views.makeEmbed('kstore');
  });
  const width = await app.ui<number>('innerWidth');
  const parked = [width - 6, width - 4, width - 1];
  await until('three strips', async () => String(await edges()) === String(parked));

  await app.resize(1200, 800);
  const narrower = await until('the smaller window', async () => {
    const now = await app.ui<number>('innerWidth');
    return now < width ? now : null;
  });
  await until('strips at the new edge', async () => (await edges())[0] === narrower - 6);

  await app.busy('kasks', false);
  await app.busy('kstore', false);
  await app.inside(({ views }) => void views.makeEmbed('kasks', 1));
  await until('no view in sight', async () => (await edges()).length === 0);
  await press('.nav[data-page=sourcing]');
});

// ---- windows that pages open ----------------------------------------------------------------------------

const popup = () =>
  app.ui<{ title: string; size: number[] } | null>(`(() => {
    const sheet = document.querySelector('.shell-sheet');
    if (!sheet) return null;
    const { width, height } = sheet.querySelector('[data-frame]').getBoundingClientRect();
    return { title: sheet.querySelector('span').textContent, size: [width, height] };
  })()`);

test('a mall opens a window where it needs one, and stays in its view for the rest', async () => {
  const login = { title: '로그인', size: [520, 760] };
  const start = `${MALL}/practice/login-popup`;
  const cases: [script: string, result: typeof login | string][] = [
    [`open('https://nid.naver.com/nidlogin', 'a', 'width=900,height=200')`, login],
    [`open('/member/LOGIN')`, login],
    [`open('/products/1', 'b', 'width=400,height=300')`, { title: '새 창', size: [400, 300] }],
    [`open('about:blank', 'c', 'width=400,height=300')`, { title: '새 창', size: [400, 300] }],
    [`open('/products/2')`, `${MALL}/products/2`],
    [
      `Object.assign(document.createElement('a'), { href: '/products/3', target: '_blank' }).click()`,
      `${MALL}/products/3`,
    ],
    [`open('kakaotalk://open', 'd', 'width=400,height=300')`, start],
  ];
  await app.resize(1440, 1000);
  for (const [script, result] of cases) {
    await visit(start);
    await act(script);
    if (typeof result === 'string') {
      await until(result, () => site().url === result && !site().loading);
      assert.equal(await popup(), null, script);
      continue;
    }
    assert.deepEqual(await until(`a window for ${script}`, popup), result);
    assert.equal(site().url, start, script);
    await press('.shell-sheet button');
    await until('the end of the window', async () => !(await popup()));
  }
});

test('a login in a window of its own reaches the page that opened it', async () => {
  await visit(`${MALL}/practice/login-popup`);
  await app.inside(({ views }) => {
    views.siteView()!.on('popup', popup => Object.assign(globalThis, { popup }));
  });
  await act(`document.querySelector('main button').click()`);
  await until('the window', popup);
  const logIn = () =>
    app.inside(() =>
      (globalThis as unknown as { popup: Page }).popup.run(() => {
        const [user, password] = document.querySelectorAll<HTMLInputElement>(
          '[name=loginId], [name=password]',
        );
        if (!user || !password) return false;
        user.value = 'demo';
        password.value = 'demo1234';
        user.form!.requestSubmit();
        return true;
      }),
    );
  await until('the form', logIn);
  await until('the mall for members', () => site().url === `${MALL}/` && !site().loading);
  assert.match(await app.site('document.cookie + document.body.innerText'), /로그아웃/);
  await until('the end of the window', async () => !(await popup()));
});

test('until a page is there the address is the old one, unless the user himself goes there', async () => {
  const next = 'https://www.29cm.co.kr/slow';
  app.practice.site('cm29').serve('/slow', { delay: 500, body: '<title>slow</title>', times: 9 });
  const leave = {
    'by itself': [() => act(`location = '${next}'`), `${MALL}/`],
    'in place of a window': [() => act(`open('${next}')`), `${MALL}/`],
    'by the address field': [() => app.api('go', next), next],
    'by a button': [() => app.api('navCmd', 'site', 'back'), next],
  } as const;
  for (const [how, [go, shown]] of Object.entries(leave)) {
    if (how === 'by a button') await visit(next);
    await visit(`${MALL}/`);
    const before = app.events('onSite').length;
    await go();
    await until('its arrival', () => site().url === next && !site().loading);
    const addresses = app.events('onSite').slice(before);
    assert.equal(addresses.find(({ loading }) => loading)?.url, shown, how);
  }
});

test('while auto sourcing runs, its view opens nothing', async () => {
  await app.inside(async ({ views, features }) => {
    const view = views.autoView()!;
    features.autoRuns = () => true;
    await view.load('https://www.29cm.co.kr/');
    await view.run(`void open('https://nid.naver.com/nidlogin', 'a', 'width=400,height=300')`, {
      gesture: true,
    });
    await view.run(`void open('/other')`, { gesture: true });
    features.autoRuns = () => false;
  });
  assert.equal(await popup(), null);
  assert.equal(await app.inside(({ views }) => views.autoView()!.url), 'https://www.29cm.co.kr/');
});

test('a mall that auto sourcing reads out of sight is no narrower than malls are made for', async () => {
  const width = await app.inside(async ({ views, features }) => {
    features.autoRuns = () => true;
    const view = views.autoViewAt(1)!;
    for (let look = 0; look < 50 && (await view.run<number>('innerWidth')) < 1099; look++) {
      await new Promise(done => setTimeout(done, 100));
    }
    features.autoRuns = () => false;
    return view.run<number>('innerWidth');
  });
  assert.ok(width >= 1099, `${width}`);
  await app.resize(1400, 900);
});

// ---- what pages may do ----------------------------------------------------------------------------------

test('a page gets no permission, stores no file and starts no other program', async () => {
  const file = Buffer.from('file');
  mall.serve('/file', { headers: { 'Content-Disposition': 'attachment; filename=file.bin' }, body: file });
  await visit(`${MALL}/`);
  const asked = `Promise.all([
    Notification.requestPermission(),
    navigator.clipboard.readText().catch(error => error.name),
    new Promise(done => navigator.geolocation.getCurrentPosition(() => done('found'), ({ code }) => done(code))),
  ])`;
  assert.deepEqual(await app.site(asked), ['denied', 'NotAllowedError', 1]);

  await act(`location.href = 'kakaotalk://open'`);
  await act(`location.href = '/file'`);
  await until('the request', () => app.practice.requests.some(request => request.path === '/file'));
  await visit(`${MALL}/products/1`);
  assert.ok(!readdirSync(userHome).includes('Downloads'));
  const faults = app.events('onSite').filter(({ error }) => error);
  assert.deepEqual(faults, []);
});

test('a question of a page neither holds up the program nor keeps the user from leaving', async () => {
  await visit(`${MALL}/practice/leave-prompt`);
  await act(`document.querySelector('input').focus()`);
  const question = () =>
    app.ui<boolean>(`document.documentElement.lastElementChild.innerText.includes('지울까요')`);
  const answer = act(`confirm('지울까요?')`);
  await until('the question', question);
  await visit(`${MALL}/products/1`);
  await answer;
  assert.equal(await question(), false);

  await press('.nav[data-page=home]');
  await until('the view out of sight', async () => (await edges()).length === 0);
  assert.equal(await app.site(`confirm('지울까요?')`), false, 'nobody is there to answer');
  await press('.nav[data-page=sourcing]');
});

test('only the page of the program can ask it anything', async () => {
  const fromMall = `new Promise(done => {
    const socket = new WebSocket('ws://shell-ui.localhost:4180/wire');
    socket.onopen = () => done('open');
    socket.onerror = () => done('refused');
  })`;
  assert.equal(await app.site(fromMall), 'refused');

  const { port, origin } = await app.inside(({ app }) => app.pageAddress);
  const answers: unknown[] = [];
  const socket = new WebSocket(`ws://127.0.0.1:${port}/wire`, { headers: { origin } } as never);
  socket.onmessage = ({ data }) => answers.push(data);
  socket.onopen = () => {
    for (const text of ['no key', '{"id":1,"name":"app:state","args":[]}']) socket.send(text);
  };
  await once(socket, 'close');
  assert.deepEqual(answers, []);
  assert.ok(await app.api('state'), 'the page itself is heard as before');
});

test('a part of the page that fails at some news costs no other part its answer', async () => {
  await app.inside(async (_, module) => {
    const { IPC_H, push }: typeof requests = await import(module);
    IPC_H['help:open'] = async () => {
      push('onHome', { busy: false });
      return { ok: true };
    };
  }, REQUESTS);
  const answer = await app.ui(`(() => {
    jw.onHome(() => { throw new Error('broken'); });
    const late = new Promise(done => setTimeout(done, 5000, 'lost'));
    return Promise.race([jw.openHelp('x').then(({ ok }) => ok), late]);
  })()`);
  assert.equal(answer, true);
});

// ---- keys and crashes -----------------------------------------------------------------------------------

test('the keys of a browser work in the mall view, unless there is nothing to do for them', async () => {
  await visit(`${MALL}/products/1`);
  await visit(`${MALL}/products/2`);
  const key = (key: string, modifiers = 0) =>
    app.inside(
      async ({ views }, key, modifiers) => {
        const page = await views.siteView()!.protocol();
        for (const type of ['rawKeyDown', 'keyUp']) {
          const code = /^\w$/.test(key) ? `Key${key.toUpperCase()}` : key;
          await page.send('Input.dispatchKeyEvent', { type, key, code, modifiers });
        }
        await page.detach();
      },
      key,
      modifiers,
    );
  const [alt, ctrl] = [1, 2];
  await app.inside(({ views }) => views.siteView()!.focus());
  const at = (address: string) => until(address, () => site().url === MALL + address && !site().loading);
  await key('ArrowLeft', alt);
  await at('/products/1');
  await key('ArrowRight', alt);
  await at('/products/2');
  await app.site(`void (globalThis.keys = [], addEventListener('keydown', ({ key }) => keys.push(key)))`);
  await key('ArrowRight', alt);
  await key('a');
  assert.deepEqual(await app.site('keys'), ['ArrowRight', 'a']);
  for (const reload of [() => key('F5'), () => key('r', ctrl)]) {
    await app.site('void (globalThis.old = true)');
    await reload();
    await until('a fresh page', () => app.site(`!globalThis.old && document.readyState === 'complete'`));
  }
});

test('a page that crashes says so until it is loaded again', async () => {
  await visit(`${MALL}/products/1`);
  const crash = () =>
    app.inside(async ({ views }) => {
      const page = await views.siteView()!.protocol();
      page.send('Page.crash').catch(() => {});
    });
  for (const revive of [() => app.api('navCmd', 'site', 'reload'), () => visit(`${MALL}/products/2`)]) {
    await crash();
    await until('the news', () => /^페이지가 멈췄어요/.test(site().error ?? ''));
    await revive();
    await until('the page', () => !site().error && !site().loading);
    assert.match(await app.site('document.body.innerText'), /무신사|판매/);
  }
});

test('when the page of the program crashes, it begins anew with all its views', async () => {
  await app.ui('void (globalThis.old = true)');
  await app.inside(async ({ app }) => {
    const { browser } = app.connection;
    const { targetInfos } = await browser.send<{ targetInfos: { targetId: string; url: string }[] }>(
      'Target.getTargets',
    );
    const page = await browser.attach(targetInfos.find(({ url }) => url.endsWith('/index.html'))!.targetId);
    page.send('Page.crash').catch(() => {});
  });
  await until('the page', () =>
    app.ui(`!globalThis.old && document.body?.dataset.view === 'app'`).catch(() => false),
  );
  await press('.nav[data-page=sourcing]');
  await visit(`${MALL}/products/1`);
  await until('the mall view', async () => (await edges()).length === 1);
});

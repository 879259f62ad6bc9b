/** The lowest price, as its user finds it. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { startApp, until } from '../app.ts';

const MODEL = 'DD1391-100';
const app = await startApp({ login: true });
after(app.quit);

const textOf = (id: string) => app.ui<string>(`document.getElementById('${id}').innerText`);
const open = (page: string) => app.ui(`document.querySelector('.nav[data-page=${page}]').click()`);
/**
 * There is one detail element, which moves between the pages, so its place is found by asking
 * which host contains it.
 */
const isIn = (id: string) =>
  app.ui<boolean>(`document.getElementById('${id}').contains(document.getElementById('detail'))`);
/**
 * The words go into a quoted script as they are and must not contain a single quote.
 */
const search = (words: string) =>
  app.ui(
    `document.getElementById('fdQ').value = '${words}'; document.getElementById('fdForm').requestSubmit()`,
  );

test('offers of the chosen malls come ranked, and one opens in the panel beside them', async () => {
  // Stored before the page opens. The fourth name belongs to no mall on the list, so it drops out
  // and the count is 3 of 30.
  await app.ui(`localStorage.setItem('fdMalls', '["musinsa","auction","converse","closed-long-ago"]')`);
  await open('finder');
  await until('the choice', async () => (await textOf('fdPickN')) === '3/30');
  // One letter is too short and brings only the message.
  await search('a');
  assert.equal(await textOf('fdMsg'), '검색어를 2글자 이상 넣어 주세요.');

  await search(MODEL);
  await until('the first offers', () => app.ui(`document.querySelectorAll('#fdRows tr').length > 0`), 40_000);
  assert.ok(await isIn('fdDetailHost'));
  await until('the end', () => app.ui(`document.getElementById('fdStop').hidden`), 90_000);
  assert.match(await textOf('fdMsg'), /^\d+개 찾음 · 최저가 옥션 [\d,]+원/);
  const states = await app.ui<string[]>(
    `[...document.querySelectorAll('#fdMalls .tag')].map(chip => chip.innerText)`,
  );
  // Sorted, so that the order of the malls does not matter.
  assert.deepEqual(states.sort(), ['무신사 2개', '옥션 7개', '컨버스 없음']);

  await app.ui(`document.querySelector('#fdRows td').click()`);
  await until(
    'the product',
    async () => (await app.ui(`document.getElementById('itemModel').value`)) === MODEL,
    40_000,
  );
  // Leaving the finder gives the panel back to the sourcing page, and returning fetches it again.
  await open('home');
  assert.ok(await isIn('page-sourcing'));
  await open('finder');
  assert.ok(await isIn('fdDetailHost'));
});

test('a new search leaves nothing of the last one, and of a thousand offers only those in sight are drawn', async () => {
  // Passed into the program as a URL, for import there to reach the module through which it
  // handles requests.
  const requests = new URL('../../app/src/core/requests.ts', import.meta.url).href;
  await app.inside(async (_, module) => {
    const { handle, push } = await import(module);
    // Prices rise by one from 100,000, so the offers are already in rank order and Offer 1000 must
    // be the last row.
    const items = Array.from({ length: 1000 }, (_, at) => ({
      pf: 'musinsa',
      id: String(at),
      brand: '',
      name: `Offer ${at + 1}`,
      thumb: '',
      href: '',
      price: 100_000 + at,
    }));
    handle('finderRun', async () => {
      // The second offer is marked as found by style, so its caption says that it is another
      // colour.
      const best = [items[0]!, { ...items[1]!, pf: 'cm29', how: 'style' }];
      // The offers reach the page through this push; the value returned only ends the run.
      push('onFinder', { result: { kind: 'name', items, best, sold_out: 0, odd: 0 } });
      return { ok: true, ms: 0, stopped: false, ben: null, tm: {} };
    });
  }, requests);
  await search('offer');
  // The product opened in the test before must be gone from the panel.
  await until('an empty panel', async () => (await app.ui(`itemModel.value`)) === '');
  await until('the offers', () => app.ui(`fdRows.rows.length > 0`));
  assert.ok((await app.ui<number>(`fdRows.rows.length`)) < 100);
  const kinds = await app.ui<string[]>(`[...fdBest.querySelectorAll('small')].map(kind => kind.innerText)`);
  assert.deepEqual(kinds, ['판매가', '다른 색상 · 판매가']);
  await app.ui(`void (fdScroll.scrollTop = fdScroll.scrollHeight)`);
  const last = () => app.ui<string>(`[...fdRows.rows].at(-1).cells[5].textContent`);
  await until('the last offer', async () => (await last()) === 'Offer 1000');
  // A single height for all rows lets the place of an undrawn row be worked out from its number.
  const heights = await app.ui<number[]>(`[...new Set([...fdRows.rows].map(row => row.offsetHeight))]`);
  assert.deepEqual(heights, [36]);
});

test('that no mall has the product is said only where one has answered', async () => {
  const requests = new URL('../../app/src/core/requests.ts', import.meta.url).href;
  // A resting mall has not looked, so the message names it and does not say that nothing fits.
  // Only the empty state, a real answer, allows that.
  for (const [state, says] of [
    ['rest', '0개 찾음 · 잠시 쉼(10분에 6번까지): 무신사'],
    ['empty', '0개 찾음 · 맞는 상품이 없어요'],
  ] as const) {
    await app.inside(
      async (_, module, state) => {
        const { handle, push } = await import(module);
        handle('finderRun', async () => {
          push('onFinder', { progress: { mall: 'musinsa', state, n: 0 } });
          push('onFinder', { result: { kind: 'model', items: [], best: [], sold_out: 0, odd: 0 } });
          return { ok: true, ms: 0, stopped: false, ben: null, tm: {} };
        });
      },
      requests,
      state,
    );
    await search(MODEL);
    await until(says, async () => (await textOf('fdMsg')) === says);
  }
});

test('cheaper offers that come late move no row away from whoever is about to press one', async () => {
  const rank = (prices: number[]) =>
    app.inside(
      async (_, module, prices) => {
        const { handle, push } = await import(module);
        // This run never ends, so each later push arrives as news of a search still going on.
        handle('finderRun', () => new Promise(() => {}));
        const items = prices.map(price => ({
          pf: 'musinsa',
          id: String(price),
          brand: '',
          name: '',
          thumb: '',
          href: '',
          price,
        }));
        push('onFinder', { result: { kind: 'name', items, best: [], sold_out: 0, odd: 0 } });
      },
      new URL('../../app/src/core/requests.ts', import.meta.url).href,
      prices,
    );
  const ranked = async (wanted: string) =>
    until(wanted, async () => {
      const rows = `[...fdRows.rows].map(row => row.cells[0].innerText + ' ' + row.cells[6].innerText)`;
      return (await app.ui<string>(`${rows}.join()`)) === wanted;
    });
  // Puts the endless run in place before the search starts.
  await rank([]);
  await search('offer');
  await rank([200, 300]);
  await ranked('1 200원,2 300원');
  // The focus marks the row for 300 as the one about to be pressed.
  await app.ui(`fdRows.rows[1].focus()`);
  await rank([100, 200, 300]);
  // The 100 ranks first but is added at the end: the rows for 200 and 300 keep their places, and
  // only their numbers move on to 2 and 3.
  await ranked('2 200원,3 300원,1 100원');
  await app.ui(`document.activeElement.blur()`);
  // With the focus gone, the next news may put the rows in order of price.
  await rank([100, 200, 300]);
  await ranked('1 100원,2 200원,3 300원');
});

test('what one user has found is gone when he logs out', async () => {
  await app.api('logout');
  // The page clears itself after the logout is answered, hence the wait; the words searched for
  // must go with the list.
  await until('an empty list', () => app.ui(`document.getElementById('fdListCard').hidden`));
  assert.equal(await app.ui(`document.getElementById('fdQ').value`), '');
});

/** The phone that is paired with the program: looking a product up, browsing a mall, and auto sourcing. */
import type {
  AutoBoard,
  JobResult,
  JobResults,
  LiveCommand,
  LiveFrame,
  PhoneLookup,
} from '../../../app/contract/server.ts';
import type { PhoneShown } from '../phone.ts';
import { ask, el, keepLooking, type Part } from './part.ts';

const LOOK_MS = 300;
/**
 * Stands in for the page's width when its frame gives none or zero.
 */
const PHONE_W = 430;
/**
 * The height of one part in the page's own pixels, not those on the screen: part 2 begins at 3200.
 */
const PART_H = 1600;
/**
 * The keys go to the program as `mall` when one is opened; the values are only what the list
 * shows.
 */
const MALLS = {
  musinsa: '무신사',
  '29cm': '29CM',
  ssg: 'SSG',
  hmall: '현대Hmall',
  st11: '11번가',
  lotteon: '롯데온',
};

/**
 * Zero counts as no price, just like null: 12900 becomes '12,900원', 0 becomes '—'.
 */
const won = (amount: number | null | undefined) => (amount ? `${amount.toLocaleString('ko-KR')}원` : '—');
const signed = (amount: number) => `${amount < 0 ? '−' : '+'}${won(Math.abs(amount))}`;
const button = (words: string, onclick: () => unknown) => el('button', { type: 'button', onclick }, words);
const row = (label: string, value: string) => el('tr', {}, el('th', {}, label), el('td', {}, value));

/** What the phone asks the program for; the page hears how far it is by `PhoneShown.progress`. */
const askProgram = <K extends keyof JobResults>(kind: K, params: object) =>
  ask<JobResult<JobResults[K]>>('phone/ask', { kind, params });
const command = (given: LiveCommand) => ask('phone/command', given);

// ---- a product ------------------------------------------------------------------------------------------

const STATES: Record<string, string> = {
  off: '사용 안 함',
  login: '로그인 필요',
  nomatch: '없음',
  choose: '고르기 필요',
  blocked: '접속 제한',
  none: '정보 없음',
  fail: '읽지 못함',
};
/**
 * A status listed above replaces the price altogether. Otherwise the net gain follows the price
 * once it is ready: '120,000원' with a net of -3000 and a rate of -2.5 reads '120,000원 → −3,000원
 * (−2.5%)'.
 */
const lineOf = (status: string, price: string, net: PhoneLookup['net']['kream']) => {
  if (STATES[status]) return STATES[status];
  return net?.ready ? `${price} → ${signed(net.net)} (${String(net.rate).replace('-', '−')}%)` : price;
};

/**
 * The second price of each market is used only where the first is null or undefined. A first price
 * of 0 is kept, and `won` shows it as a dash.
 */
const productCard = ({ shop, title, model_no, price, buy, kream, poizon, net, notes }: PhoneLookup) =>
  el(
    'article',
    {},
    el('small', {}, shop),
    el('h3', {}, title || model_no),
    el(
      'table',
      {},
      row('품번', model_no || '찾지 못함'),
      row('판매가', won(price)),
      row('내 구매가', won(buy)),
      row('KREAM', lineOf(kream.status, won(kream.low ?? kream.instant), net.kream)),
      row('POIZON', lineOf(poizon.status, won(poizon.avg30 ?? poizon.cn), net.poizon)),
    ),
    ...notes.map(note => el('p', { className: 'note' }, note)),
  );

/**
 * Gives out `lookUp` beside `show`, because a product found in a mall is looked up here too.
 */
const lookups = () => {
  const address = el('input', { placeholder: '상품 주소 (https://…)', autocomplete: 'off' });
  const form = el('form', {}, address, el('button', {}, '조회'));
  const result = el('div', { className: 'result' });
  const place = el('div', { className: 'page' }, form, result);
  const lookUp = async (url: string) => {
    // When the lookup comes from a mall, the field then shows which product it is about.
    address.value = url;
    const progress = el('p', { className: 'progress' }, '기다리는 중…');
    result.replaceChildren(progress);
    const answer = await askProgram('single', { url });
    result.replaceChildren(
      answer.ok ? productCard(answer.result) : el('p', { className: 'note' }, answer.message),
    );
  };
  form.addEventListener('submit', event => {
    event.preventDefault();
    void lookUp(address.value);
  });
  // The progress line exists only while a lookup waits. Once the answer has replaced it, nothing
  // is found here and later progress texts cannot overwrite the result.
  const show = ({ progress }: PhoneShown) => {
    const line = result.querySelector('.progress');
    if (line && progress) line.textContent = progress;
  };
  return { place, lookUp, show };
};

// ---- a mall ---------------------------------------------------------------------------------------------

const malls = (lookUp: (url: string) => void) => {
  // Makes a click handler for one step, so nothing is sent while the buttons are being built.
  const go = (t: 'back' | 'forward' | 'reload') => () => command({ t });
  const [back, forward, reload] = [
    button('‹', go('back')),
    button('›', go('forward')),
    button('↻', go('reload')),
  ];
  // The first option has an empty value and serves as the list's caption; the choice falls back to
  // it after each use.
  const choice = el('select', {}, el('option', { value: '' }, '쇼핑몰'));
  for (const [id, label] of Object.entries(MALLS)) choice.append(el('option', { value: id }, label));
  choice.addEventListener('change', () => {
    if (choice.value) void command({ t: 'open', mall: choice.value });
    // The same mall can be chosen again.
    choice.value = '';
  });
  const title = el('span');
  const bar = el('nav', {}, back, forward, reload, choice, title);
  const typed = el('input', { placeholder: '입력란을 누른 뒤 여기에 쓰세요', autocomplete: 'off' });
  /** Enter is a key of its own: a login has two fields to fill. */
  const enter = el('button', {}, '⏎');
  const typing = el('form', { className: 'typing' }, typed, el('button', {}, '입력'), enter);
  typing.addEventListener('submit', event => {
    event.preventDefault();
    void command({ t: 'type', s: typed.value, enter: event.submitter === enter });
    typed.value = '';
  });
  // `page` is declared below but read only at a click. The lookup takes the address of the page as
  // it is then, not as it was when the button was made.
  const product = button('이 상품 조회', () => page?.kind === 'product' && lookUp(page.url));
  product.className = 'main';
  const view = el('div', { className: 'view' });
  const place = el('div', { className: 'page' }, bar, view, product, typing);

  // The page as last heard of, without its picture. The handlers here read it, and `show` is the
  // one that sets it.
  let page: PhoneShown['page'] = null;
  // Parts already sent for, as 'page:part', so that the many scroll events ask for each just once.
  // The page's number in the key keeps one page's parts apart from another's.
  const asked = new Set<string>();

  // Turns a click on the shrunken picture into a place on the whole page. With `cw` 430 and a
  // picture shown 215 wide, the scale is 2: a click at 50, 100 in the part that begins at 1600
  // becomes a tap at 100, 1800.
  const partOf = (frame: LiveFrame) => {
    const picture = el('img', { src: `data:image/jpeg;base64,${frame.img}`, alt: '', draggable: false });
    picture.addEventListener('click', ({ offsetX, offsetY }) => {
      const scale = frame.cw / picture.clientWidth;
      void command({ t: 'tap', page: frame.page, x: offsetX * scale, y: frame.y0 + offsetY * scale });
    });
    return picture;
  };
  /** Further parts come when they are about to be seen. */
  const wantMore = () => {
    if (!page || page.kind === 'loading') return;
    // Screen pixels for one page pixel, the inverse of the scale in `partOf`.
    const scale = view.clientWidth / (page.cw || PHONE_W);
    // The part that lies one view's height below the lower edge. At scale 1, with a view 800 high
    // scrolled to 1600, that is (1600 + 1600) / 1600, so part 2.
    const seg = Math.floor((view.scrollTop + view.clientHeight * 2) / (PART_H * scale));
    const key = `${page.page}:${seg}`;
    // Parts 0 and 1 are never asked for here, nor one that would begin at or past the page's end:
    // a page 3200 high has no part 2.
    if (seg < 2 || asked.has(key) || seg * PART_H >= page.doc_h) return;
    asked.add(key);
    void command({ t: 'seg', page: page.page, seg });
  };
  view.addEventListener('scroll', wantMore);

  const show = ({ page: now, frames }: PhoneShown) => {
    // Must come before `page` is replaced, as it compares the two. Further parts of the same page
    // leave the scroll position alone.
    if (now?.page !== page?.page) view.scrollTop = 0;
    page = now;
    product.hidden = now?.kind !== 'product';
    back.disabled = !now || now.kind === 'loading' || !now.can_back;
    forward.disabled = !now || now.kind === 'loading' || !now.can_fwd;
    reload.disabled = !now;
    title.textContent = now && now.kind !== 'loading' ? now.title : '';
    // Frames come along only when the number of pictures differs from what this page knew. Without
    // them the view stays as it is; with them it is built anew, sorted by part so that it reads
    // from top to bottom whatever order they came in.
    if (!now)
      view.replaceChildren(el('p', { className: 'note' }, '쇼핑몰을 고르면 PC가 대신 열어 보여 줘요.'));
    else if (now.kind === 'loading') view.replaceChildren(el('p', { className: 'note' }, now.msg));
    else if (frames) view.replaceChildren(...frames.toSorted((a, b) => a.seg - b.seg).map(partOf));
  };
  return { place, show };
};

// ---- auto sourcing --------------------------------------------------------------------------------------

const auto = () => {
  const say = el('p', { className: 'note' });
  const board = el('div', { className: 'result' });
  // True while an order is on its way, so that `paint` does not wipe the message that belongs to
  // it.
  let isAsking = false;
  const act = async (params: object) => {
    isAsking = true;
    const answer = await askProgram('auto', params);
    say.textContent = answer.ok ? answer.result.message : answer.message;
    // Painted while `isAsking` still holds: starting flips the state of the buttons, and `paint`
    // would otherwise clear the message just set.
    if (answer.ok) paint(answer.result);
    isAsking = false;
  };
  const words = el('input', { placeholder: '무신사에서 찾을 말', autocomplete: 'off' });
  const adding = el('form', {}, words, el('button', {}, '목록 추가'));
  adding.addEventListener('submit', event => {
    event.preventDefault();
    void act({ act: 'add', mall: 'musinsa', q: words.value });
  });
  const begin = button('시작', () => act({ act: 'start' }));
  const end = button('중지', () => act({ act: 'stop' }));
  const place = el('div', { className: 'page' }, adding, el('nav', {}, begin, end), say, board);

  // The begin button's `disabled` doubles as the memory of whether the work was running when last
  // drawn, so it has to be compared before it is set.
  const paint = ({ running, stage, urls, total, items }: AutoBoard) => {
    // Begun or ended at the computer meanwhile.
    if (begin.disabled !== running && !isAsking) say.textContent = '';
    begin.disabled = running;
    end.disabled = !running;
    board.replaceChildren(
      el('p', {}, `${running ? '작업 중' : '쉬는 중'} · 상품 ${total}개${stage ? ` · ${stage}` : ''}`),
      ...urls.map(({ pf, url, found }) =>
        el('p', { className: 'note' }, `${pf} · ${found}개 · ${decodeURI(url)}`),
      ),
      ...items.map(item =>
        el(
          'article',
          {},
          el('small', {}, `${item.pf} · ${item.model_no}`),
          el('h3', {}, item.name),
          el(
            'table',
            {},
            row('내 구매가', won(item.buy)),
            row('최고 순수익', item.best === null ? '—' : signed(item.best)),
            row('KREAM', item.kream.why || `${item.kream.sizes.length}개 사이즈`),
            row('POIZON', item.poizon.why || `${item.poizon.sizes.length}개 사이즈`),
          ),
        ),
      ),
    );
  };
  // The board last heard of, as JSON; the same board again is not redrawn.
  let last = '';
  const show = ({ board: now }: PhoneShown) => {
    const state = JSON.stringify(now);
    if (now && state !== last) paint(now);
    last = state;
  };
  return { place, show };
};

// ---- the phone ------------------------------------------------------------------------------------------

const open = (place: HTMLElement) => {
  const single = lookups();
  // The mall's page reaches the lookup only through this function. It runs at a click, when
  // `turnTo` further down has long been set.
  const mall = malls(url => {
    turnTo('조회');
    void single.lookUp(url);
  });
  const board = auto();
  // The keys are at once the tabs' labels and the names `turnTo` takes. `words` is sent to the
  // phone whenever a tab is opened, and the lookup tab sends an empty list.
  const pages = {
    조회: { ...single, words: [] },
    쇼핑몰: { ...mall, words: ['live'] },
    '자동 소싱': { ...board, words: ['auto'] },
  };
  type Name = keyof typeof pages;
  const tabs = el('footer');
  const away = el('p', { className: 'note' }, 'Pelvane에 로그인하면 휴대폰이 연결돼요.');
  const turnTo = (name: Name) => {
    for (const [other, { place }] of Object.entries(pages)) place.hidden = other !== name;
    // Tabs are told apart by their text, so a label must stay equal to its key in `pages`.
    for (const tab of tabs.children) tab.classList.toggle('on', tab.textContent === name);
    void ask('phone/look', { words: pages[name].words });
  };
  tabs.append(...Object.keys(pages).map(name => button(name, () => turnTo(name as Name))));
  place.append(away, ...Object.values(pages).map(({ place }) => place), tabs);
  // Only after the tabs are in place, or none of them would be marked as the open one.
  turnTo('조회');

  // No count of pictures equals -1, so the first answer brings the frames along even when the
  // count is 0. After that the count from each answer goes out with the next question.
  let known = -1;
  keepLooking(async () => {
    const shown = await ask<PhoneShown>(`phone?known=${known}`);
    known = shown.pictures;
    away.hidden = shown.isThere;
    // Hidden tabs are fed as well, so each is up to date when it is turned to.
    for (const { show } of Object.values(pages)) show(shown);
  }, LOOK_MS);
};

export const PHONE: Part = { id: 'phone', title: '휴대폰', open };

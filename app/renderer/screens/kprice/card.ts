/** Offers a product that is not on the list yet: looks it up, takes a price for each size, and places the chosen ones. */
import type { PriceUpdate, RegRow } from '../../../contract/page.ts';
import { isPartner, isStored, STEPS } from '../../../contract/price.ts';
import { jwDialog, showDialog } from '../../frame/dialog.ts';
import { cnt } from '../../frame/format.ts';
import { toast, toggleBox } from '../../frame/messages.ts';
import { $, api, el } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { KR, krFind, krVal } from './card-state.ts';
import { bindCardTable, krPaint } from './card-table.ts';
import { kpWon } from './cells.ts';
import { areCrossed, CROSSED } from './fields.ts';
import { forgetSales } from './sale.ts';
import { KP } from './state.ts';

/**
 * Takes the registration card from the lookup to the summary of what was placed. A lookup fills
 * `KR.rows`, and later events from the program replace them through `cardEvent`. `krPlace` checks
 * the chosen sizes, asks the user and hands them over; its reply only says how many were queued,
 * and the results arrive later in an event with `batchDone`. `KP` decides between the partner's
 * and the personal mode, and may change while a reply is awaited. `bindCard` has to run first,
 * since painting needs the table it sets up.
 */
const START = {
  partner:
    '모델번호나 판매자센터 상품 번호를 넣고 [상품 조회]를 눌러 주세요. 사이즈별로 내 입찰가를 넣고 [등록]을 누르면 판매자센터에 판매 입찰을 걸어요(입찰 기한: 무기한).',
  personal:
    '모델번호나 KREAM 상품 주소를 넣고 [상품 조회]를 눌러 주세요. 사이즈별로 내 입찰가를 넣고 [등록]을 누르면 KREAM 에 판매 입찰을 걸어요.',
};
const NOT_FOUND = '상품을 조회하지 못했어요.';
const MOST_NAMED = 6;
const LONGEST_DAYS = 180;

const find = () => $<HTMLInputElement>('krFind');
/**
 * Worked out at each call, so that comparing an earlier result with a new one shows whether the
 * user has switched.
 */
const modeNow = () => (isPartner(KP) ? 'partner' : 'personal');
/**
 * Puts in fresh text nodes each time, one for each text. `krLookup` relies on that to notice that
 * another message has come.
 */
const say = (...texts: string[]) => $('krMsg').replaceChildren(...texts);

export function bindCard(): void {
  bindCardTable(krPlace);
  $('krOpen').addEventListener('click', () => {
    toggleBox('krCard', 'krOpen');
    // The box has just been toggled, so the field gets the focus only on opening.
    if (!$('krCard').hidden) find().focus();
  });
  $('krClose').addEventListener('click', () => {
    toggleBox('krCard', 'krOpen');
    emptyCard();
  });
  $('krForm').addEventListener('submit', event => {
    // Without this the browser would submit the form itself and load a page.
    event.preventDefault();
    krLookup();
  });
  // The ticks are read at the click, because the box for all sizes puts a new set into `KR.chk`.
  $('krPlace').addEventListener('click', () => krPlace([...KR.chk]));
  $('krDoneOk').addEventListener('click', () => showDialog('krDone', false));
}

/**
 * Throws away the prices and ticks along with the rows. The paint comes last, as it reads all
 * three.
 */
export function emptyCard(): void {
  find().value = '';
  KR.rows = [];
  KR.draft.clear();
  KR.chk.clear();
  say(START[modeNow()]);
  krPaint();
}

/** To the kind of asks on the screen. */
export function fitCard(): void {
  if (isStored(KP)) {
    $('krCard').hidden = true;
    $('krOpen').ariaExpanded = 'false';
  }
  $('krDaysBox').hidden = isPartner(KP);
  $('krCard').classList.toggle('partner', isPartner(KP));
  // The starting text returns only to a card with nothing on it; otherwise it would wipe out the
  // message of a lookup or of a placing.
  if (!KR.rows.length && !KR.busy) say(START[modeNow()]);
}

// ---- looking up ---------------------------------------------------------------------------------------------

async function krLookup(): Promise<void> {
  // One lookup at a time; a second submit is ignored until the reply is there.
  if (KR.busy) return;
  const text = find().value.trim();
  if (!text) {
    say('모델번호나 KREAM 상품 주소를 넣어 주세요.');
    return;
  }
  // Kept from before the wait, to be compared with the mode after it.
  const mode = modeNow();
  KR.busy = true;
  const looking =
    mode === 'partner' ? '판매자센터에서 상품을 찾는 중…' : '상품을 찾는 중… (KREAM 화면 2개를 읽어요)';
  say(looking);
  // The node itself is remembered: as long as it is still the first child, nothing else has been
  // said.
  const said = $('krMsg').firstChild;
  const reply = await whileBusy('krLook', api.kregLookup(text, mode));
  // Cleared before `fitCard` can run, which leaves the message alone while a lookup is under way.
  KR.busy = false;
  // The user has gone on to the other account's screen.
  if (mode !== modeNow()) return fitCard();
  // A failed lookup leaves the earlier rows, prices and ticks as they were.
  if (!reply.ok) {
    // He may have typed the next one meanwhile.
    say(`${text}: `, reply.message || NOT_FOUND);
    return;
  }
  // Prices typed before go even if the same product was looked up again, so none is carried over
  // unseen.
  KR.draft.clear();
  KR.chk.clear();
  forgetSales();
  // What is known already comes without news. The text itself may stand in another language by now.
  if ($('krMsg').firstChild === said) {
    const [first] = reply.rows;
    // Nine sizes give the product's name and `9개 사이즈`. Without a name, or without rows, the typed
    // text stands in for it.
    say([first?.name || text, `${reply.rows.length}개 사이즈`].join(' · '));
  }
  krMerge(reply.rows);
}

/**
 * Replaces all rows and unticks sizes that are gone, since the button counts the ticks. Drafts
 * stay, so news arriving while the user types doesn't cost him his prices.
 */
function krMerge(rows: RegRow[]): void {
  KR.rows = rows;
  const keys = new Set(rows.map(({ key }) => key));
  for (const key of KR.chk) if (!keys.has(key)) KR.chk.delete(key);
  krPaint();
}

type News = Extract<PriceUpdate, { type: 'reg' }>;

export function cardEvent({ rows, msg, batchDone }: News): void {
  // All rows must be of the kind on the screen. An event without rows passes, as `every` is true
  // for an empty list.
  const isOwn = rows.every(({ seller }) => (seller === 'partner') === isPartner(KP));
  // A closed card stays empty, whatever the program still reads for it.
  if (isOwn && (KR.busy || KR.rows.length)) {
    if (msg) say(msg);
    // During a first lookup only the message is taken; the rows come with the reply to the lookup.
    if (KR.rows.length) krMerge(rows);
  }
  // Stands outside the check above: the result of a batch is shown even if the card is closed or
  // the other account is on the screen.
  if (batchDone) krShowDone(batchDone);
}

// ---- placing ------------------------------------------------------------------------------------------------

async function krPlace(keys: string[]): Promise<void> {
  // Drops keys that are no longer on the card and sizes whose price is missing or zero.
  const rows = keys.flatMap(key => krFind(key) ?? []).filter(row => krVal(row, 'price'));
  if (!rows.length) {
    toast('내 입찰가를 넣은 사이즈가 없어요.');
    return;
  }
  // A missing floor counts as 0 and never stops a price. A floor of 100,000 stops a price of
  // 95,000, while an equal price passes. One wrong size holds back the whole batch.
  const tooLow = rows.find(row => (krVal(row, 'floor') ?? 0) > krVal(row, 'price')!);
  if (tooLow) {
    toast([`${tooLow.sizeShow || tooLow.size}: `, '입찰가가 하한가보다 낮아요.']);
    return;
  }
  const crossed = rows.find(row => areCrossed(krVal(row, 'floor'), krVal(row, 'ceil')));
  if (crossed) {
    toast([`${crossed.sizeShow || crossed.size}: `, CROSSED]);
    return;
  }
  // Made before the question is asked, so what is placed is what the user was shown, even if rows
  // or drafts change while the dialog is open.
  const items = rows.map(itemOf);
  const named = rows.slice(0, MOST_NAMED).map(row => {
    const converts = KR.draft.get(row.key)?.conv === true;
    return `${row.sizeShow || row.size} ${kpWon(krVal(row, 'price'))}${converts ? '(보관 전환)' : ''}`;
  });
  // Of eight sizes six are named and the other two only counted.
  if (rows.length > MOST_NAMED) named.push(`…외 ${cnt(rows.length - MOST_NAMED)}`);
  // The card holds a single product, so the first row can speak for all.
  const { model, name } = rows[0]!;
  // The card keeps its prices: whoever tries a failed size once more may have chosen the others, too.
  const again = rows.filter(({ state }) => state === 'done' || state === 'need').length;
  const question = [
    `${model} ${name}\n`,
    `${named.join(' · ')}\n`,
    ...(again ? [`이미 등록했거나 확인이 필요한 사이즈 ${cnt(again)}에도 입찰이 하나씩 더 걸려요.\n`] : []),
    '등록하시겠습니까?',
  ];
  if (!(await jwDialog('일반판매 등록', question, { ok: '등록', cancel: '취소' }))) return;

  // An empty, zero or unreadable choice becomes 180 days.
  const days = Number($<HTMLSelectElement>('krDays').value) || LONGEST_DAYS;
  const reply = await api.kregPlace(items, days);
  if (!reply.ok) {
    toast('등록을 시작하지 못했어요.');
    return;
  }
  const { queued, bad } = reply;
  const notes = [`판매 입찰 ${cnt(queued)}을 차례로 등록하는 중이에요.`];
  // All refused sizes are counted, but only the first one's reason is given.
  if (bad.length) notes.push(`등록 못 한 사이즈 ${cnt(bad.length)}(${bad[0]!.message})`);
  say(notes.join(' '));
}

/**
 * The step falls back to the first of `STEPS` if it is missing or zero, whereas floor and ceiling
 * may go out as null. `conv` is sent for partner rows only: for others the spread of `false` adds
 * nothing.
 */
function itemOf(row: RegRow) {
  const [price, floor, ceil] = [krVal(row, 'price'), krVal(row, 'floor'), krVal(row, 'ceil')];
  const step = krVal(row, 'step') || STEPS[0];
  const conv = KR.draft.get(row.key)?.conv === true;
  return { key: row.key, price, floor, ceil, step, ...(row.seller === 'partner' && { conv }) };
}

function krShowDone(batch: NonNullable<News['batchDone']>): void {
  if (!batch.length) return;
  const done = batch.filter(({ ok }) => ok).length;
  const open = batch.length - done;
  // With three of five placed, the title gives both numbers, 3 done and 2 to check. The two plain
  // titles are for all and for none.
  $('krDoneTitle').textContent = !open
    ? '등록 완료'
    : done
      ? `등록 ${cnt(done)} 완료 · ${cnt(open)} 확인 필요`
      : '등록하지 못했어요';
  // One success is enough for the tick mark; the look of a failure is kept for a batch in which
  // nothing was placed.
  $('krDone').classList.toggle('failed', done === 0);
  $('krDoneMark').textContent = done ? '✓' : '!';
  $('krDoneName').textContent = `${batch[0]!.model} ${batch[0]!.name}`.trim();
  const lines = batch.map(({ size, price, ok, note }) => {
    const line = el('li', ok ? 'msg ok' : 'msg bad');
    const text = ok ? `${kpWon(price)} 등록 완료` : note || '등록하지 못했어요.';
    line.append(el('b', 'noi18n', size), el('span', '', text));
    return line;
  });
  $('krDoneList').replaceChildren(...lines);
  showDialog('krDone', true);
  // Waits for a later task, so that the focus moves once the current work, including the opening
  // of the dialog, has run.
  setTimeout(() => $('krDoneOk').focus());
}

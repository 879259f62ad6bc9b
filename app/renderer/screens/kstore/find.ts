/** Finds the product that shall be stored, and asks how many of which size. */
import { change } from '../../../contract/change.ts';
import type { StorageCard } from '../../../contract/page.ts';
import { fmtNum } from '../../frame/format.ts';
import { showMsg } from '../../frame/messages.ts';
import { $, api, el } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { pictureOf } from '../../product/listing.ts';
import { ksSet } from './queue.ts';
import { KS, KS_MODE, productOf } from './state.ts';

const HINT = '상품을 찾아 고른 뒤, 보관할 사이즈의 수량을 정해 목록에 추가해 주세요.';
/**
 * This and the next two stand in when a failed reply brings no message of its own.
 */
const NOT_FOUND = '찾지 못했어요.';
const NO_SIZES = '사이즈를 불러오지 못했어요.';
const NOT_ADDED = '목록에 넣지 못했어요.';
/**
 * The most pieces of one size. The field's max attribute, its input listener and piecesIn all hold
 * to it.
 */
const MOST = 999;

type Tone = Parameters<typeof showMsg>[2];

/** Without a tone the mark of the last message goes. */
function say(text: string, tone?: Tone): void {
  $('ksMsg').className = 'msg';
  showMsg('ksMsg', text, tone);
}

export function bindFind(): void {
  $('ksForm').addEventListener('submit', event => {
    // Otherwise the browser would submit the form and load the page anew.
    event.preventDefault();
    ksFind();
  });
  $('ksClose').addEventListener('click', closeBox);
  // Input events bubble up from the number fields, so one listener here serves the fields that
  // showPicker makes later. A field's own listener runs first, so the sum sees a number already
  // cut to MOST.
  $('ksSizes').addEventListener('input', showSum);
  $('ksAdd').addEventListener('click', ksAdd);
}

/**
 * A part that isn't mentioned stays as it is, and the box around both hides once neither is on
 * view. With { picker: false } alone the found cards remain, and so does the box.
 */
function showParts(parts: { found?: boolean; picker?: boolean }): void {
  if (parts.found !== undefined) $('ksFound').hidden = !parts.found;
  if (parts.picker !== undefined) $('ksPicker').hidden = !parts.picker;
  $('ksBox').hidden = $('ksFound').hidden && $('ksPicker').hidden;
}

/**
 * Puts the screen back to its start. With KS.chosen at null, ksAdd does nothing even if it is
 * called.
 */
export function closeBox(): void {
  showParts({ found: false, picker: false });
  KS.chosen = null;
  KS.sizes = [];
  say(HINT);
}

async function ksFind(): Promise<void> {
  const text = $<HTMLInputElement>('ksQ').value.trim();
  if (!text) return say('모델번호나 상품명을 적어 주세요.', 'warn');
  // Kept from before the wait, so that the answer can be compared with the account on view when it
  // arrives.
  const { mode } = KS;
  const { searching, nothing } = KS_MODE[mode];
  const button = $<HTMLButtonElement>('ksFind');
  button.disabled = true;
  showParts({ found: false, picker: false });
  say(searching, 'run');
  const reply = await api.kstoreSearch(text, mode);
  // The button comes back before the account is compared; the other way round, a dropped answer
  // would leave it disabled.
  button.disabled = false;
  if (mode !== KS.mode) return;
  if (!reply.ok) return say(reply.message || NOT_FOUND, 'warn');
  const { items } = reply;
  if (!items.length) return say(nothing, 'warn');
  say(`${items.length}개를 찾았어요. 보관할 상품을 눌러 주세요.`, 'ok');
  $('ksFound').replaceChildren(...items.map(cardOf));
  $('ksFound').scrollTop = 0;
  showParts({ found: true });
}

// ---- what was found -----------------------------------------------------------------------------------------

function tagOf({ buyOnly, trades }: StorageCard): HTMLElement {
  // Buying only outranks everything else, whichever account is on view.
  if (buyOnly) return el('span', 'tag bad', '구매 전용 · 보관신청 불가');
  if (KS.mode === 'partner') return el('span', 'tag ok', '보관신청 가능 상품');
  // null means that the number of trades isn't known and leaves it out, whereas 0 is shown as a
  // number.
  return el('span', 'tag ok', trades === null ? '판매·구매 상품' : `판매·구매 상품 · 거래 ${fmtNum(trades)}`);
}

function cardOf(card: StorageCard): HTMLElement {
  const { thumb, name, en, style } = card;
  const button = el('button', 'ks-card');
  button.type = 'button';
  button.ariaPressed = 'false';
  const about = el('small', 'clip');
  if (style) about.append(el('span', '', '모델번호'), ' ', el('span', 'noi18n', style));
  // The dot stands between the two and is put in only if both are there.
  if (style && en) about.append(' · ');
  if (en) about.append(el('span', 'noi18n', en));
  button.append(
    pictureOf(thumb, 'm'),
    el('b', 'noi18n clip', productOf({ ...card, name: name || en })),
    tagOf(card),
    about,
  );
  button.addEventListener('click', () => ksChoose(card, button));
  return button;
}

/**
 * Marks the pressed card, loads its sizes and opens the picker. The mark does more than show the
 * choice: after the wait it tells whether this card is still the one wanted.
 */
async function ksChoose(card: StorageCard, button: HTMLElement): Promise<void> {
  for (const other of $('ksFound').children) other.ariaPressed = String(other === button);
  showParts({ picker: false });
  // The former product is dropped before the wait, so ksAdd can't add it while the sizes of the
  // new one are loading.
  KS.chosen = null;
  if (card.buyOnly) {
    return say(
      'KREAM 에서 구매만 가능한 상품(브랜드 인증 표시)이라 보관신청이 안 돼요. "판매·구매 상품"으로 표시된 상품을 골라 주세요.',
      'warn',
    );
  }
  const { mode } = KS;
  say('이 상품의 보관신청 사이즈를 불러오는 중…', 'run');
  const reply = await api.kstoreSizes(card.pid, mode);
  // Meanwhile the user may have gone to the other account, or have pressed another product.
  if (mode !== KS.mode || button.ariaPressed !== 'true' || $('ksFound').hidden) return;
  if (!reply.ok) return say(reply.message || NO_SIZES, 'warn');
  const { name, style, thumb, sizes } = reply;
  // Name and style of the sizes reply win over those of the card, while the card's own picture
  // wins over the reply's. The pid stays that of the card.
  KS.chosen = {
    ...card,
    name: name || card.name,
    style: style || card.style,
    thumb: card.thumb || thumb,
  };
  KS.sizes = sizes;
  say('보관할 사이즈의 수량을 정해 주세요(0개는 넣지 않아요).', 'ok');
  showPicker(KS.chosen);
}

// ---- how many -----------------------------------------------------------------------------------------------

function showPicker(card: StorageCard): void {
  $('ksName').textContent = productOf(card);
  $('ksStyle').textContent = card.style;
  $('ksSizes').replaceChildren(
    ...KS.sizes.map(size => {
      const label = el('label');
      const field = el('input', 'inp sm n');
      change(field, { type: 'number', min: '0', max: String(MOST), value: '0' });
      // Selecting the 0 lets the first digit typed replace it.
      field.addEventListener('focus', () => field.select());
      // While typing only the upper bound is enforced, so the field may be empty for a moment. The
      // change listener below puts it in order once the user is done.
      field.addEventListener('input', () => {
        if (Number(field.value) > MOST) field.value = String(MOST);
      });
      field.addEventListener('change', () => {
        field.value = String(piecesIn(field));
      });
      label.append(el('span', 'noi18n clip', size), field);
      return label;
    }),
  );
  showSum();
  showParts({ picker: true });
}

/**
 * Turns whatever stands in a field into a whole number from 0 to MOST: an empty field and -3 give
 * 0, 12.7 gives 12, 1200 gives 999.
 */
const piecesIn = ({ value }: HTMLInputElement) =>
  Math.min(MOST, Math.max(0, Number.parseInt(value, 10) || 0));

function ksPicks(): { size: string; qty: number }[] {
  // Fields and sizes are matched by position, which holds because showPicker makes one field for
  // each of KS.sizes in the same order. Sizes left at 0 are dropped after the matching, not
  // before, or the positions would shift.
  const numbers = [...$('ksSizes').querySelectorAll('input')].map(piecesIn);
  return KS.sizes.map((size, at) => ({ size, qty: numbers[at]! })).filter(({ qty }) => qty > 0);
}

function showSum(): void {
  const picks = ksPicks();
  const pieces = picks.reduce((sum, { qty }) => sum + qty, 0);
  $('ksSum').textContent = picks.length ? `${fmtNum(picks.length)}개 사이즈 · 수량 ${fmtNum(pieces)}개` : '';
  $<HTMLButtonElement>('ksAdd').disabled = !picks.length;
}

/**
 * Adds the picked sizes to the queue. Product, picks and account are all taken before the wait, so
 * a change on the screen meanwhile doesn't alter what is sent.
 */
async function ksAdd(): Promise<void> {
  const picks = ksPicks();
  if (!KS.chosen || !picks.length) return;
  const { pid, name, thumb } = KS.chosen;
  const { mode } = KS;
  const reply = await whileBusy('ksAdd', api.kstoreAdd({ pid, name, thumb, picks }, mode));
  // The answer is about the account it was asked for; if the other one is on view by now, neither
  // queue nor message may change.
  if (mode !== KS.mode) return;
  if (!reply.ok) return say(reply.message || NOT_ADDED, 'warn');
  ksSet(reply);
  const { added } = reply;
  say(
    KS.busy
      ? `대기열에 ${added}건 넣었어요. 지금 신청 중인 작업에는 다음 시작 때 들어가요.`
      : `대기열에 ${added}건 넣었어요.`,
    'ok',
  );
  // Setting a value from code fires no input event, so the sum and the button have to be brought
  // up to date by hand.
  for (const field of $('ksSizes').querySelectorAll('input')) field.value = '0';
  showSum();
}

/** What the user does with his watched asks. */
import { change } from '../../../contract/change.ts';
import type { PriceRow } from '../../../contract/page.ts';
import { MIN_PRICE } from '../../../contract/price.ts';
import { jwDialog } from '../../frame/dialog.ts';
import { cnt, fmtNum } from '../../frame/format.ts';
import { toast } from '../../frame/messages.ts';
import { $, api } from '../../frame/state.ts';
import { kpWon, nameOf } from './cells.ts';
import { areCrossed, CROSSED, type Draft, type Field, kpUseRec } from './fields.ts';
import { answer, KP, kpAll, kpDelIds, kpFind, kpVal, say, sayNews } from './state.ts';
import { kpPaint } from './table.ts';

const NOT_SAVED = '저장하지 못했어요.';
/** More than that don't go into one request. */
const MOST = 300;
const MOST_LINES = 5;

/** The first few, and how many more there are. */
const few = (lines: string[]) =>
  [
    ...lines.slice(0, MOST_LINES),
    ...(lines.length > MOST_LINES ? [`…외 ${cnt(lines.length - MOST_LINES)}`] : []),
  ].join('\n');

// ---- saving -------------------------------------------------------------------------------------------------

export async function kpSave(ids: Iterable<string>): Promise<void> {
  const wanted = new Set(ids);
  const rows = kpAll()
    .filter(({ id }) => wanted.has(id) && KP.draft.has(id))
    .slice(0, MOST);
  if (!rows.length) {
    toast('바꾼 값이 있는 줄이 없어요.');
    return;
  }
  const low = rows.find(({ id }) => {
    const { floor } = KP.draft.get(id)!;
    return floor && floor < MIN_PRICE;
  });
  if (low) {
    toast([`${low.name} ${low.size}: `, '하한가는 20,000원 이상이에요.']);
    return;
  }
  const crossed = rows.find(row => {
    const draft = KP.draft.get(row.id)!;
    return ('floor' in draft || 'ceil' in draft) && areCrossed(kpVal(row, 'floor'), kpVal(row, 'ceil'));
  });
  if (crossed) {
    toast([`${crossed.name} ${crossed.size}: `, CROSSED]);
    return;
  }
  const items = rows.map(({ id }) => ({ id, patch: { ...KP.draft.get(id)! } }));
  if (!(await agreesToPrices(rows))) return;

  const reply = await api.kpriceSave(items);
  if (!reply.ok) {
    toast(NOT_SAVED);
    return;
  }
  const refused = new Set(reply.bad.map(({ id }) => id));
  for (const { id, patch } of items) if (!refused.has(id)) settle(id, patch);
  const notes = ['저장했어요'];
  if (reply.queued) notes.push(`${cnt(reply.queued)}을 바로 적용하는 중이에요`);
  if (reply.bad.length) notes.push(`저장 못 한 줄 ${cnt(reply.bad.length)}(${reply.bad[0]!.message})`);
  answer(`${notes.join(' · ')}.`);
  kpPaint();
}

/** Perhaps a digit is missing. */
const isBelowFloor = (row: PriceRow) => kpVal(row, 'price')! < (kpVal(row, 'floor') ?? 0);

async function agreesToPrices(rows: PriceRow[]): Promise<boolean> {
  const changes = rows
    .filter(row => kpVal(row, 'price') !== row.price)
    .sort((one, other) => Number(isBelowFloor(other)) - Number(isBelowFloor(one)));
  if (!changes.length) return true;
  const lines = changes.map(
    row => `· ${row.model} ${row.size}: ${kpWon(row.price)} → ${kpWon(kpVal(row, 'price'))}`,
  );
  const low = changes.filter(isBelowFloor).length;
  const warning = low ? [`\n${cnt(low)}은 하한가보다 낮은 가격이에요.`] : [];
  return jwDialog(`입찰가 ${cnt(changes.length)}을 바꿀까요?`, [few(lines), ...warning], {
    ok: '저장',
    cancel: '취소',
  });
}

/** The row shows at once what it was told; the program's next list says how it went. */
function settle(id: string, patch: Draft): void {
  const draft = { ...KP.draft.get(id) };
  // What has been typed since is still to be saved.
  for (const field of Object.keys(patch) as Field[]) if (draft[field] === patch[field]) delete draft[field];
  if (Object.keys(draft).length) KP.draft.set(id, draft);
  else KP.draft.delete(id);
  KP.chk.delete(id);
  const row = kpFind(id);
  if (!row) return;
  const { price, ...bounds } = patch;
  Object.assign(row, bounds);
  if (!price || price === row.price) return;
  KP.ordered.set(id, price);
  change(row, { price, state: 'changing', note: `${fmtNum(price)}원으로 바꾸는 중…` });
}

// ---- taking back --------------------------------------------------------------------------------------------

export async function kpDelete(): Promise<void> {
  const ids = kpDelIds(KP.chk).slice(0, MOST);
  if (!ids.length) {
    toast('지울 입찰을 골라 주세요.');
    return;
  }
  const { kind } = KP;
  const count = cnt(ids.length);
  const lines = ids.map(id => {
    const row = kpFind(id)!;
    return `· ${nameOf(row)} ${kpWon(row.price)}`;
  });
  const place = kind === 'pask' ? 'KREAM 판매자센터' : 'KREAM';
  const [title, warning] =
    kind === 'inv'
      ? [
          `보관 상품 ${count}의 판매 입찰을 지울까요?`,
          "상품은 창고에 그대로 있고 '판매대기'로 바뀌어요. 희망가를 넣고 [저장]하면 다시 판매 입찰돼요.",
        ]
      : [`${place}에서 판매 입찰 ${count}을 지울까요?`, '지운 입찰은 되돌릴 수 없어요.'];
  const answers = { ok: '지우기', cancel: '취소', careful: true };
  if (!(await jwDialog(title!, `${few(lines)}\n\n${warning}`, answers))) return;

  for (const id of ids) {
    const row = kpFind(id);
    if (row) row.state = 'deleting';
    KP.chk.delete(id);
  }
  kpPaint();
  say(`입찰 ${count}을 지우는 중…`);
  const reply = (await api.kpriceDelete(ids)) as {
    ok: boolean;
    message?: string;
    done?: number;
    fail?: number;
  };
  if (!reply.ok) {
    for (const id of ids) {
      const row = kpFind(id);
      if (row?.state === 'deleting') row.state = '';
    }
    kpPaint();
    sayNews();
    toast(reply.message || '지우지 못했어요.');
    return;
  }
  const done = cnt(reply.done ?? 0);
  const told = kind === 'inv' ? `입찰 ${done}을 지워 판매대기로 돌렸어요` : `입찰 ${done}을 지웠어요`;
  toast(reply.fail ? `${told} · ${cnt(reply.fail)} 실패.` : `${told}.`);
}

// ---- one row ------------------------------------------------------------------------------------------------

/** The switch goes back where the program has not taken it. */
async function setAuto({ id, key }: PriceRow, on: boolean): Promise<boolean> {
  const show = (auto: boolean) => {
    const row = kpFind(id);
    if (row) row.auto = auto;
    kpPaint();
  };
  show(on);
  const { ok } = await api.kpriceSet(key, { auto: on });
  show(ok ? on : !on);
  if (!ok) toast(NOT_SAVED);
  return ok;
}

async function compete(row: PriceRow): Promise<void> {
  if (row.auto) {
    await setAuto(row, false);
    return;
  }
  const draft = KP.draft.get(row.id) ?? {};
  if ('floor' in draft || 'ceil' in draft) {
    toast('바꾼 하한가·상한가를 먼저 [저장]해 주세요.');
    return;
  }
  if (!row.floor || !row.ceil) {
    toast('하한가와 상한가를 넣고 [저장]한 뒤 최저가 경쟁을 켜 주세요.');
    return;
  }
  if (areCrossed(row.floor, row.ceil)) {
    toast(CROSSED);
    return;
  }
  const question = [
    `${row.model} ${row.size}\n`,
    `${[`하한가 ${kpWon(row.floor)}`, `상한가 ${kpWon(row.ceil)}`].join(' · ')}\n`,
    '최저가 경쟁을 켜고 바로 적용할까요?',
  ];
  if (!(await jwDialog('최저가 경쟁', question, { ok: '켜기', cancel: '취소' }))) return;
  if (!(await setAuto(row, true))) return;
  const { ok, message } = await api.kpriceNow(row.id);
  const title = `${row.name} ${row.size}`;
  if (ok) answer(`${title}: 최저가를 확인해 바로 바꾸는 중이에요.`);
  else answer(message || '바로 진행하지 못했어요. 10분 안에 자동으로 확인해요.');
}

async function convert(row: PriceRow): Promise<void> {
  row.state = 'conv';
  kpPaint();
  const { ok, message } = await api.kpriceConv(row.id, !row.conv);
  // Where the program has not begun with it, no news of the row comes.
  const waiting = kpFind(row.id);
  if (waiting?.state === 'conv') {
    waiting.state = '';
    kpPaint();
  }
  answer(`${nameOf(row)}: ${message || (ok ? '바꿨어요.' : '바꾸지 못했어요.')}`);
}

export const ACTS: Record<string, (row: PriceRow, line: HTMLTableRowElement) => void> = {
  save: ({ id }) => kpSave([id]),
  auto: compete,
  conv: convert,
  rec: (row, line) => kpUseRec(line, row.plan!.rec!, kpVal(row, 'floor')),
};

// ---- the whole list -----------------------------------------------------------------------------------------

export async function kpSync(): Promise<void> {
  const button = $<HTMLButtonElement>('kpSync');
  if (button.disabled) return;
  button.disabled = true;
  button.textContent = '동기화 중…';
  say('전체 목록을 처음부터 다시 읽는 중…');
  const { ok, message } = await api.kpriceReload(KP.kind);
  button.disabled = false;
  button.textContent = '동기화';
  if (ok) toast('동기화했어요.');
  else if (message) answer(message);
}

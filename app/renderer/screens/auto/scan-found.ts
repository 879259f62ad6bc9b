/** What the live scan has found lately, in rows like those of the result table. It opens from the home page. */
import type { FoundItem } from '../../../contract/page.ts';
import { showDialog } from '../../frame/dialog.ts';
import { inPlace, putLines } from '../../frame/long-table.ts';
import { go } from '../../frame/navigation.ts';
import { openSite } from '../../frame/site-view.ts';
import { $, api, el } from '../../frame/state.ts';
import { type Cell, type Highest, highestOf, roomOf } from './cells.ts';
import { COLUMNS, putHead } from './columns.ts';
import { paintCell, type Row } from './rows.ts';
import { sellerOf } from './seller.ts';

const LOADING = '불러오는 중…';
const NOTHING = '아직 찾은 상품이 없어요. 탐지가 돌면서 1차 통과한 상품이 여기에 모여요.';
/**
 * Milliseconds between two calls of load while the dialog is open.
 */
const AGAIN_MS = 8000;

let again: ReturnType<typeof setInterval> | undefined;
let shown: FoundItem[] = [];
/** The rows stay as long as their products: whoever is about to press one finds it in its place. */
const rows = new Map<string, Row>();

/**
 * Binds the dialog once. Leaving the rows with the pointer loads at once, so whatever inPlace held
 * back for a row about to be pressed need not wait for the next interval.
 */
export function bindScanFound(): void {
  putHead($('scanFoundTable'), '#');
  $('topAll').addEventListener('click', open);
  $('scanFoundClose').addEventListener('click', close);
  $('scanFoundRows').addEventListener('click', press);
  $('scanFoundRows').addEventListener('pointerleave', load);
}

/**
 * Starts from an empty list, so inPlace has nothing of the former opening to hold in place. The
 * first load runs at once because setInterval first calls it after a full interval. The timer is
 * kept in again for close to stop.
 */
function open(): void {
  showDialog('scanFound', true);
  $('scanFoundClose').focus();
  $('scanFoundNone').textContent = LOADING;
  shown = [];
  void load();
  again = setInterval(load, AGAIN_MS);
}

function close(): void {
  clearInterval(again);
  showDialog('scanFound', false);
}

/**
 * Joins platform and number, since the same number may occur on two platforms. The key ties a
 * product to its row from one load to the next.
 */
const keyOf = ({ platform, no }: FoundItem) => `${platform} ${no}`;

/**
 * Reverses what the scan answers, merges it into the shown list by key, then paints from that
 * merged list. The column widths come from the same list, so they must be worked out after the
 * merge.
 */
async function load(): Promise<void> {
  const found = (await api.scanItems()).reverse();
  shown = inPlace($('scanFoundRows'), shown, found, keyOf);
  const highest = highestOf(shown);
  const room = roomOf(shown, highest);
  $('scanFoundTable').style.setProperty('--won-digits', String(room.won));
  $('scanFoundTable').style.setProperty('--net-digits', String(room.net));
  // With no products the count is left blank instead of showing 0.
  $('scanFoundCount').textContent = String(shown.length || '');
  $('scanFoundNone').textContent = NOTHING;
  $('scanFoundNone').hidden = shown.length > 0;
  // Stands index for index beside shown, which lets the rows below be looked up by position.
  const keys = shown.map(keyOf);
  for (const key of rows.keys()) if (!keys.includes(key)) rows.delete(key);
  const lines = shown.map((item, at) => {
    const row = rows.get(keys[at]!) ?? makeRow();
    rows.set(keys[at]!, row);
    // Written anew on each load, because press finds the product by this index in shown and a kept
    // row may have moved.
    row.line.dataset.at = String(at);
    // The number painted is the place in the new answer, not in the merged list. An item that the
    // answer no longer holds gives -1 here.
    paintRow(row, item, found.indexOf(item), highest);
    return row.line;
  });
  // Nothing is left to do for lines that go, since their rows were dropped from the map above.
  putLines($('scanFoundRows'), lines, () => {});
}

function makeRow(): Row {
  const line = el('tr');
  line.append(...COLUMNS.map(() => el('td')));
  return { line, said: [] };
}

function paintRow({ line, said }: Row, item: FoundItem, at: number, highest: Highest): void {
  for (const [place, column] of COLUMNS.entries()) {
    // The first column holds the number instead of its usual cell: index 0 shows 1, and -1 adds up
    // to 0 and shows blank.
    const cell = place
      ? plain(column.cell(withoutOthers(item), highest), item)
      : { text: String(at + 1 || '') };
    const says = JSON.stringify(cell);
    if (said[place] === says) continue;
    said[place] = says;
    paintCell(line.cells[place]!, cell, column, false);
    // paintCell takes links out of the tab order. Here they are put back, after painting, since
    // painting replaces the cell's content.
    const link = line.cells[place]!.querySelector<HTMLElement>('.link');
    if (link) link.tabIndex = 0;
  }
}

/** Its place among other products, and other offers, are those of its own round. */
const withoutOthers = (item: FoundItem): FoundItem => ({ ...item, rk: undefined, offers: undefined });

/** Nothing opens under a row here, and no cell says that it does. */
function plain({ kind, isMall, title, ...cell }: Cell, item: FoundItem): Cell {
  // The spread cell has already lost kind and isMall, so paintCell sets neither data attribute;
  // the seller's explanation stays as the tooltip.
  if (isMall) return { ...cell, title: sellerOf(item)?.title };
  if (cell.opens === '' && cell.text === '…') return { ...cell, text: '없음' };
  // Its page opens elsewhere.
  if (cell.opens !== undefined) return { ...cell, title: cell.text };
  // A cell that would open something also loses its title, because that may speak of opening it.
  return kind ? cell : { ...cell, title };
}

/**
 * A click beside a link gives NaN as index and so no product. Without an address nothing happens
 * and the dialog stays open.
 */
function press({ target }: Event): void {
  const link = (target as Element).closest('.link');
  const url = shown[Number(link?.closest('tr')?.dataset.at)]?.url;
  if (!url) return;
  close();
  go('sourcing');
  void openSite(url);
}

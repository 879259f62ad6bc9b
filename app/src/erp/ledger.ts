/** The ledger of purchases and sales. It lives on the maker's server: nothing of it is kept here. */
import { MAYBE_ADDED, MOST_SIZE_ANSWERS } from '../../contract/ledger.ts';
import { isRecord } from '../../contract/page/convert.ts';
import { refuse } from '../../contract/page.ts';
import { LEDGER_WORDS, type LedgerAddAnswer, type LedgerAddBody, PATHS } from '../../contract/server.ts';
import { handle } from '../core/requests.ts';
import { authedSoon, mayHaveArrived } from '../core/server-client.ts';
import { MAX_ROWS } from './erp-sheet.ts';

const EDITABLE = [
  'status',
  'shop',
  'order_no',
  'buy_date',
  'brand',
  'model',
  'name',
  'size',
  'unit_price',
  'buy_fee',
  'buy_ship',
  'pay_info',
  'thumb',
  'sell_platform',
  'sell_price',
  'sell_fee',
  'sell_ship',
  'sell_date',
  'tracking',
  'memo',
];

export interface Services {
  /** Looks for pictures of the products that have none. */
  fillErpThumbs: () => void;
}

/** The server's own answer, a refusal included. */
export const authedResult = async <T extends object>(
  method: 'GET' | 'POST',
  path: string,
  body?: object,
  ask = authedSoon,
) => ({
  ok: true as const,
  ...(await ask<T>(method, path, body)),
});

// ---- asking ---------------------------------------------------------------------------------------------

const oneOf = (words: readonly string[]) => (text: string) => words.includes(text);
const isDay = (text: string) => /^\d{4}-\d{2}-\d{2}$/.test(text);

/** What may be asked for, and when it says something. */
const ASKS: Record<string, (text: string) => boolean> = {
  status: oneOf(LEDGER_WORDS.status),
  q: Boolean,
  start: isDay,
  end: isDay,
  shop: Boolean,
  // By day of purchase, if nothing is said.
  by: oneOf(['sell']),
  group: oneOf(LEDGER_WORDS.group),
  platform: oneOf(LEDGER_WORDS.platform),
};

const queryOf = (asked: Record<string, string | undefined>) => {
  const terms = new URLSearchParams();
  for (const [key, says] of Object.entries(ASKS)) {
    const text = asked[key]?.trim() ?? '';
    if (says(text)) terms.set(key, text);
  }
  return terms.size ? `?${terms}` : '';
};

// ---- changing -------------------------------------------------------------------------------------------

const editable = (change: Record<string, unknown>) =>
  Object.fromEntries(EDITABLE.filter(key => Object.hasOwn(change, key)).map(key => [key, change[key]]));

const lineIds = (ids: number[]) => ids.filter(id => Number.isInteger(id) && id > 0);

/** Whether two ways to write a size, the ledger's and the sale's, mean the same. */
const sizeAnswer = ({ model, a, b, ok }: Record<string, unknown>) =>
  typeof model === 'string' && typeof a === 'string' && typeof b === 'string' && typeof ok === 'boolean'
    ? [{ model: model.slice(0, 60), a: a.slice(0, 40), b: b.slice(0, 40), ok }]
    : [];

export const init = (pictures: Services) => {
  handle('erpItems', asked => authedResult('GET', PATHS.ledger + queryOf(asked)));

  handle('erpAdd', async (rows, source) => {
    if (!rows.length || rows.length > MAX_ROWS || !rows.every(isRecord))
      return refuse(`등록할 매입 내역을 다시 확인해 주세요. 한 번에 ${MAX_ROWS}줄까지 넣을 수 있어요.`);
    const body: LedgerAddBody = { source, rows };
    const answer = await authedResult<LedgerAddAnswer>('POST', PATHS.ledger, body).catch(error => {
      if (mayHaveArrived(error)) return refuse(MAYBE_ADDED);
      throw error;
    });
    // Whatever else it says, the purchases may be there.
    if (answer.ok && !Array.isArray(answer.rows)) return refuse(MAYBE_ADDED);
    if (answer.ok && answer.added) pictures.fillErpThumbs();
    return answer;
  });

  handle('erpUpdate', (given, change) => {
    const [ids, set] = [lineIds(given), editable(change)];
    if (!ids.length || !Object.keys(set).length) return refuse('바꿀 내용이 없어요.');
    return authedResult('POST', PATHS.ledgerUpdate, { ids, set });
  });

  handle('erpDelete', given => {
    const ids = lineIds(given);
    return ids.length
      ? authedResult('POST', PATHS.ledgerDelete, { ids })
      : refuse('지울 줄을 먼저 골라 주세요.');
  });

  handle('erpSizeAlias', given => {
    const answers = given.slice(0, MOST_SIZE_ANSWERS).filter(isRecord).flatMap(sizeAnswer);
    return answers.length
      ? authedResult('POST', PATHS.sizeAlias, { answers })
      : refuse('저장할 사이즈 답이 없어요.');
  });
};

/** The seller's tools for KREAM: chooses, checks and judges from nothing but what a request tells. */
import {
  type AskCheckBody,
  type BidSelectBody,
  type BidSelection,
  type CheckedLine,
  PATHS,
  type SalesOptions,
  type SalesRange,
  type SentLine,
  type SizePlan,
  type SizePlanBody,
  type StorageCheck,
  type StorageCheckBody,
  type StorageDone,
  type StorageHistory,
  type StorageVerdict,
  type StorageVerdictBody,
} from '../../app/contract/server.ts';
import { CATALOGUE } from '../catalogue.ts';
import { type Area, type Office, perAccount } from './call.ts';
import { pricePlans } from './prices.ts';

// ---- bids -----------------------------------------------------------------------------------------------

const MOST_DELETED = 3_000;

const listed = (text: string) =>
  text
    .toLowerCase()
    .split(/[,\n]/)
    .map(word => word.trim())
    .filter(Boolean);
const squashed = (text: string) => text.toLowerCase().replace(/[\s/_-]+/g, '');

/** `26/03/31` as `2026-03-31`. */
const dayOf = (date: string) => {
  const [year = '', month = '', day = ''] = date.split(/\D+/);
  return `${year.padStart(4, '20')}-${month.padStart(2, '0')}-${day.padStart(2, '0')}`;
};

/** KREAM lists a seller's bids by their English names; he looks for them by the Korean ones. */
const KOREAN = new Map(
  CATALOGUE.map(({ brand, name, brandEnglish, nameEnglish }) => [
    squashed(`${brandEnglish} ${nameEnglish}`),
    `${brand} ${name}`,
  ]),
);

const chosen = (body: BidSelectBody): BidSelection => {
  const { price_min, price_max, expire_before, sizes } = body;
  const [keywords, excludes, models] = [body.keywords, body.excludes, body.models].map(listed) as [
    string[],
    string[],
    string[],
  ];
  const fits = body.rows.filter(({ name, model, size, price, expire }) => {
    // Blanks are written one way here and another there.
    const text = squashed(`${name} ${KOREAN.get(squashed(name)) ?? ''} ${model}`);
    const has = (word: string) => text.includes(squashed(word));
    return (
      (!keywords.length || keywords.some(has)) &&
      !excludes.some(has) &&
      (!models.length || models.some(wanted => squashed(model) === squashed(wanted))) &&
      (!sizes.length || sizes.includes(size)) &&
      (price_min === null || (price ?? 0) >= price_min) &&
      (price_max === null || (price ?? 0) <= price_max) &&
      (!expire_before || dayOf(expire) < expire_before)
    );
  });
  const ids = fits.slice(0, MOST_DELETED).map(({ id }) => id);
  return { ids, total: fits.length, capped: fits.length > MOST_DELETED };
};

// ---- asks -----------------------------------------------------------------------------------------------

const MOST_ASKS = 10_000;
const DAYS = [1, 3, 7, 30, 60, 90];
const USUAL_DAYS = 30;
const MODEL = /^(?=.*\d)[A-Za-z0-9][A-Za-z0-9 ._/-]{3,39}$/;

const numberIn = (text: string) => Number(text.replace(/[,\s₩원일]/g, '') || Number.NaN);

const faultIn = ({ model, size }: SentLine, price: number, days: number): string | undefined => {
  if (!model) return '모델번호가 비어 있어요.';
  if (!MODEL.test(model)) return '모델번호가 아니에요.';
  if (!size) return '사이즈가 비어 있어요.';
  if (!Number.isInteger(price)) return '판매희망가가 숫자가 아니에요.';
  if (price < 20_000) return '판매희망가는 20,000원부터 넣을 수 있어요.';
  if (price % 1_000) return '판매희망가는 1,000원 단위여야 해요.';
  if (!DAYS.includes(days)) return `입찰기한은 ${DAYS.join('·')}일 중 하나여야 해요.`;
  return;
};

const checked = (row: SentLine): CheckedLine => {
  const price = numberIn(row.price);
  const days = row.days ? numberIn(row.days) : USUAL_DAYS;
  const error = faultIn(row, price, days);
  const { line, model, size } = row;
  return { line, model, size, price: price || 0, days: days || 0, ...(error && { error }) };
};

const ONE_SIZE = ['free', 'os', 'onesize', 'f', '프리', '단일']; // noi18n

/** `270`, `270mm`, `270(EU 42.5)`; `US 9` only where KREAM says so itself. */
const sameSize = (wanted: string, size: string) => {
  const [one, other] = [wanted, size].map(squashed) as [string, string];
  if (one === other || (ONE_SIZE.includes(one) && ONE_SIZE.includes(other))) return true;
  const mm = (text: string) => /^(\d{3})(?!\d)/.exec(text)?.[1];
  return mm(one) !== undefined && mm(one) === mm(other);
};

const planned = ({ model, style, sizes, wants }: SizePlanBody): SizePlan => {
  const numbers = style.split('/').map(squashed);
  if (!numbers.includes(squashed(model))) {
    return { ok: false, reason: `KREAM에 모델번호 ${model} 상품이 없어요.` };
  }
  const picks = wants.map(want => {
    const size = sizes.find(size => sameSize(want, size));
    return size ? { size } : { reason: `KREAM에 ${want} 사이즈가 없어요. 사이즈를 골라 주세요.` };
  });
  return { ok: true, picks };
};

// ---- storage --------------------------------------------------------------------------------------------

const storable = ({ rows }: StorageCheckBody): StorageCheck => ({
  rows: rows.map(({ key }) => ({ key })),
  policy: { gap_min: 9, gap_max: 11 },
});

/** The first row whose words stand in the texts holds. */
const SAID: [words: RegExp, verdict: StorageVerdict][] = [
  [/보관\s*신청이?\s*완료|발송\s*정보를\s*입력/, { kind: 'done', message: '보관신청이 완료됐어요.' }],
  [
    /결제수단|결제\s*카드|카드를\s*등록/,
    { kind: 'nocard', message: 'KREAM에 결제 카드를 등록한 뒤 사용해 주세요.' },
  ],
  [/미등록|상품\s*정보\s*입력/, { kind: 'unregistered', message: '상품 정보가 등록되지 않았어요.' }],
  [/로그인이\s*필요|본인인증/, { kind: 'stop', message: 'KREAM에 다시 로그인해 주세요.' }],
  [/요청이\s*(너무\s*)?많|too many/i, { kind: 'rate', message: 'KREAM이 요청을 제한했어요.', wait: 60 }],
  [/이용이?\s*제한|위반/, { kind: 'stop', message: 'KREAM이 보관신청을 제한했어요.' }],
  [/마감|초과|꽉\s*찼/, { kind: 'none', message: '지금은 창고에 자리가 없어요.' }],
  [/오류|실패|잘못된/, { kind: 'error', message: 'KREAM에서 오류가 났어요.', wait: 60 }],
];

const judged = ({ stage, texts, status }: StorageVerdictBody): StorageVerdict => {
  const said = SAID.find(([words]) => texts.some(text => words.test(text)))?.[1];
  if (said) return said;
  if (status === 429) return { kind: 'rate', message: 'KREAM이 요청을 제한했어요.', wait: 60 };
  if (status && status >= 500) return { kind: 'error', message: 'KREAM이 답하지 못했어요.', wait: 60 };
  if (status && status < 300) {
    return stage === 'second' ? { kind: 'done', message: '' } : { kind: 'passed', message: '' };
  }
  return { kind: 'none', message: '신청이 받아들여지지 않았어요.' };
};

const newHistory = () => [] as (StorageDone & { done_at: string })[];

const koreanDay = (time: string) => new Date(time).toLocaleDateString('sv-SE', { timeZone: 'Asia/Seoul' });

// ---- sales ----------------------------------------------------------------------------------------------

const granted = ({ start, end, kinds }: SalesRange): SalesOptions =>
  start > end
    ? { ok: false, message: '시작 날짜가 끝 날짜보다 늦어요.' }
    : {
        ok: true,
        start,
        end,
        kinds,
        storage_pages: 200,
        page_gap_ms: 400,
        details: 500,
        detail_gap_ms: 150,
      };

export const kreamOffice = ({ clock }: Office) => {
  const historyOf = perAccount(newHistory, 'stored');
  const calls: Area = {
    own: {
      [`POST ${PATHS.bidSelect}`]: ({ body }) => chosen(body),
      [`POST ${PATHS.askCheck}`]: ({ body: { rows } }: { body: AskCheckBody }) => ({
        rows: rows.slice(0, MOST_ASKS).map(checked),
        capped: rows.length > MOST_ASKS,
      }),
      [`POST ${PATHS.askSizes}`]: ({ body }) => planned(body),
      [`POST ${PATHS.storageCheck}`]: ({ body }) => storable(body),
      [`POST ${PATHS.storageVerdict}`]: ({ body }) => judged(body),
      [`POST ${PATHS.storageHistory}`]: ({ body, account }) => {
        historyOf(account).unshift({ ...body, done_at: new Date(clock.now()).toISOString() });
        return { ok: true };
      },
      [PATHS.storageHistory]: ({ query, account }): StorageHistory => {
        const [start = '', end = '', seller] = ['start', 'end', 'seller'].map(name => query.get(name) ?? '');
        const rows = historyOf(account).filter(row => {
          const day = koreanDay(row.done_at);
          return row.seller === seller && start <= day && day <= end;
        });
        return { rows, qty: rows.reduce((sum, { qty }) => sum + qty, 0) };
      },
      [`POST ${PATHS.storageHistoryDelete}`]: ({ body: { keys }, account }) => {
        const history = historyOf(account);
        const kept = history.filter(({ key }) => !keys.includes(key));
        const deleted = history.length - kept.length;
        history.splice(0, history.length, ...kept);
        return { deleted };
      },
      [`POST ${PATHS.salesOptions}`]: ({ body }) => granted(body),
      [`POST ${PATHS.pricePlan}`]: ({ body }) => pricePlans(body),
    },
  };
  return { calls };
};

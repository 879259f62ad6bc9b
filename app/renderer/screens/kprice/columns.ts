/** The columns that the list of asks and the registration card have in common. Each puts its own cells there. */
import { type FixedColumn, putHead, putWidths, withRules } from '../../frame/columns.ts';
import { el } from '../../frame/state.ts';

interface Heading extends Omit<FixedColumn<unknown>, 'cell'> {
  heading: string;
  /** Behind it in small print. */
  small?: string;
}

const GOODS = { group: '상품 정보' };
const MARKET = { group: 'KREAM 시세' };
const WON = { ...MARKET, look: 'n', width: 'calc(80px + var(--more, 0px))' };
const OWN = { group: '내 입찰', look: 'n' };
const COMPETITION = { group: '최저가 자동 경쟁' };
const FIELD = { look: 'n', width: 'calc(76px + var(--more, 0px))' };

const HEADINGS = {
  tick: { group: '', heading: '', look: 'c', width: '28px' },
  picture: { ...GOODS, heading: '이미지', width: '44px' },
  brand: { ...GOODS, heading: '브랜드', width: '62px' },
  model: { ...GOODS, heading: '모델번호', look: 'key', width: '96px' },
  // At the partner centre it has less: there are two switches in the last column but one.
  name: { ...GOODS, heading: '상품명', width: 'calc(174px - var(--auto))', grows: true },
  option: { ...GOODS, heading: '옵션', look: 'key option', width: '98px' },
  trades: { ...MARKET, heading: '최근 거래', width: '122px' },
  count: { ...MARKET, heading: '거래량', small: '30일', look: 'n', width: '70px' },
  bid: { ...WON, heading: '즉시판매가' },
  normal: { ...WON, heading: '최저가', small: '일반' },
  fast: { ...WON, heading: '빠른배송' },
  f95: { ...WON, heading: '빠른배송', small: '95점' },
  price: { ...OWN, ...FIELD, heading: '내 입찰가' },
  payout: { ...OWN, heading: '정산가', width: 'calc(116px + var(--more, 0px))' },
  rec: { ...OWN, heading: '추천가', width: 'calc(122px + var(--more, 0px))' },
  // While it is empty it says from where on.
  floor: { ...COMPETITION, look: 'n', heading: '하한가', width: 'calc(82px + var(--more, 0px))' },
  ceil: { ...COMPETITION, ...FIELD, heading: '상한가' },
  step: { ...COMPETITION, heading: '가격 단위', width: '74px' },
  auto: { ...COMPETITION, heading: '최저가 경쟁', width: 'var(--auto)' },
  act: { ...COMPETITION, heading: '', width: '62px' },
} satisfies Record<string, Heading>;

type Name = keyof typeof HEADINGS;
type PriceColumn<Row> = Heading & { cell: (row: Row) => HTMLElement };

/** `own`: what the headings say in this table alone. */
export const columnsOf = <Row>(
  cells: Record<Name, (row: Row) => HTMLElement>,
  own: Partial<Record<Name, Partial<Heading>>>,
): readonly PriceColumn<Row>[] =>
  withRules(
    (Object.keys(HEADINGS) as Name[]).map(name => {
      const heading: Heading = { ...HEADINGS[name], ...own[name] };
      return { ...heading, full: heading.heading, cell: cells[name] };
    }),
  );

export function putColumns<Row>(body: HTMLElement, columns: readonly PriceColumn<Row>[]): void {
  const frame = body.closest('table')!;
  const heads = putHead(frame, columns);
  for (const [at, { small }] of columns.entries()) if (small) heads[at]!.append(' ', el('small', '', small));
  putWidths(frame, columns);
}

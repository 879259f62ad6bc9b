/** What the tax office keeps of a business: the files it was given, and the receipts that it has issued. */
import { createRequire } from 'node:module';
import { koreanTime } from '../../clock.ts';
import { memory } from '../site.ts';

export interface TaxFile {
  no: number;
  name: string;
  /** `2026-03-02 14:05`. */
  at: string;
  lines: Receipt[];
  /** Lines that can't be issued. */
  faults: number;
  state: '검증완료' | '발급완료' | '발급오류' | '발급대기';
}

export interface Receipt {
  total: number;
  supply: number;
  vat: number;
  memo: string;
}

const HEADINGS = ['용도구분', '발급수단번호', '총거래금액(합계)', '공급가액', '부가가치세', '메모'];
const HEADING_ROW = 5;
const MOST_LINES = 1000;
/** A phone or card number, or the one for buyers that nobody knows. */
const NUMBER = /^(01\d-?\d{3,4}-?\d{4}|\d{13,19})$/;

const WRONG_FORM = '업로드 양식이 올바르지 않습니다. 엑셀 업로드 양식을 내려받아 작성하시기 바랍니다.';
const TOO_MANY = `한 번에 ${MOST_LINES.toLocaleString('ko-KR')}건까지 등록할 수 있습니다.`;

type Row = (string | number | undefined)[];

const rowsOf = (book: Buffer): Row[] => {
  const { read, utils } = createRequire(import.meta.url)('@e965/xlsx') as typeof import('@e965/xlsx');
  const { Sheets, SheetNames } = read(book);
  return utils.sheet_to_json<Row>(Sheets[SheetNames[0]!]!, { header: 1 });
};

const amount = (cell: Row[number]) => Number(String(cell ?? '').replaceAll(',', '') || Number.NaN);

const isRight = ([use, number, ...amounts]: Row) => {
  const [total, supply, vat] = amounts.slice(0, 3).map(amount) as [number, number, number];
  return (
    ['0', '1'].includes(String(use)) &&
    NUMBER.test(String(number)) &&
    [total, supply, vat].every(sum => Number.isInteger(sum) && sum >= 0) &&
    total > 0 &&
    supply + vat === total
  );
};

/** In a test: `officeAt(world.site('hometax'))`. */
export const officeAt = memory(({ now, habits }) => {
  const office = {
    files: [] as TaxFile[],
    receipts: [] as Receipt[],

    /** Reads a workbook and lists it; else what is wrong with it. */
    take: (name: string, book: Buffer): { file: TaxFile } | { refusal: string } => {
      const rows = rowsOf(book);
      if (String(rows[HEADING_ROW]) !== String(HEADINGS)) return { refusal: WRONG_FORM };
      const lines = rows.slice(HEADING_ROW + 1).filter(({ length }) => length);
      if (lines.length > MOST_LINES) return { refusal: TOO_MANY };
      const right = lines.filter(isRight).map(([, , total, supply, vat, memo]) => ({
        total: amount(total),
        supply: amount(supply),
        vat: amount(vat),
        memo: String(memo ?? ''),
      }));
      const file: TaxFile = {
        no: office.files.length + 1,
        name,
        at: koreanTime(now()),
        lines: right,
        faults: lines.length - right.length,
        state: '검증완료',
      };
      office.files.unshift(file);
      return { file };
    },

    issue: (no: number) => {
      const file = office.files.find(file => file.no === no);
      if (file?.state !== '검증완료') return;
      file.state = habits.has('fails-to-issue') ? '발급오류' : habits.has('queues') ? '발급대기' : '발급완료';
      if (file.state !== '발급완료') return;
      if (habits.has('loses-one')) {
        file.lines.pop();
        file.faults += 1;
      }
      office.receipts.push(...file.lines);
    },
  };
  return office;
}, 'office');

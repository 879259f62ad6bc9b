/** The queue of storage applications of the account that the screen shows, and what is chosen on it. */
import type { AccountMode, StorageCard, StorageRow } from '../../../contract/page.ts';

export const KS = {
  mode: 'personal' as AccountMode,
  rows: [] as StorageRow[],
  /** By their keys. */
  ticked: new Set<string>(),
  /** A run of this account goes on. */
  busy: false,
  paused: false,
  startedAt: 0,
  /** The other account, while a run goes on there. */
  other: '' as AccountMode | '',
  /** Whose run this screen has started; it waits for its answer. */
  startedHere: null as AccountMode | null,
  chosen: null as StorageCard | null,
  sizes: [] as string[],
};

export const KS_MODE: Record<AccountMode, { searching: string; nothing: string; running: string }> = {
  personal: {
    searching: 'KREAM에서 찾는 중…',
    nothing: 'KREAM 검색 결과가 없어요.',
    running: '개인 보관신청 진행 중',
  },
  partner: {
    searching: 'KREAM 판매자센터에서 찾는 중…',
    nothing: 'KREAM 판매자센터 검색 결과가 없어요.',
    running: '입점 보관신청 진행 중',
  },
};

export const productOf = ({ name, pid }: { name: string; pid: string }) => name || `KREAM ${pid}`;

const STARTABLE: StorageRow['status'][] = ['wait', 'passed', 'retry', 'fail'];
/** The next run takes these. */
export const ksCan = ({ status }: StorageRow) => STARTABLE.includes(status);

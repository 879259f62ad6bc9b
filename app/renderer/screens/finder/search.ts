/** What is being looked for, where, and what has been found. */
import type {
  FinderItem,
  FinderMall,
  FinderProgress,
  FinderRank,
  FinderState,
} from '../../../contract/page.ts';
import { recall, remember } from '../../frame/memory.ts';

export const FD = {
  malls: [] as FinderMall[],
  /** The platform picker changes it in place. */
  sel: new Set<string>(),
  /** How far each mall is, in the running or the last search. */
  state: new Map<string, { state: FinderState; n: number }>(),
  res: null as FinderRank | null,
  running: false,
  /** The offer in the detail panel, or on its way there: a record for each press. */
  pick: null as { offer: FinderItem } | null,
};

const KEY = 'fdMalls';

export const labelOf = (id: string) => FD.malls.find(mall => mall.id === id)?.label ?? id;
export const chosen = () => FD.malls.filter(({ id }) => FD.sel.has(id));
export const items = () => FD.res?.items ?? [];
export const priceOf = ({ final, price }: FinderItem) => final ?? price ?? null;

export function take(progress: Extract<FinderProgress, { mall: string }>): void {
  const { mall, state, n } = progress;
  FD.state.set(mall, { state, n });
}

export const inState = (wanted: FinderState) =>
  chosen().filter(({ id }) => FD.state.get(id)?.state === wanted);

// ---- which malls --------------------------------------------------------------------------------------------

export function saveChoice(): void {
  remember(KEY, JSON.stringify(chosen().map(({ id }) => id)));
}

function savedChoice(): unknown {
  try {
    return JSON.parse(recall(KEY) ?? 'null');
  } catch {
    return null;
  }
}

/** Without a choice of the user's it is all of them. */
export function takeMalls(malls: FinderMall[]): void {
  FD.malls = malls;
  const saved = savedChoice();
  FD.sel.clear();
  for (const { id } of malls) if (!Array.isArray(saved) || saved.includes(id)) FD.sel.add(id);
}

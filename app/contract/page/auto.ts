/** Auto sourcing over mall list pages, and the live scan in the background. */
import { flag, number, optText, text, texts } from './convert.ts';
import { ask, type Loose, type Result } from './row.ts';
import type { Candidate } from './sourcing.ts';

export interface ListPage {
  url: string;
  memo: string;
  status: 'wait' | 'run' | 'done' | 'error' | 'off';
  found: number;
}

/** The job without its items. */
export interface AutoPublicState extends Loose {
  urls: ListPage[];
  /** The mall of each list page. */
  url_pf: string[];
  running: boolean;
  /** A run or a single check. */
  busy: boolean;
  stopping: boolean;
  resumable: boolean;
  counts: Record<string, number>;
}

/** One found product. */
export interface AutoItem extends Loose {
  /** The product's key within its mall. */
  no: string;
  platform?: string;
  status: string;
}
/** Sent in place of an item that left the list. */
export interface AutoItemGone {
  no: string;
  gone: true;
  why?: string;
}

export interface LiveScanState {
  on: boolean;
  /** The user has switched it at least once. */
  chosen: boolean;
  /** Judges by the user's own thresholds. */
  mine: boolean;
  phase: 'off' | 'run' | 'rest' | 'wait' | 'idle';
  found: number;
  next_at: number;
  note: string;
}

export const AUTO = {
  autoGet: ask<AutoPublicState | null>('auto:get', null)(),
  autoItems: ask<AutoItem[]>('auto:items', [])(),
  autoGo: ask<Result<{ url: string }>>('auto:go')(text),
  autoAddUrl: ask<Result<{ url: string; moved?: boolean }>>('auto:addUrl')(text, optText()),
  autoSetMemo: ask('auto:setMemo')(number, optText()),
  autoOpen: ask('auto:open')(text),
  autoRemoveUrl: ask('auto:removeUrl')(number),
  autoMoveUrl: ask('auto:moveUrl')(number, number),
  autoClearResults: ask('auto:clearResults')(),
  autoResetJob: ask('auto:resetJob')(),
  autoOpenItem: ask('auto:openItem')(text),
  /** True resumes the stopped run. */
  autoStart: ask<Result<{ openSettings?: boolean }>>('auto:start')(flag),
  autoStop: ask('auto:stop')(),
  autoSearchName: ask<Result<{ query: string; candidates: Candidate[] }>>('auto:searchName')(text, text),
  autoPickPoizon: ask<Result<{ model_no: string }>>('auto:pickPoizon')(text, number),
  autoFindPoizon: ask<Result<{ candidates: Candidate[] }>>('auto:findPoizon')(text),
  autoPickCandidate: ask<Result<{ model_no: string; needPoizon?: boolean; candidates?: Candidate[] }>>(
    'auto:pickCandidate',
  )(text, number),
  autoPickMatch: ask<Result<{ model_no?: string }>>('auto:pickMatch')(text, number),
  autoDetail: ask('auto:detail')(text, text),
  autoCheckSelected: ask<Result<{ openSettings?: boolean }>>('auto:checkSelected')(texts()),
  autoSetModel: ask('auto:setModel')(text, text),
  /** The market whose page opens, then the item number. */
  autoReveal: ask('auto:reveal')(text, text),
  /** The mall whose lane is shown; empty for all. `live` says that a lane works it. */
  autoShowSite: ask<Result<{ live: boolean }>>('auto:showSite')(optText()),

  scanState: ask<LiveScanState | null>('scan:state', null)(),
  scanSet: ask<LiveScanState | null>('scan:set', null)(flag),
  scanItems: ask<AutoItem[]>('scan:items', [])(),
  scanMine: ask<LiveScanState | null>('scan:mine', null)(flag),
};

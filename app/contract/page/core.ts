/** The application itself: its state, its preferences, the slot, updates. */
import { asGiven, numberElse, optText } from './convert.ts';
import { ask, type Result } from './row.ts';
import type { AppState, HealthReply, LinkRow, Prefs, SlotReport, UpdateInfo } from './types.ts';

export const CORE = {
  state: ask<AppState | null>('app:state', null)(),
  health: ask<HealthReply | null>('app:health', null)(),
  setPrefs: ask<Prefs | null>('prefs:set', null)(asGiven),
  zoom: ask<Result<{ zoom: number }>>('app:zoom')(numberElse(1)),
  notify: ask<Result<{ shown: boolean }>>('app:notify')(optText(40), optText(200)),
  links: ask<LinkRow[]>('links:get', [])(),
  openHelp: ask('help:open')(optText()),
  updateState: ask<UpdateInfo | null>('update:state', null)(),
  updateInstall: ask('update:install')(),
};

/** The page's one report: it gets no answer. */
export const SLOT = { name: 'slot:set', convert: (rect: SlotReport) => rect };

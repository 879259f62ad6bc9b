/** The application itself: its state, its preferences, the slot, updates, reports to the maker. */
import { type Convert, given, list, numberElse, optText, record, truthy } from './convert.ts';
import type { LinkRow } from './links.ts';
import { ask, type Result, tell } from './row.ts';
import type {
  AppState,
  HealthReply,
  Prefs,
  ReportItem,
  SettablePrefs,
  SlotReport,
  UpdateInfo,
} from './types.ts';

export const CORE = {
  state: ask<AppState | null>('app:state', null)(),
  health: ask<HealthReply | null>('app:health', null)(),
  setPrefs: ask<Prefs | null>('prefs:set', null)(given<SettablePrefs>()),
  zoom: ask<Result<{ zoom: number }>>('app:zoom')(numberElse(1)),
  notify: ask<Result<{ shown: boolean }>>('app:notify')(optText(40), optText(200)),
  links: ask<LinkRow[]>('links:get', [])(),
  openHelp: ask('help:open')(optText()),
  updateState: ask<UpdateInfo | null>('app:updateState', null)(),
  updateInstall: ask('app:updateInstall')(),
};

/** What the page reports without waiting for an answer. */
export const REPORTS = {
  slot: tell('app:slot')(given<SlotReport>()),
  /** At the start and whenever the user changes it. */
  look: tell('app:look')(
    record({ language: optText(2), theme: optText(5), zoom: numberElse(1), ratio: numberElse(1) }),
  ),
};

const PICTURE = /^data:image\/(jpeg|png|webp);base64,/;
const MAX_PICTURE = 2_100_000;

/** The first three pictures that the maker's server takes. */
const pictures: Convert<string[], string[] | undefined> = value =>
  list()(value)
    .filter(entry => typeof entry === 'string' && entry.length <= MAX_PICTURE && PICTURE.test(entry))
    .slice(0, 3) as string[];

export const TO_THE_MAKER = {
  reportList: ask<Result<{ categories: string[]; items: ReportItem[] }>>('report:list')(),
  reportMatch: ask<Result<{ id: number; confirmed: boolean }>>('report:match')(
    record({
      url: optText(500),
      model: optText(40),
      kream: optText(200),
      poizon: optText(40),
      note: optText(500),
    }),
  ),
  reportSend: ask<Result<{ id: number }>>('report:send')(
    record({
      category: optText(20),
      text: optText(2000),
      page: optText(30),
      diag: truthy,
      images: pictures,
    }),
  ),
};

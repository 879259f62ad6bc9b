/** What the program's own script inside the mall view and the core say to each other. */
import { given } from './convert.ts';
import { ask, type Loose, push, type Result, tell } from './row.ts';

const NOT_FROM_HERE = { ok: false, message: '이 화면에서는 조회할 수 없어요.' } as const;

/** The product that a compare icon stands for. */
export interface SiteOverlayCard {
  model_no: string | null;
  title: string;
  brand: string;
  shop: string;
  url: string;
  price: number | null;
  thumb: string;
}

export interface SiteCardDump {
  title: string;
  model: string | null;
  icon: boolean;
  url: string;
  brand: string;
  texts: string[];
}

/** A page brings these, so every handler judges them itself. */
export const SITE_REQUESTS = {
  siteStatus: tell('site:status')(given<Loose>()),
  /** How to read the mall that the view shows. */
  siteRecipe: ask<object | null>('site:recipe', null)(),
  siteDetect: ask<Result<{ results: Record<string, { model_no?: string | null }> }>>(
    'single:detect',
    NOT_FROM_HERE,
  )(given<{ key: string; texts: string[] }[]>()),
  siteLookup: ask<Result<{ notes?: string[]; warnings?: string[] }>>(
    'single:lookup',
    NOT_FROM_HERE,
  )(given<SiteOverlayCard>()),
  /** The script's own texts in the user's language, in the same order. */
  siteWords: ask<string[]>('site:words', [])(given<string[]>()),
  /** What the script has read of the cards on its page, for whoever looks for a fault. */
  siteDump: tell('site:dump-result')(given<SiteCardDump[]>()),
};

export const SITE_EVENTS = {
  /** Scan the page again and report. */
  poll: push<null>('site:poll'),
  /** Fire so many icons, as the user would. */
  clickIcons: push<number>('site:click-icons'),
  dump: push<null>('site:dump'),
  /** No product is shown any more. */
  emptied: push<null>('site:emptied'),
  /** The user has changed the language. */
  reword: push<null>('site:reword'),
};

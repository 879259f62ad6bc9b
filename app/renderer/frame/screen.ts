/** What a screen gives the frame. It leaves out what it has no use for. */
import type { AppState } from '../../contract/page.ts';
import type { PageId } from './pages.ts';

/** The malls that a screen's job goes through. The platform picker changes `chosen` in place. */
export interface MallPick {
  chosen: Set<string>;
  changed(): void;
  /** What there is to choose from, where the picker cannot know. */
  malls?(): Promise<{ id: string; label: string }[]>;
}

export interface Screen {
  /** Wires the screen's controls and events, once, before anything is known of the program. */
  bind?(): void;
  /** Takes what it needs from the program's state, once, at the page's start. */
  start?(state: AppState): void;
  /** One of its pages opens; `from` is the page before. */
  enter?(page: PageId, from: PageId): void;
  /** Another screen's page opens. */
  leave?(): void;
  /** Its long job runs. */
  busy?(): boolean;
  pick?: MallPick;
}

/** By the name of their folder. The page's start fills it, so that the frame need not know the screens. */
export const screens: Partial<Record<string, Screen>> = {};

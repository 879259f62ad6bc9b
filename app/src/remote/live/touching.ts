/** What all that the user does to the live page with his finger has in common. */
import type { Loose } from '../../../contract/page.ts';
import { noteTouch } from './page/opened.ts';
import { LOADING, type Picture, type Screen } from './screen.ts';
import { type LiveWindow, PART_H } from './window.ts';

/** `picture`: what the phone showed when he touched it. */
export type Command = (
  window: LiveWindow,
  screen: Screen,
  given: Loose,
  picture?: Picture,
) => Promise<unknown>;

export const numbersIn = (...values: unknown[]): number[] | null =>
  values.every(Number.isFinite) ? (values as number[]) : null;
export const partAt = (y: number) => Math.max(0, Math.floor(y / PART_H));

/** May lead to another page. */
export const touching = async <T>(window: LiveWindow, screen: Screen, touch: () => Promise<T>) => {
  await window.look(noteTouch);
  window.isTouched = true;
  const touched = await touch().finally(() => {
    window.isTouched = false;
  });
  screen.follow(window.page.url, true);
  if (screen.awaited === null && window.page.loading) screen.loading(LOADING);
  return touched;
};

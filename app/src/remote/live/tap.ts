/** A tap presses what its picture shows at that place, if that is still what stands there; else it presses nothing. */
import { sleep } from '../../core/clock.ts';
import { layOut, partsOf, rowAt } from './choices.ts';
import { findEverywhere } from './frames.ts';
import { hideUnseen } from './page/bars.ts';
import { forgetTouch, noteOpened } from './page/opened.ts';
import { readList, takeOption } from './page/select.ts';
import { pageHeight, scrollToHeight } from './page/state.ts';
import { openLink, pressAim } from './page/touch.ts';
import type { Picture, Screen } from './screen.ts';
import { type Command, numbersIn, partAt, touching } from './touching.ts';
import { type LiveWindow, PART_H } from './window.ts';

/** So long what he has pressed may take to show. */
const SHOWN_MS = 700;

type Found = Awaited<ReturnType<typeof findEverywhere>>;

/** Scrolls there if need be. */
const find = async (window: LiveWindow, x: number, y: number, picture: Picture | undefined) => {
  const part = partAt(y);
  const look = () => findEverywhere(window, x, y, picture?.number ?? 0);
  const place = await look();
  if (!place || place.sy === part * PART_H) return place;
  await sleep(150);
  await window.look(hideUnseen(part));
  return look();
};

const press = async (window: LiveWindow, place: Found, lookAgain: () => Promise<Found>) => {
  const point = place?.points[0];
  if (place?.isLink) return window.act(openLink, place.frame);
  if (!point) return window.look(forgetTouch);
  // Where a mouse comes, shops open menus and buttons that no finger has asked for.
  await window.pointAt(point.x, point.y);
  const now = await lookAgain();
  const free = now?.points[0];
  if (free) await window.tap(free.x, free.y);
  else if (now) await window.act(pressAim, now.frame);
  else await window.look(forgetTouch);
};

/** It stands in the next pictures. */
const openList = async (window: LiveWindow, screen: Screen, { points, sy, frame }: NonNullable<Found>) => {
  const options = (await window.look(readList, undefined, frame)) ?? [];
  if (!options.length) return;
  const height = (await window.look(pageHeight)) ?? 0;
  const { x, y } = points[0]!;
  screen.list = { frame, ...layOut(options, { x, y: y + sy }, { width: window.width, height }) };
};

const showParts = async (window: LiveWindow, screen: Screen, parts: number[], last: number) => {
  for (const part of parts) if (part !== last) await screen.capture(window, part, { replace: true });
  await screen.showTouched(window, last);
};

/** Takes the option under the finger, or closes the list. */
const touchList: Command = async (window, screen, given, picture) => {
  const [x, y] = [Number(given.x), Number(given.y)];
  const part = partAt(y);
  const { list } = screen;
  const isSeen = list && picture?.list === list;
  // He tapped twice, before he saw it open or close.
  if (!list || (!isSeen && partsOf(list).includes(part))) return screen.showTouched(window, part);
  const row = isSeen && rowAt(list, x, y);
  if (row && row.at === null) return;
  screen.list = null;
  if (row)
    await touching(window, screen, async () => {
      await window.act(takeOption(row.at!, row.label), list.frame);
      await sleep(SHOWN_MS);
    });
  if (given.page === screen.page) await showParts(window, screen, partsOf(list), part);
};

export const tap: Command = async (window, screen, given, picture) => {
  const { page } = given;
  const [x = 0, y = 0] = numbersIn(given.x, given.y) ?? [];
  if (page !== screen.page || !numbersIn(given.x, given.y)) return;
  const part = partAt(y);
  // A message of the mall's goes away like this, and nothing below it is pressed.
  if (picture && y < picture.noted) return screen.showTouched(window, part);
  if (screen.list || picture?.list) return touchList(window, screen, given, picture);
  await window.look(scrollToHeight(part * PART_H));
  await sleep(120);
  // What his last touch has opened late is no bar.
  if (screen.isTouched(part)) await window.look(noteOpened(part));
  const place = await touching(window, screen, async () => {
    const found = await window.without(hideUnseen(part), async () => {
      const found = await find(window, x, y, picture);
      screen.follow(window.page.url, false);
      const lookAgain = () => findEverywhere(window, x, y, picture?.number ?? 0);
      if (page === screen.page) await press(window, found, lookAgain);
      return found;
    });
    await sleep(SHOWN_MS);
    return found;
  });
  if (page !== screen.page) return;
  if (place?.hasList) await openList(window, screen, place);
  await showParts(window, screen, screen.list ? partsOf(screen.list) : [], part);
};

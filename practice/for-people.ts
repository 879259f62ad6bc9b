/** The practice world as somebody plays in it: accounts work as they do with the real server, mails included. */
import { rm } from 'node:fs/promises';
import { PROVIDERS } from '../app/contract/server.ts';
import { SITES } from '../app/contract/sites.ts';
import { worldFile } from './kept-world.js';
import { lastingIn } from './lasting.ts';
import type { SiteId } from './sites/all.ts';
import { type PracticeOptions, type PracticeWorld, startPractice } from './world.ts';

/** So long the malls keep their prices. */
const PRICES_MS = 10 * 60_000;

const movePrices = ({ site }: PracticeWorld) => {
  for (const id of Object.keys(SITES) as SiteId[]) {
    const { habits } = site(id);
    if (!habits.delete('moved')) habits.add('moved');
  }
};

const openLasting = async (options: PracticeOptions, dataDir: string) => {
  try {
    const lasting = lastingIn(dataDir);
    const world = await startPractice({ ...options, lasting });
    process.once('exit', lasting.save);
    return world;
  } catch (error) {
    // The program has its memory of the old world open: both begin anew at the next start.
    console.error('The practice world that was kept does not open. This one ends with the program:', error);
    await rm(worldFile(dataDir)).catch(() => {});
    return startPractice(options);
  }
};

export const openForPeople = async (options: PracticeOptions, dataDir?: string) => {
  const world = await (dataDir ? openLasting(options, dataDir) : startPractice(options));
  world.server.provider = PROVIDERS.identity;
  for (const id of ['kream', 'kreampartner'] as const) {
    for (const habit of ['crowded', 'restless']) world.site(id).habits.add(habit);
  }
  // There is no inbox here, and the developer's own browser does not know the practice world's addresses.
  world.server.onMail = ({ to, subject, link }) => {
    const { pathname, search } = new URL(link);
    console.log(`Mail to ${to}: ${subject}\n  ${world.serverUrl}${pathname}${search}`);
  };
  // A bot may write only to whom has begun their chat.
  const chat = world.telegram.chat(world.telegram.ownBot.token);
  if (!chat.entries.length) chat.write('/start');
  console.log(`The user's chats and his phone, for any browser here: ${world.peopleUrl}`);
  setInterval(movePrices, PRICES_MS, world).unref();
  return world;
};

/** A mall's page on the user's phone: what he sees of it there, and what his finger does to it. */
import path from 'node:path';
import { after, before } from 'node:test';
import { type LiveCommand, PATHS } from '../../app/contract/server.ts';
import type * as live from '../../app/src/remote/live/index.ts';
import { EYE_MS } from '../../app/src/remote/live/screen.ts';
import { DEMO } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';

export const app = await startApp({ login: true });
after(app.quit);
export const phone = app.practice.server.phone(DEMO.email)!;
const HOME = 'https://www.musinsa.com';

export const part = (seg: number) => phone.frames.find(frame => frame.seg === seg);
export const open = async (name: string, body: string) => {
  app.practice.site('musinsa').serve(`/${name}`, { body: `<!doctype html><title>${name}</title>${body}` });
  phone.command({ t: 'open', url: `${HOME}/${name}` });
  // It is at rest at once: the pauses in which the program makes sure of that pass quickly.
  await until(`both parts of ${name}`, async () => {
    await app.clock.advance(100);
    return part(0)?.replace && part(0)?.url.endsWith(name) && part(1);
  });
};

export const LIVE = path.join(import.meta.dirname, '../../app/src/remote/live/index.ts');
/** What the page's scripts have noted stands in its title. */
const now = () =>
  app.inside(async (_, module) => {
    const { liveNow }: typeof live = await import(module);
    const { isWorking, queue, done, window, screen } = liveNow();
    const isAtRest = !isWorking && !queue.length;
    return { isAtRest, hasSent: !screen.outbox.length, last: done.at(-1)?.at, title: window?.page.title };
  }, LIVE);

/** The page's title when the program is done with all this. */
const obeyed = async (...commands: LiveCommand[]): Promise<string> => {
  const { last } = await now();
  for (const command of commands) phone.command(command);
  return until('the end of what he does', async () => {
    const state = await now();
    return state.isAtRest && state.last !== last ? (state.title ?? '') : null;
  });
};

/** Does all this without waiting in between, once he has seen the last pictures. */
export const act = async (...commands: LiveCommand[]) => {
  await until('the last picture to leave', async () => (await now()).hasSent);
  // This does nothing, and reaches the program after that picture has arrived.
  await obeyed({ t: 'seg', page: 0, seg: 0 });
  await app.clock.advance(EYE_MS);
  return obeyed(...commands);
};
export const tapAt = (x: number, y: number): LiveCommand => ({ t: 'tap', page: phone.page!.page, x, y });

before(async () => {
  const hasAsked = () => app.practice.requests.some(({ path }) => path === PATHS.phonePoll);
  await until('its first question', async () => hasAsked() || void (await app.clock.advance(500)));
  phone.look('live');
});

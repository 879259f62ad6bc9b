/** The practice world as somebody plays in it: accounts work as they do with the real server, mails included. */
import { PROVIDERS } from '../app/contract/server.ts';
import { type PracticeOptions, startPractice } from './world.ts';

export const openForPeople = async (options: PracticeOptions) => {
  const world = await startPractice(options);
  world.server.provider = PROVIDERS.identity;
  // There is no inbox here, and the developer's own browser does not know the practice world's addresses.
  world.server.onMail = ({ to, subject, link }) => {
    const { pathname, search } = new URL(link);
    console.log(`Mail to ${to}: ${subject}\n  ${world.serverUrl}${pathname}${search}`);
  };
  return world;
};

/** Which list pages the scan in the background reads next: those on which malls show what has become cheaper. */
import { PATHS, type ScanListsAnswer } from '../../app/contract/server.ts';
import { siteIdOf } from '../../app/contract/sites.ts';
import type { Site } from '../sites/site.ts';
import type { Area, Office } from './call.ts';

const INTERVAL_MINUTES = 60;

export const scanListOffice = ({ clock }: Pick<Office, 'clock'>) => {
  const listsAt = async (malls: string[]): Promise<ScanListsAnswer> => {
    const { SITES } = await import('../sites/all.ts');
    const sites: Partial<Record<string, Site>> = SITES;
    const lists = malls.flatMap(mall => sites[siteIdOf(mall) ?? '']?.sale ?? []);
    return {
      interval_minutes: INTERVAL_MINUTES,
      lists: lists.map(url => ({ url })),
      round: new Date(clock.now()).toISOString(),
    };
  };
  const calls: Area = {
    own: {
      [PATHS.scanLists.replace(/\?.*/, '')]: ({ query }) => listsAt((query.get('malls') ?? '').split(',')),
    },
  };
  return { calls };
};

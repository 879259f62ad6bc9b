/** The offers found so far, ranked by the maker's server: again whenever a mall has brought more, one at a time. */
import type { FinderRank } from '../../contract/page.ts';
import { type FinderCard, type FinderRankBody, type FinderRanking, PATHS } from '../../contract/server.ts';
import { uptime } from '../core/clock.ts';
import { authed, badAnswer } from '../core/server-client.ts';

const MOST_CARDS = 1500;
const MOST_ERROR = 120;

export const makeRankings = (
  query: string,
  cards: FinderCard[],
  hear: (rank: FinderRank) => void,
  isStopped: () => boolean,
) => {
  const spent = { ranks: 0, rank_ms: 0 };
  let last: FinderRank | null = null;
  let running: Promise<void> | null = null;
  let isDue = false;

  const rank = async () => {
    const started = uptime();
    spent.ranks++;
    const body: FinderRankBody = { query, cards: cards.slice(0, MOST_CARDS) };
    try {
      const answer = await authed<FinderRanking>('POST', PATHS.finderRank, body);
      if (!Array.isArray(answer?.items)) throw badAnswer();
      last = answer;
      spent.rank_ms += uptime() - started;
    } catch (error) {
      last = { error: (error as Error).message.slice(0, MOST_ERROR) };
    }
    hear(last);
  };

  const keepUp = async () => {
    do {
      isDue = false;
      await rank();
    } while (isDue && !isStopped());
    running = null;
  };

  return {
    spent,
    last: () => last,
    /** More offers are there. */
    renew: () => {
      isDue = true;
      running ??= keepUp();
    },
    /** Of all offers, behind any ranking that still runs. */
    settle: async () => {
      await running;
      await rank();
    },
  };
};

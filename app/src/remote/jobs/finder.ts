/** The lowest price over all malls, or one mall's list. For the phone: noi18n. */
import { type FinderProgress, type FinderRank, refuse } from '../../../contract/page.ts';
import type { JobResults } from '../../../contract/server.ts';
import * as search from '../../finder/index.ts';
import { failure, type Handler, listIn, mallIn, patiently } from './task.ts';

const [LEAST_QUERY, MOST_QUERY] = [2, 60];

/** Empty when it is no query. */
const queryIn = (value: unknown) => {
  const query = typeof value === 'string' ? value.replace(/\s+/g, ' ').trim() : '';
  return query.length >= LEAST_QUERY && query.length <= MOST_QUERY ? query : '';
};

export const finder: Handler<JobResults['finder']> = async ({ q, benefit }, task) => {
  const query = queryIn(q);
  if (!query) return refuse('검색어를 2~60글자로 넣어 주십시오.');
  const done = new Set<string>();
  let last: FinderRank | null = null;
  const progress = (news: FinderProgress) => {
    if (news.phase) return task.progress('내 혜택가를 확인하는 중입니다…');
    if (news.state !== 'wait' && news.state !== 'reading') done.add(news.mall);
    return task.progress(`쇼핑몰 ${done.size}곳을 확인했습니다…`);
  };
  const rank = (ranking: FinderRank) => {
    last = ranking;
  };
  const run = () => search.run(query, [], { progress, rank }, { benefit: benefit !== false });
  const answer = await patiently(run, task);
  const ranking = last as FinderRank | null;
  if (answer.ok && ranking?.items) return { ok: true, result: ranking };
  return failure(
    { message: answer.message ?? ranking?.error },
    '상품을 찾지 못했습니다. 다시 찾아 주십시오.',
  );
};

export const browse: Handler<JobResults['browse']> = async ({ mall, q, list }, task) => {
  const [id, query, fixed] = [mallIn(mall), queryIn(q), listIn(list)];
  if (!id || !(fixed || query)) return refuse('소싱 플랫폼과 검색어(2글자 이상)를 확인해 주십시오.');
  task.progress('쇼핑몰 검색 화면을 읽는 중입니다…');
  const answer = await patiently(() => search.browse(id, query, fixed), task);
  if (!answer.ok) return failure(answer, '목록을 읽지 못했습니다. 다시 열어 주십시오.');
  const { label, state, cards } = answer;
  return { ok: true, result: { mall: answer.mall, label, q: answer.q, state, cards } };
};

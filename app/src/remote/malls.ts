import { siteIdOf } from '../../contract/sites.ts';
import { pickList } from '../sourcing/index.ts';

/** The mall that the user can open, by any of the ids that the program has for it. */
export const mallOf = (id: unknown) => {
  if (typeof id !== 'string') return;
  const site = siteIdOf(id);
  const malls = pickList();
  return malls.find(mall => mall.id === id) ?? malls.find(mall => site && siteIdOf(mall.id) === site);
};

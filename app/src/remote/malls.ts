import { withId } from '../../contract/sites.ts';
import { pickList } from '../sourcing/index.ts';

/** The mall that the user can open, by any of the ids that the program has for it. */
export const mallOf = (id: unknown) => (typeof id === 'string' ? withId(pickList(), id) : undefined);

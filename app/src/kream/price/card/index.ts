/** Offers new products: joins the lookup, its prices and the placing for the registration card. */
import { change } from '../../../../contract/change.ts';
import { joint } from '../joint.ts';
import { sellNow } from '../sell-now.ts';
import { lookUp } from './lookup.ts';
import { placeNew } from './place.ts';
import { planNew } from './plan.ts';
import { published } from './rows.ts';

export const init = () => {
  change(joint, { sellNow, lookUp, planNew, placeNew, newRows: published });
};

/** The product that the user looks up in a mall, and what a sale of it would leave him. */
import { handle } from '../core/requests.ts';
import { features } from '../features.ts';
import { setModel } from './apply-model.ts';
import * as browse from './browse.ts';
import * as fees from './fees.ts';
import { lookupFromPage } from './from-page.ts';
import { lookupProduct } from './lookup.ts';
import * as margin from './margin.ts';
import { clear, loadList } from './single-list.ts';

export { current as list } from './single-list.ts';

export const init = () => {
  loadList();
  browse.init();
  fees.init();
  margin.init(features);
  handle('siteLookup', lookupProduct as never);
  handle('lookupFrom', lookupFromPage);
  handle('setModel', setModel);
  features.emptyList = clear;
};

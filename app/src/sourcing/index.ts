/** The product that the user looks up in a mall, and what a sale of it would leave him. */
import { features } from '../features.ts';
import * as browse from './browse.ts';
import * as fees from './fees.ts';
import * as margin from './margin.ts';
import { clear, loadList } from './single-list.ts';

export { current as list } from './single-list.ts';

export const init = () => {
  loadList();
  browse.init();
  fees.init();
  margin.init(features);
  features.emptyList = clear;
};

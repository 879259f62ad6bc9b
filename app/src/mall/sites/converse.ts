/*
 * Declares the Converse shop as plain data: key, page pattern, title, price and options are
 * borrowed from the Cafe24 module, so a change there reaches this mall too.
 */
import { type SiteRecipe, siteFacts } from '../recipe.ts';
import { CAFE24 } from './cafe24.ts';

export const CONVERSE: SiteRecipe = {
  ...siteFacts('converse'),
  src: 'converse',
  key: CAFE24.key,
  card: 'ul.prdList > li',
  page: CAFE24.page,
  auto: { url: `https://www.converse.co.kr${CAFE24.product}`, render: true, cardName: true },
  detail: { labels: ['자체상품코드'], brand: 'Converse' },
  dpage: { title: CAFE24.title, price: CAFE24.price, thumb: '.keyImg img' }, // `thumb`: unseen
  stock: { sel: CAFE24.options, cafe24: true, cafe24Api: true },
};

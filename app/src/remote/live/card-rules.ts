/** How products are recognised on the live page, where they are no plain links. */
import { isBelow, SITES } from '../../../contract/sites.ts';
import { type LinkRule, linkRuleOf } from '../../mall/index.ts';

/** Its cards name the product in a parameter of an advertising address. */
const ST11: LinkRule = {
  sel: 'a[href*="pdpPrdNo="]',
  attr: 'href',
  re: 'pdpPrdNo=([0-9]{6,12})',
  url: 'https://www.11st.co.kr/products/{id}',
};

export const ruleOf = (url: string): LinkRule | null =>
  linkRuleOf(url) ?? (isBelow(URL.parse(url)?.hostname ?? '', SITES.st11.hosts) ? ST11 : null);

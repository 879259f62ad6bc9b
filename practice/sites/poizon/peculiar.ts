/** Products on which the portal behaves in a way of its own. A test takes the one that it needs. */
import { SPECIAL } from '../../catalogue.ts';

export interface Peculiar {
  model: string;
  /** The article number as the portal lists it, where it is longer than the model. */
  listedAs?: string;
  /** No bids are taken for it any more. */
  closed?: true;
  /** Its row in the search gets the price on the Chinese buyer page a moment later. So do a few others. */
  pricedLater?: true;
  /** Its row in the search has no SKU list. */
  noSkus?: true;
  /** The bid page opens in the same window. */
  sameWindow?: true;
  /** The bid page shows itself only to whom comes from the search. */
  onlyFromSearch?: true;
  /** On the bid page no size is selected at first, so that its table is empty. */
  unselected?: true;
  /** On the bid page some prices come only when all are asked for. */
  pricesOnDemand?: true;
  /** The bid page's price cells carry no caption. */
  uncaptioned?: true;
  /** The size system that its sizes are named in first, in the search as on the bid page. */
  system?: 'EU' | 'US';
  /** Its sizes run from 210 to 320. */
  manySizes?: true;
  /** 시세 does nothing; 상세 opens the drawer. */
  deafPriceLink?: true;
  /** Sizes that nobody has bought. */
  untraded?: string[];
  /** A size without trades leaves the trades of the size before in the drawer. */
  keepsTrades?: true;
  /** The sizes carry the colour too: `블랙 KR 270`. */
  colourInSize?: true;
  /** Each size is there in another colour, too, for less. */
  secondColour?: string;
}

export const PECULIAR = {
  listedLonger: { model: SPECIAL.twoNumbers.model, listedAs: 'HQ8707/HQ8708' },
  closed: { model: SPECIAL.noAsks.model, closed: true },
  pricedLater: { model: 'FB9149-101', pricedLater: true },
  noSkus: { model: '397647-09', noSkus: true },
  sameWindow: { model: 'CZ0790-132', sameWindow: true },
  onlyFromSearch: { model: 'IF7087', onlyFromSearch: true },
  unselected: { model: 'B75806', unselected: true },
  pricesOnDemand: { model: 'FD0736-100', pricesOnDemand: true },
  uncaptioned: { model: '1924922', uncaptioned: true },
  european: { model: 'L41086600', system: 'EU' },
  american: { model: '1123202-BBLC', system: 'US' },
  manySizes: { model: '1183C102-751', manySizes: true },
  deafPriceLink: { model: 'MR530KA', deafPriceLink: true },
  untraded: { model: '162050C', untraded: ['230', '290'] },
  keepsTrades: { model: 'MR993GL', keepsTrades: true, untraded: ['230', '290'] },
  colourInSize: { model: 'VN0009QC6BT', colourInSize: true },
  twoColours: { model: 'VN000D3HBKA', colourInSize: true, secondColour: '화이트' },
} satisfies Record<string, Peculiar>;

const BY_MODEL = new Map<string, Peculiar>(Object.values(PECULIAR).map(row => [row.model, row]));
export const peculiarityOf = (model: string): Peculiar => BY_MODEL.get(model) ?? { model };

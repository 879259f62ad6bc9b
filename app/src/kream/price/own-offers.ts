/** The user's own offers of the same goods are no rivals of each other, in whichever of his two accounts they stand. */
import { isPartner } from '../../../contract/price.ts';
import { list, normSize, type Row } from './rows.ts';

/** Lies in KREAM's storage, where it is checked before it is sold; of second quality it is another thing. */
const gradeOf = ({ kind, q95 }: Row) => (kind === 'inv' || kind === 'pinv' ? (q95 ? 95 : 100) : null);

const sizesOf = ({ size, sizeShow }: Row) => [size, sizeShow].filter(Boolean).map(normSize);

/** A personal ask whose own page tells nothing has no known product: one at the partner centre may be the same. */
const isSameProduct = (one: Row, { pid, mayBe }: Row) =>
  pid ? one.pid === pid : isPartner(one) || one.pid === mayBe;

export const isSameOffer = (one: Row, other: Row): boolean => {
  if (!one.pid || !isSameProduct(one, other) || gradeOf(one) !== gradeOf(other)) return false;
  const sizes = sizesOf(other);
  return sizesOf(one).some(size => sizes.includes(size));
};

/** This one is among them. Those that only may be the same come last. */
export const ownOffers = (row: Row): Row[] =>
  [...list.values()]
    .filter(other => isSameOffer(row, other))
    .sort((one, other) => Number(!one.pid) - Number(!other.pid));

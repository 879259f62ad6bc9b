/** The user's own offers of the same goods are no rivals of each other, in whichever of his two accounts they stand. */
import { list, normSize, type Row } from './rows.ts';

/** Lies in KREAM's storage, where it is checked before it is sold; of second quality it is another thing. */
const gradeOf = ({ kind, q95 }: Row) => (kind === 'inv' || kind === 'pinv' ? (q95 ? 95 : 100) : null);

const sizesOf = ({ size, sizeShow }: Row) => [size, sizeShow].filter(Boolean).map(normSize);

export const isSameOffer = (one: Row, other: Row): boolean => {
  if (!one.pid || one.pid !== other.pid || gradeOf(one) !== gradeOf(other)) return false;
  const sizes = sizesOf(other);
  return sizesOf(one).some(size => sizes.includes(size));
};

/** This one is among them. */
export const ownOffers = (row: Row): Row[] => [...list.values()].filter(other => isSameOffer(row, other));

/** What Nike's pages carry along and what its interfaces answer. */
import { seedOf } from '../../goods.ts';
import { isSoldOut, type Listing, type Option } from '../../listings.ts';

export const imageOf = ({ good }: Listing, what = 't_PDP_1728_v1') =>
  `https://static.nike.com/a/images/${what}/f_auto,q_auto:eco/${good.no}/${good.model.toLowerCase()}.png`;

const KINDS: Record<string, string> = { top: '남성 의류', coat: '남성 의류', bag: '가방' };
export const kindOf = ({ good }: Listing) => KINDS[good.kind] ?? '남성 신발';

/** American sizes beside those in mm. */
const nikeSize = (size: string) => (Number(size) ? String((Number(size) - 180) / 10) : size);
const LEVELS = ['LOW', 'MEDIUM', 'HIGH'];
const levelOf = ({ no }: Listing, { size, left }: Option) =>
  left === 0 ? 'OOS' : LEVELS[seedOf(no + size) % LEVELS.length]!;

const pricesOf = ({ price, good }: Listing) => ({
  currency: 'KRW',
  currentPrice: price,
  initialPrice: good.listPrice,
  discountPercentage: Math.round((1 - price / good.listPrice) * 100),
});

/** As it stands in lists. */
export const wallRecord = (listing: Listing, address: string) => ({
  productCode: listing.good.model,
  copy: { title: listing.name, subTitle: kindOf(listing) },
  prices: pricesOf(listing),
  displayColors: { colorDescription: listing.good.nameEnglish },
  colorwayImages: { squarishURL: imageOf(listing, 'c_limit,w_592'), portraitURL: imageOf(listing) },
  pdpUrl: { url: address, path: new URL(address).pathname },
  badgeLabel: isSoldOut(listing) ? '품절' : null,
});

/** As it stands in its own page. */
export const productRecord = (listing: Listing, address: string) => ({
  styleColor: listing.good.model,
  productInfo: {
    title: listing.name,
    fullTitle: listing.name,
    subtitle: kindOf(listing),
    url: address,
  },
  prices: pricesOf(listing),
  colorDescription: listing.good.nameEnglish,
  statusModifier: isSoldOut(listing) ? 'OUT_OF_STOCK' : 'BUYABLE_BUY',
  contentImages: [{ properties: { squarish: { url: imageOf(listing) } } }],
  sizes: listing.options.map(option => ({
    label: option.size,
    localizedLabel: `KR ${option.size}`,
    status: option.left === 0 ? 'OOS' : 'ACTIVE',
    gtins: [{ gtin: String(seedOf(listing.no + option.size)).padStart(14, '0') }],
  })),
});

/** As the product feed has it. */
export const feedObject = (listing: Listing) => {
  const { good, no, name, price, options } = listing;
  const idOf = ({ size }: Option) => `sku-${no}-${size}`;
  const image = { squarishURL: imageOf(listing, 't_default'), portraitURL: imageOf(listing) };
  const merchPrice = { currency: 'KRW', fullPrice: good.listPrice, currentPrice: price };
  return {
    id: `thread-${no}`,
    marketplace: 'KR',
    language: 'ko',
    publishedContent: { nodes: [{ subType: 'carousel', nodes: [{ subType: 'image', properties: image }] }] },
    productInfo: [
      {
        merchProduct: { styleColor: good.model, status: 'ACTIVE', brand: good.brandEnglish },
        merchPrice: { ...merchPrice, discounted: price < good.listPrice },
        availability: { available: !isSoldOut(listing) },
        productContent: {
          title: name,
          fullTitle: name,
          subtitle: kindOf(listing),
          colorDescription: good.nameEnglish,
        },
        imageUrls: { productImageUrl: image.squarishURL },
        skus: options.map(option => ({
          id: idOf(option),
          nikeSize: nikeSize(option.size),
          countrySpecifications: [{ country: 'KR', localizedSize: option.size, localizedSizePrefix: 'KR' }],
        })),
        availableSkus: options.map(option => ({
          id: `available-${idOf(option)}`,
          skuId: idOf(option),
          available: option.left !== 0,
          level: levelOf(listing, option),
        })),
      },
    ],
  };
};

/**
 * The North Face and Vans, two brands on one platform: what is in stock stands in attributes of the page, as JSON.
 *
 * Open: `attributeName` in the options, the captions "스타일" at Vans and "품번" at The North Face, the carousel's class
 * `recommend-carousel`, and how either shop marks a size that is sold out (`disabled` on its `input` or `a`).
 */
import { SITES, type SiteId } from '../../app/contract/sites.ts';
import { isSoldOut, type Listing, type Option, PLENTY } from '../listings.ts';
import { broadleafOrders } from './broadleaf-orders.ts';
import {
  buyButton,
  discount,
  type Look,
  type Mall,
  mall,
  meta,
  productData,
  type Shown,
  shelf,
} from './mall.ts';
import { digits, won } from './page.ts';
import { known } from './shop.ts';
import { inScript, plain } from './site.ts';

/**
 * The characters that could end a quoted attribute or start a tag or an entity. Whatever
 * inAttribute's pattern matches must have an entry here, or undefined would be written.
 */
const SIGNS = { '&': '&amp;', '"': '&quot;', '<': '&lt;', '>': '&gt;' };
/**
 * JSON is full of double quotes, and the first would close the attribute. All signs are replaced
 * in one pass, so the ampersand of an entity just written is not escaped again. The browser undoes
 * the entities when a script reads the attribute, which leaves plain JSON to parse.
 */
const inAttribute = (value: unknown) =>
  JSON.stringify(value).replace(/[&"<>]/g, sign => SIGNS[sign as keyof typeof SIGNS]);

/** Values have numbers of their own in the whole shop. */
const [COLOURS_FROM, SIZES_FROM] = [501, 1201];
/**
 * Numbers colours and sizes by the order in which they first appear: the third distinct size gets
 * 1203. The SKUs and the levels take their numbers from the same two arrays, so a SKU's
 * selectedOptions point at the ids in allowedValues. Sorting one side alone would break that link.
 */
const optionsOf = (listing: Listing) => {
  // An option without a colour borrows the one read from the English name, so a listing with any
  // options has at least one colour. skuOf must fall back in the same way, or indexOf would give
  // -1 and the number 500.
  const colours = [...new Set(listing.options.map(({ colour }) => colour || colourOf(listing)))];
  const sizes = [...new Set(listing.options.map(({ size }) => size))];
  // Tells the same choices twice, as a map from id to name and as a list of records, with equal
  // ids in both.
  const level = (type: string, names: string[], from: number) => ({
    type,
    attributeName: type,
    values: Object.fromEntries(names.map((name, index) => [from + index, name])),
    allowedValues: names.map((name, index) => ({ id: from + index, value: name, friendlyName: name })),
  });
  // The third option of product 345 gets skuId 34502, which stays unique for up to a hundred
  // options. A left of null means the stock is not counted and becomes PLENTY; zero passes through
  // the ?? and is what marks the SKU as sold out.
  const skuOf = ({ colour, size, left }: Option, index: number) => ({
    skuId: Number(listing.no) * 100 + index,
    quantity: left ?? PLENTY,
    isSoldOut: left === 0,
    price: listing.good.listPrice,
    salePrice: listing.price,
    selectedOptions: [
      COLOURS_FROM + colours.indexOf(colour || colourOf(listing)),
      SIZES_FROM + sizes.indexOf(size),
    ],
  });
  return {
    colours,
    sizes,
    skus: listing.options.map(skuOf),
    levels: [level('COLOR', colours, COLOURS_FROM), level('SIZE', sizes, SIZES_FROM)],
  };
};
/**
 * Takes the last word of the English name, so a name that ends in Black gives BLACK. A name of one
 * word gives that word.
 */
const colourOf = ({ good }: Listing) => good.nameEnglish.split(' ').at(-1)!.toUpperCase();

/** What the page's scripts choose by, around what one chooses from. */
const information = (listing: Listing, inside: string) => {
  const { skus, levels } = optionsOf(listing);
  // The inside goes in as markup, so callers escape their own texts; only the two JSON values are
  // escaped here.
  return `<div class="product-information" data-product-id="${listing.no}" data-sku-data="${inAttribute(skus)}" data-product-options="${inAttribute(levels)}">${inside}</div>`;
};
/**
 * A size counts as there if at least one of its colours is not at zero. With black at 0 and white
 * at null, it can still be chosen, since null is stock that is not counted.
 */
const isThere = ({ options }: Listing, size: string) =>
  options.some(option => option.size === size && option.left !== 0);

/** Search machines find their data only where scripts run. */
const lateData = (shown: Shown) => {
  const markup = productData(shown, { sku: shown.listing.good.model });
  // productData gives markup with its script tags; only the JSON between them is wanted, because
  // the element is made anew in the browser.
  const data = markup.replace(/<\/?script[^>]*>/g, '');
  // The JSON travels as a string literal made by inScript and lands in the head once the document
  // has been parsed. A reader of the raw markup therefore meets no element of type
  // application/ld+json from here.
  return `<script>addEventListener('DOMContentLoaded',()=>{const data=document.createElement('script');data.type='application/ld+json';data.text=${inScript(data)};document.head.append(data)})</script>`;
};

/**
 * The rows both brands share. Each look puts the model in front under its own caption and escapes
 * the values itself.
 */
const notices = (listing: Listing): [string, string][] => [
  ['색상', colourOf(listing)],
  ['제조국', '베트남'],
  ['제조자', listing.good.brandEnglish],
];

const northface: Look = {
  card: ({ listing, address, picture, soldOut }) =>
    `<li><div class="product" data-product-id="${listing.no}"><a class="product-url" href="${address}"><img src="${picture}" alt=""></a><a class="product-url product-name" href="${address}">${plain(listing.name)}</a><div class="price-box"><span class="price">${won(listing.price)}</span></div>${soldOut ? '<small class="soldout">SOLD OUT</small>' : ''}</div></li>`,

  /** The same products stand below every list. */
  behind: ({ all }) => {
    // The shelf's all is renamed because the parameter all holds only the products of the list at
    // hand. NORTHFACE_FACTS is declared further down, which works because this body runs only
    // after the module has set it.
    const { addressOf, pictureOf, all: sold } = shelf(NORTHFACE_FACTS);
    // Leaves out what is gone or sold out before cutting to four, so that such products do not use
    // up places.
    const cards = sold
      .filter(listing => !listing.gone && !isSoldOut(listing))
      .slice(0, 4)
      .map(
        listing =>
          `<li style="width:9rem"><a class="product-url" href="${addressOf(listing)}"><img src="${pictureOf(listing)}" alt="">${plain(listing.name)}</a></li>`,
      );
    // Counts the list at hand, not the whole shelf: with 13 products on it, totalCount is 13 and
    // pageSize 6, from which a reader can work out three pages.
    const pagination = inAttribute({ totalCount: all.length, pageSize: NORTHFACE_FACTS.cards.size });
    return `<div data-module-pagination="${pagination}"></div><h2>이런 상품은 어떠세요?</h2><div class="recommend-carousel"><ol style="display:flex;gap:1rem;padding:0;list-style:none">${cards.join('')}</ol></div>`;
  },

  product: shown => {
    const { listing, address, picture, soldOut } = shown;
    const { good, name, price } = listing;
    // information calls optionsOf again for the same listing, so the names on these links match
    // the values in its JSON.
    const { colours, sizes } = optionsOf(listing);
    const swatches = colours.map(
      colour =>
        `<div class="variation-color selectable"><a href="#" data-color="${plain(colour)}">${plain(colour)}</a></div>`,
    );
    // A size that has run out keeps its link and only gains the class, so whoever reads the page
    // has to look at the class.
    const choices = sizes.map(
      size =>
        `<li><a href="#" data-friendly-name="${size}"${isThere(listing, size) ? '' : ' class="disabled"'}>${size}</a></li>`,
    );
    // Each key becomes a global variable of the page. inScript writes the values as script source,
    // so _avail stays a boolean and _price a number.
    const values = {
      _name: name,
      _sku: good.model,
      _price: price,
      _retailPrice: good.listPrice,
      _avail: !soldOut,
      _catName: 'OUTDOOR',
      _url: address,
    };
    const script = Object.entries(values).map(([key, value]) => `var ${key}=${inScript(value)};`);
    const rows = [['품번', good.model], ...notices(listing)].map(
      ([key, value]) => `<dt class="tag-key">${key}</dt><dd class="tag-value">${plain(value!)}</dd>`,
    );
    return {
      title: `${name} | 노스페이스 공식 온라인몰`,
      head:
        meta({ 'og:title': `${name} ${colourOf(listing)}`, 'og:image': picture, 'og:url': address }) +
        `<script>${script.join('')}</script>${lateData(shown)}`,
      facts: `<p>THE NORTH FACE</p><h1 class="product-name"><span data-kor-name="${plain(name)}">${plain(name)}</span></h1><div class="price-box"><strong><span class="price">${won(price)}</span></strong> ${discount(listing)}</div>
${information(listing, `<p>색상</p>${swatches.join('')}<p>사이즈</p><ul>${choices.join('')}</ul>`)}${buyButton(soldOut, ['바로구매', 'SOLD OUT'])}`,
      more: `<h2>상품정보제공고시</h2><dl>${rows.join('')}</dl>`,
    };
  },

  gone: '<h1>판매 종료된 상품입니다.</h1>',
};

const vans: Look = {
  card: ({ listing, address, picture, soldOut }) =>
    `<li data-product-id="${listing.no}" data-name="${plain(listing.name)}"><a href="${address}"><img src="${picture}" alt=""><span class="name">${plain(listing.name)}</span><strong data-price="${listing.price}">${won(listing.price)}</strong>${soldOut ? '<small>품절</small>' : ''}</a></li>`,

  product: ({ listing, address, picture, soldOut }) => {
    const { good, name, price } = listing;
    // The page shows one colour only, so sizes are merged over all colours and isThere decides for
    // each of them.
    const choices = optionsOf(listing).sizes.map((size, index) => {
      // Holds either nothing or the attribute with its leading space. It serves twice: put into
      // the input as it is, and as the switch that gives the li its class.
      const off = isThere(listing, size) ? '' : ' disabled';
      return `<li${off && ' class="disabled"'}><input type="radio" name="size" id="size${index}" data-attributename="VANS_SIZE" data-value="${size}"${off}><label for="size${index}">${size}</label></li>`;
    });
    const rows = [['스타일', good.model], ...notices(listing)].map(
      ([key, value]) =>
        `<p><span class="info-name">${key}</span> <span class="tag-value">${plain(value!)}</span></p>`,
    );
    return {
      title: `${name} | VANS KOREA`,
      head: meta({ 'og:title': `${name} | VANS KOREA`, 'og:image': picture, 'og:url': address }),
      facts: `<h1 data-name="${plain(name)}">${plain(name)}</h1><p><strong data-price="${price}">${digits(price)}원</strong> ${discount(listing)}</p>
${information(listing, `<p class="variation-color selected" data-color="${colourOf(listing)}">${colourOf(listing)}</p><ul>${choices.join('')}</ul>`)}${buyButton(soldOut, ['바로구매', '품절'])}`,
      more: `<h2>상품 정보</h2>${rows.join('')}`,
    };
  },

  gone: '<h1>존재하지 않는 상품입니다.</h1>',
};

/**
 * What differs between the two brands; brandShop fills in the rest.
 */
type Own = Pick<Mall, 'colour' | 'brands' | 'orders' | 'paid' | 'picture' | 'lists' | 'cards'>;
/**
 * Later spreads win: own replaces what known gives, and the keys written below replace both. The
 * path is the segment before the model in a product's address.
 */
const brandShop = (id: SiteId, path: string, own: Own): Mall => {
  const { host } = new URL(SITES[id].home);
  return {
    ...known(id),
    ...own,
    session: ['customer'],
    logout: `${host}/logout`,
    my: `${host}/account`,
    product: `${host}/${path}/{model}`,
    // Fills the {model} in the product address above; the two names have to match.
    places: ({ good }) => ({ model: good.model }),
    search: `${host}/search?q={word}`,
    form: {
      user: 'name="username" placeholder="아이디"',
      password: 'name="password" placeholder="비밀번호"',
      back: 'successUrl',
    },
  };
};

/**
 * Kept as a constant because three places need the same facts: the mall, the order route and the
 * row of products below each list.
 */
const NORTHFACE_FACTS = brandShop('northface', 'product', {
  colour: '#d31d29',
  brands: ['노스페이스'],
  orders: 'www.thenorthfacekorea.co.kr/account/orders?fgType=PHYSICAL_SHIP',
  paid: 'never',
  picture: 'image.thenorthfacekorea.co.kr/cmsstatic/product/{no}_{model}_primary.jpg',
  lists: {
    아우터: 'www.thenorthfacekorea.co.kr/category/n/men/jacket-vest',
    용품: 'www.thenorthfacekorea.co.kr/category/n/equipment',
  },
  cards: { size: 6, next: 'pages', key: 'page' },
});
export const NORTHFACE = mall(NORTHFACE_FACTS, northface, broadleafOrders(NORTHFACE_FACTS));

/**
 * The product path is in capitals here, so a product's address is the host, then PRODUCT, then the
 * model.
 */
const VANS_FACTS = brandShop('vans', 'PRODUCT', {
  colour: '#c9102f',
  brands: ['반스'],
  orders: 'www.vans.co.kr/account/orders',
  paid: 'with-shipping',
  picture: 'image.vans.co.kr/cmsstatic/product/{no}_{model}_primary.jpg',
  lists: { 신발: 'www.vans.co.kr/category/shoes', 세일: 'www.vans.co.kr/category/sale' },
  cards: { size: 25, next: 'scroll', key: 'page' },
});
export const VANS = mall(VANS_FACTS, vans, broadleafOrders(VANS_FACTS));

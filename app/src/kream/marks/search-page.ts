/** KREAM's search, as far as a seller looks at it. The words are KREAM's: noi18n. */

export const FOUND = {
  link: 'a[href*="/products/"]',
  nothing: String.raw`검색\s*결과가\s*없|결과가\s*없습니다`,
  /** The page's own data has a text in JSON for every product. */
  data: '#__NUXT_DATA__',
  record: { id: 'product_id', name: 'product_name_ko', en: 'product_name_en', style: 'product_style_code' },
  name: '.translated_name',
  en: '.name',
  trades: String.raw`거래\s*([\d.,]+)\s*(만|천)?`,
  /** Sold by its brand alone. */
  buyOnly: String.raw`브랜드\s*(인증|판매)`, // unseen
};

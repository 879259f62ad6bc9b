/** The page on which a product is bought: what it keeps in memory beside the prices of its sizes. */

/** Among what the page's program keeps. */
export const GOOD = {
  product: 'product.response',
  category: ['release.category', 'category'], // unseen
  sizes: 'sales_options',
  /** As KREAM's addresses name the size, in its entry. */
  key: 'product_option.key',
};

/** Whom an address belongs to: `a-rt.com`, `29cm.co.kr`. A login passes through several hosts of one owner. */
export const siteOf = (url: string) =>
  /[^.]+\.((co|or|go|ne|com)\.)?[^.]+$/.exec(URL.parse(url)?.hostname ?? '')?.[0] ?? '';

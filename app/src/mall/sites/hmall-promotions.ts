/** In a page of Hmall: what paying by card or in other ways saves on the product, in the page's own words. */
import { oneLine } from '../page-kit.ts';

export const hmallPromotions = async (url: string, sale: number): Promise<string[]> => {
  const lines: string[] = [];
  const won = (amount: number) => amount.toLocaleString('en-US');
  try {
    const item = /slitmCd=(\d{6,14})/.exec(url)?.[1];
    if (!item) return lines;
    const query = `slitmCd=${item}&intgItemGbcd=null&optFormItemYn=N&bbprc=${sale}&referCode=800`;
    const answer = await fetch(`/api/hf/dp/v1/item-ptc/item-prmo-lst?${query}`, { credentials: 'include' });
    const { crdImdtDcPrmoList = [], stlmWayPrmoList = [] } = (await answer.json()).respData.data;
    for (const card of crdImdtDcPrmoList.slice(0, 6)) {
      const amount = sale - (Number(card.cardDcAmt) || 0);
      if (card.crdDcExpsYn === 'N' || !card.crdcNm || amount <= 0 || amount >= sale) continue;
      const value = Number(card.famtFxrtVal) || 0;
      const off = card.famtFxrtGbcd === '1' ? `${value}%` : `${won(value)}원`;
      lines.push(`[${String(card.crdcNm).slice(0, 20)}] ${off} 즉시할인 / -${won(amount)}원`);
    }
    for (const way of stlmWayPrmoList.slice(0, 6)) {
      const text = oneLine(way.prmoAncmDtl || way.evntTxtCntn);
      if (text && text.length <= 80) lines.push(text);
    }
  } catch {
    // What has been found so far counts.
  }
  return lines;
};

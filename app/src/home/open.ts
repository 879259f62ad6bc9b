/** A ranked word or product, shown in its market's own window. */
import { publicState } from '../core/server-client.ts';
import { isLinked } from '../links/index.ts';
import { cfg, HOMES, reveal, whyUnread } from '../market/index.ts';

const isWord = (text: string) => text.length >= 1 && text.length <= 60;

const KINDS: Record<
  string,
  { market: 'kream' | 'poizon'; fits(text: string): boolean; show(text: string): Promise<object> }
> = {
  kreamWord: { market: 'kream', fits: isWord, show: word => reveal('kream', '', cfg.kreamSearch(word)) },
  kreamItem: {
    market: 'kream',
    fits: id => /^\d{1,12}$/.test(id),
    show: id => reveal('kream', '', `${HOMES.kream}products/${id}`),
  },
  poizonItem: {
    market: 'poizon',
    fits: model => /^[0-9A-Za-z][0-9A-Za-z\-_/ ]{2,39}$/.test(model),
    show: model => reveal('poizon', model),
  },
  poizonBrand: { market: 'poizon', fits: isWord, show: word => reveal('poizon', '', '', { word }) },
};

export const open = async (kind: string, text: string) => {
  const found = Object.hasOwn(KINDS, kind) ? KINDS[kind] : undefined;
  if (!found || !publicState().loggedIn) return { ok: false };
  const { market, fits, show } = found;
  if (market === 'poizon' && !isLinked('poizon'))
    return { ok: false, message: 'POIZON을 먼저 플랫폼 로그인에서 연동해 주세요.' };
  if (!fits(text)) return { ok: false };
  const shown: { error?: string; reason?: string } = await show(text);
  if (!shown.error) return { ok: true };
  return { ok: false, message: whyUnread(market, shown, '화면을 열지 못했어요. 잠시 뒤 다시 눌러 주세요.') };
};

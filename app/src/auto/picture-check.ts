/**
 * Sellers write into their pictures what they leave out of the text: that a product comes past the brand's importer, or
 * is a copy. Where the server has doubts, they are read before somebody is told.
 */
import type { AutoItem } from '../../contract/page.ts';
import { PATHS, type PictureTextAnswer } from '../../contract/server.ts';
import type { DetailMedia } from '../mall/index.ts';
import { isListOnly, itemUrl, recipeOf, srcOf } from './malls.ts';
import type { Engine } from './parts.ts';

const SIGN = /해외|병행|수입|통관|직구|대행|관부|미러|레플|이미테이션|짝퉁|정품\s*급|S\s*급/;
const MOST = { lines: 60, length: 120, reasons: 3 };

const mediaOf = async ({ pages, services }: Engine, item: AutoItem): Promise<DetailMedia | null> => {
  const known = pages.known(item);
  if (known) return known.r.media;
  const auto = recipeOf(srcOf(item))?.auto;
  const url = itemUrl(item);
  return auto && !auto.render && !auto.nav && url ? services.mall.detailMedia(url).catch(() => null) : null;
};

/** Changes the item's trust, perhaps. */
export const checkPictures = async (engine: Engine, item: AutoItem): Promise<void> => {
  const { services, records } = engine;
  const { trust } = item;
  if (trust?.level !== 'check' || trust.img || isListOnly(srcOf(item))) return;
  const media = await mediaOf(engine, item);
  if (!media?.imgs.length && !media?.frames.length) return;
  const lines = (await services.textInPictures(media)).filter(line => SIGN.test(line));
  // Its page has been judged anew meanwhile.
  if (item.trust !== trust) return;
  const checked = { ...trust, img: 1 as const };
  item.trust = checked;
  if (!lines.length) return;

  const body = {
    platform: srcOf(item),
    lines: lines.slice(0, MOST.lines).map(line => line.slice(0, MOST.length)),
  };
  const answer = await engine.server
    .ask<PictureTextAnswer>('POST', PATHS.autoPictureText, body)
    .catch(() => null);
  if ((!answer?.grey && !answer?.fake) || item.trust !== checked) return;
  const { grey = false, fake = false, why = [] } = answer;
  item.trust = {
    ...checked,
    level: fake ? 'warn' : checked.level,
    grey: checked.grey || grey,
    why: [...why, ...checked.why].slice(0, MOST.reasons),
  };
  records.log(`${item.model_no}: 상세 이미지에 ${fake ? '가품' : '병행수입'} 의심 표시가 있어요.`);
  records.touch(item);
};

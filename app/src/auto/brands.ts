/** The user's list of brands, which the maker's server knows. */
import { type BrandsAnswer, type BrandsBody, PATHS } from '../../contract/server.ts';
import type { Engine, Lists } from './parts.ts';
import { unlessHalted } from './stops.ts';

/**
 * Brands in one request; pass() cuts longer lists into slices of this size.
 */
const AT_ONCE = 100;
const BRAND = 60;
const NAME = 300;

export const makeBrands = (engine: Engine) => {
  const isScan = engine.ns === 'scan';
  /** The server has said that there is no such list. */
  let isOff = false;

  // Gives one verdict for each brand, in the order asked; null means that it isn't known.
  const ask = async (brands: string[], names: string[]): Promise<(boolean | null)[]> => {
    const body: BrandsBody = {
      brands: brands.map(brand => brand.slice(0, BRAND)),
      ...(isScan && { scan: true, names: names.map(name => name.slice(0, NAME)) }),
    };
    const answer = await engine.server.ask<BrandsAnswer>('POST', PATHS.autoBrands, body).catch(unlessHalted);
    if (answer) isOff = answer.enabled === false;
    // Verdicts are matched by position alone, so an answer of another length is of no use and the
    // whole slice becomes null.
    const isWhole = Array.isArray(answer?.wanted) && answer.wanted.length === brands.length;
    return isWhole ? answer.wanted : brands.map(() => null);
  };

  const pass: Lists['brandPass'] = async (brands, names) => {
    const verdicts: (boolean | null)[] = [];
    while (verdicts.length < brands.length) {
      // With 250 brands, slices of 100, 100 and 50 are asked for. If the first answer says that
      // there is no list, the other 150 pass unasked; a scan goes on asking.
      if (isOff && !isScan) return [...verdicts, ...brands.slice(verdicts.length).map(() => true)];
      const at = verdicts.length;
      verdicts.push(...(await ask(brands.slice(at, at + AT_ONCE), names.slice(at, at + AT_ONCE))));
    }
    return verdicts;
  };

  return {
    pass,
    // Makes the next pass ask the server again.
    forget: () => {
      isOff = false;
    },
    /** What the job's log calls it. */
    label: isScan ? '백그라운드 스캔의 브랜드 설정' : '브랜드 설정',
  };
};

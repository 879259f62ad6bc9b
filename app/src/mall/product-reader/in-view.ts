/** Whether the user's own view can be read for a product. He goes on in it as he likes. */
import type { Page } from '../../../../shell/types.ts';
import { evalIn } from '../../core/page-script.ts';
import { isElsewhere, samePage } from '../page-access.ts';
import { numberIn } from '../page-kit.ts';
import { recipeFor } from '../recipes.ts';
import { patternOf } from '../words.ts';
import { SHOWN } from './shown.ts';

const LOOK_MS = 3000;

/**
 * The view shows the product, and was loaded for it: where a mall goes from product to product within one document, the
 * data that came with the document is still that of the first.
 */
export const isStillAt = async (view: Page | null, url: string): Promise<boolean> => {
  if (!view?.alive || !samePage(view.url, url) || isElsewhere(url)) return false;
  const loadedAs = await evalIn(view, SHOWN.loadedAs(), LOOK_MS);
  return loadedAs === undefined || isSameProduct(loadedAs, view.url);
};

/** An address may lose or win a mark of where its visitor comes from without another page being meant. */
const isSameProduct = (loaded: string, shown: string) => {
  const [a, b] = [URL.parse(loaded), URL.parse(shown)];
  if (!a || !b) return false;
  const numbers = ({ search }: URL): string[] => search.match(/\d{5,}/g) ?? [];
  const key = patternOf(recipeFor(shown)?.key, 80);
  const [one, other] = [a, b].map(({ pathname, search }) => numberIn(key, pathname + search));
  return (
    a.pathname === b.pathname && one === other && numbers(b).every(number => numbers(a).includes(number))
  );
};

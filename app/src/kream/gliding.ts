import { amongScripts, withKit } from '../core/page-script.ts';
import { valueAt } from '../core/value-at.ts';
import { APP } from './marks/every-page.ts';

const glide = (path: string, { root, router }: typeof APP) => {
  const own = valueAt(document.querySelector(root), router) as { push?: (to: string) => void } | undefined;
  if (!own?.push) return false;
  own.push(path);
  return true;
};
/** In a page of KREAM: asks the program that draws it to show another address, without a reload. */
export const glideTo = (path: string) => withKit({ valueAt }, amongScripts(glide, path, APP));

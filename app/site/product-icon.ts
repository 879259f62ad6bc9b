/** The one icon of a product's own page. */
import { readCaptions } from './captions.ts';
import { detect } from './detect.ts';
import { follow, type Icon, makeIcon } from './icon.ts';
import { mainImage, readPage } from './product-page.ts';
import type { Recipe } from './recipe.ts';

let standing: { look: string; icon: Icon; image: HTMLImageElement | null } | null = null;

export const productIcon = () => (standing?.icon.element.isConnected ? standing.icon : null);

export const removeProductIcon = () => {
  standing?.icon.remove();
  standing = null;
};

export const scanProduct = async (recipe: Recipe | null) => {
  const stated = readCaptions(recipe?.captions ?? null);
  // The address and every caption with its value make up the look, so a page that swaps its
  // product under the same address still gets a new icon if its captions differ.
  const look = [location.href, ...stated.map(({ caption, value }) => `${caption}${value}`)].join('|');
  if (standing?.look === look) {
    // A gallery may hide or swap its picture, so the icon moves to whichever is the main one now.
    if (!standing.image?.checkVisibility()) standing.image = mainImage();
    return follow(standing.icon, standing.image);
  }
  removeProductIcon();
  const image = mainImage();
  const icon = makeIcon(model => readPage(recipe, image, model));
  // Set before the wait for the answer, so a later scan finds this look standing and starts no
  // second icon.
  standing = { look, icon, image };
  follow(icon, image);
  if (!stated.length) return;
  // A caption 품번 with the value AB123 is sent as "품번 : AB123", and the first value once more
  // alone.
  const texts = [...stated.map(({ caption, value }) => `${caption} : ${value}`), stated[0]!.value];
  const { detail } = await detect([{ key: 'detail', texts: texts.map(text => text.slice(0, 200)) }]);
  icon.model = detail?.model_no || null;
};

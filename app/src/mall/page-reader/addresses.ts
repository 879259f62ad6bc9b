/** Where a product's page is, from its number and the link of its card. */
import type { SiteRecipe } from '../recipe.ts';

export const detailUrl = ({ auto, link }: SiteRecipe, id: string): string | null => {
  const form = auto?.url ?? link?.url;
  return form && /^[A-Za-z0-9]{1,30}$/.test(id) ? form.replace('{id}', id) : null;
};

export const itemUrl = (recipe: SiteRecipe, id: string, href = ''): string | null => {
  const address = URL.parse(href);
  const isOwn = recipe.hosts.some(
    host => address?.hostname === host || address?.hostname.endsWith(`.${host}`),
  );
  return address?.protocol === 'https:' && isOwn ? address.href.slice(0, 500) : detailUrl(recipe, id);
};

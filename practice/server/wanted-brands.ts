/** Which brands the user wants, by his sourcing settings. */
import { type BrandsAnswer, type BrandsBody, PATHS } from '../../app/contract/server.ts';
import type { Account, Area } from './call.ts';
import type { SettingsOffice } from './settings.ts';

const plain = (text: string) => text.replace(/\s+/g, '').toLowerCase();

export const brandOffice = ({ sourcing }: Pick<SettingsOffice, 'sourcing'>) => {
  /** Null: the product has none. */
  const wants = (account: Account, brand: string) => {
    // Settings are read anew at each call, so a change in them counts for the next brand asked
    // about.
    const { include_brands: include, exclude_brands: exclude } = sourcing(account);
    const isIn = (list: string[]) => list.some(known => plain(known) === plain(brand));
    // A brand of nothing but spaces is empty once plain, and is answered before either list can
    // decide.
    if (!plain(brand)) return null;
    // Exclusion wins over inclusion, and an empty include list admits whatever is not excluded.
    return !isIn(exclude) && (!include.length || isIn(include));
  };

  const calls: Area = {
    own: {
      [`POST ${PATHS.autoBrands}`]: ({ account, body }): BrandsAnswer => {
        // The lists are read here only to tell whether there is a filter at all; the judging of
        // each brand is left to wants, whose answers keep the order of the brands sent.
        const { include_brands: include, exclude_brands: exclude } = sourcing(account);
        const { brands } = body as BrandsBody;
        return {
          enabled: include.length + exclude.length > 0,
          wanted: brands.map(brand => wants(account, brand)),
        };
      },
    },
  };
  return { calls, wants };
};

/** Which brands of a list page the user wants, by his sourcing settings. */
import { type BrandsAnswer, type BrandsBody, PATHS } from '../../app/contract/server.ts';
import type { Area } from './call.ts';
import type { SettingsOffice } from './settings.ts';

const plain = (text: string) => text.replace(/\s+/g, '').toLowerCase();

export const brandOffice = ({ sourcing }: Pick<SettingsOffice, 'sourcing'>) => {
  const calls: Area = {
    own: {
      [`POST ${PATHS.autoBrands}`]: ({ account, body }): BrandsAnswer => {
        const { include_brands: include, exclude_brands: exclude } = sourcing(account);
        const isIn = (list: string[], brand: string) => list.some(known => plain(known) === plain(brand));
        const wants = (brand: string) => {
          if (!plain(brand)) return null;
          return !isIn(exclude, brand) && (!include.length || isIn(include, brand));
        };
        const { brands } = body as BrandsBody;
        return { enabled: include.length + exclude.length > 0, wanted: brands.map(wants) };
      },
    },
  };
  return { calls };
};

/** Models that others have read lately: a price list with them is judged without any market. */
import path from 'node:path';
import type * as session from '../../app/src/core/server-client.ts';
import type { RunningApp } from '../app.ts';

const CLIENT = path.join(import.meta.dirname, '../../app/src/core/server-client.ts');

/**
 * All alike: KREAM asks 150,000 won for 270 and sold the last one for 140,000, a 280 is offered there that nobody has
 * bought; POIZON pays 200,000 for 270.
 */
export const storeModels = (app: RunningApp, models: string[]) =>
  app.inside(
    async (_, module, models) => {
      const { authed }: typeof session = await import(module);
      const offers = ['270', '280'].map(size => ({ size, normal: 150_000 }));
      const kream = {
        delivery_sizes: offers,
        product_url: 'https://kream.co.kr/products/1',
        brand: 'Maker',
        total_sales: 500,
      };
      const sales = { sales_30d_global: 400, sales_30d_kr: 30 };
      const sizes = {
        size_system: 'KR',
        sizes: [{ label: 'KR 270', bid: 200_000 }],
        size_sales: [{ size: '270', sales: '40', local: '<5' }],
      };
      const rows = [{ size: '270', price: 140_000, when: '3일 전', fast: false }];
      for (const model of models) {
        const name = `Shoe ${model}`;
        await Promise.all([
          authed('PUT', `/v1/single/cache/${model}`, { kream: { ...kream, name }, poizon: sales }),
          authed('PUT', `/v1/auto/size-cache/${model}`, { poizon: sizes }),
          authed('POST', '/v1/auto/size-volume', { platform: 'kream', rows, ended: true, model_no: model }),
        ]);
      }
    },
    CLIENT,
    models,
  );

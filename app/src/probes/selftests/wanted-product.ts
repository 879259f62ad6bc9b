/** `MODEL@SIZE`, as a developer names a product: which one that is on KREAM. */
import { search } from '../../kream/storage/lookup.ts';
import type { Report } from './report.ts';

export const wantedProduct = async (said: string, report: Report) => {
  const [model = '', size = ''] = said.split('@');
  const found = await search(model, 'personal');
  const items = found.ok ? found.items : [];
  const item = items.find(({ style }) => style.toUpperCase().includes(model.toUpperCase())) ?? items[0];
  report.check(`KREAM knows ${model}`, item, found.ok ? item?.name : found.message);
  return { pid: item?.pid, size };
};

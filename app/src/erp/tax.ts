/** As what the user pays value-added tax: the ledger counts his profit by it. */
import { type ErpSettings, type ErpSettingsAnswer, PATHS } from '../../contract/server.ts';
import { handle } from '../core/requests.ts';
import { authedSoon } from '../core/server-client.ts';

const isRate = (text: string) => /^\d{1,3}(\.\d{1,2})?$/.test(text) && Number(text) <= 100;
const isType = (text: string): text is NonNullable<ErpSettings['tax_type']> =>
  text === 'general' || text === 'simple';

export const init = () => {
  handle('erpTaxGet', async () => {
    const { settings } = await authedSoon<ErpSettingsAnswer>('GET', PATHS.erpSettings);
    return { ok: true, settings };
  });

  handle('erpTaxSet', async (tax_type, simple_rate) => {
    if (!isType(tax_type) || !isRate(simple_rate))
      return { ok: false, message: '입력한 값을 다시 확인해 주세요.' };
    const changed: ErpSettings = { tax_type, simple_rate };
    const { settings } = await authedSoon<ErpSettingsAnswer>('PUT', PATHS.erpSettings, changed);
    return { ok: true, settings };
  });
};

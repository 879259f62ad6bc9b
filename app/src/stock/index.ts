/** The stock look-up: which sizes of a product are left, for any product address of a mall that tells. */
import { handle } from '../core/requests.ts';
import { publicState } from '../core/server-client.ts';
import { hostIs29cm, hostIsMusinsa, recipeFor } from '../mall/index.ts';
import { pickList } from '../sourcing/index.ts';
import { check, refusal } from './lookup.ts';
import * as table from './table.ts';

const isRead = (url: string) => hostIsMusinsa(url) || hostIs29cm(url) || Boolean(recipeFor(url)?.stock);

export const init = () => {
  handle('stockPlatforms', () => pickList().filter(({ url }) => isRead(url)));
  handle('stockRows', table.rows);
  handle('stockCheck', async url =>
    publicState().loggedIn ? check(url ?? '') : refusal('로그인이 필요해요.'),
  );
  handle('stockRemove', id => table.remove((id ?? '').slice(0, 60)));
  handle('stockClear', table.clear);
};

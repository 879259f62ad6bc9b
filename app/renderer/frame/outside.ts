/** Pages on the web that the program leads to, in the user's own browser. */
import { toast } from './messages.ts';
import { api } from './state.ts';

export async function openHelp(page?: string): Promise<void> {
  const { ok } = await api.openHelp(page);
  if (!ok) toast('브라우저를 열지 못했어요. 기본 브라우저를 확인한 뒤 다시 눌러 주세요.', 6000);
}

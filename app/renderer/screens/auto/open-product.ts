/** A product's page, where the user browses the malls. */
import { toast } from '../../frame/messages.ts';
import { api } from '../../frame/state.ts';

const FAILURE_MS = 5000;

export async function openProduct(no: string): Promise<void> {
  const { message } = await api.autoOpenItem(no);
  if (message) toast(message, FAILURE_MS);
}

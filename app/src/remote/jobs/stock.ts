/** Which sizes of a product its mall still has. For the phone: noi18n. */
import { refuse } from '../../../contract/page.ts';
import type { JobResults } from '../../../contract/server.ts';
import { askAsPage } from '../../core/requests.ts';
import { addressIn, BAD_ADDRESS, failure, type Handler, patiently } from './task.ts';

export const stock: Handler<JobResults['stock']> = async ({ url: given }, task) => {
  const address = addressIn(given);
  if (!address) return refuse(BAD_ADDRESS);
  const answer = await patiently(() => askAsPage('stockCheck', address), task);
  if (!answer.ok) return failure(answer, '재고를 읽지 못했습니다. 다시 조회해 주십시오.');
  const { shop, title, brand, model_no, thumb, url, sizes } = answer.row;
  return { ok: true, result: { shop, title, brand, model_no, thumb, url, sizes, from: answer.from } };
};

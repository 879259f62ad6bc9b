/** Pictures for the banner: chosen on this computer, kept on the server. */
import type { Picture } from '../../../contract/banner.ts';
import { jwDialog } from '../../frame/dialog.ts';
import { api } from '../../frame/state.ts';

export const NOT_SENT = '이미지를 올리지 못했어요.';

/** For the designer, which has no place for messages. */
export async function pickPicture(): Promise<Picture | null> {
  const reply = await api.adsPickImage();
  if (reply.ok) return { image: reply.image, src: reply.src };
  if (!reply.canceled) await jwDialog('배너 이미지', reply.message || NOT_SENT);
  return null;
}

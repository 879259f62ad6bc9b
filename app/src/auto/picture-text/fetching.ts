/** Pictures as anybody gets them, without the user's logins. */
import { note } from './diagnosis.ts';

const MOST_BYTES = 6 * 1024 * 1024;
const MOST_TEXT = 2_000_000;
const MOST_FRAMES = 2;
const MOST_FOUND = 12;
const LIMIT_MS = 20_000;
const ACCEPT = 'image/avif,image/webp,image/png,image/jpeg,image/*;q=0.8';

/** Decoration, and what stands under every product. */
const SKIPPED =
  /logo|icon|btn|button|badge|sprite|blank|banner_|_banner|coupon|common_|spacer|guide|easymapper|no_image|\.gif(\?|$)/i;
const PICTURE = /(?:https?:)?\/\/[^"'\s<>()]+?\.(?:jpe?g|png|webp)(?:\?[^"'\s<>()]*)?/gi;

/** Not more than `MOST_BYTES`, where there is more. */
const fetchBytes = async (address: string, accept: string): Promise<Buffer | null> => {
  const answer = await fetch(address, { headers: { accept }, signal: AbortSignal.timeout(LIMIT_MS) });
  if (!answer.ok) {
    note(answer.status, 'HTTP ');
    await answer.body?.cancel();
    return null;
  }
  const parts: Uint8Array[] = [];
  let size = 0;
  for await (const part of answer.body ?? []) {
    parts.push(part);
    size += part.length;
    // Leaving the loop ends the transfer.
    if (size > MOST_BYTES) break;
  }
  return Buffer.concat(parts);
};

/** Only as a whole. */
export const fetchPicture = async (address: string): Promise<Buffer | null> => {
  const picture = await fetchBytes(address, ACCEPT).catch(error => note(error));
  return picture && picture.length <= MOST_BYTES ? picture : null;
};

export const picturesIn = (html: string): string[] => {
  const found = (html.slice(0, MOST_TEXT).match(PICTURE) ?? []).map(address =>
    address.replaceAll('&amp;', '&').replace(/^\/\//, 'https://'),
  );
  return [...new Set(found)].filter(address => address.startsWith('https://') && !SKIPPED.test(address));
};

/** Malls put the seller's own description into a frame. */
export const picturesInFrames = async (frames: string[]): Promise<string[]> => {
  const pages = frames.filter(address => address.startsWith('https://')).slice(0, MOST_FRAMES);
  const found: string[] = [];
  for (const page of pages) {
    const html = await fetchBytes(page, 'text/html').catch(error => note(error));
    if (html) found.push(...picturesIn(html.toString()));
  }
  return [...new Set(found)].slice(0, MOST_FOUND);
};

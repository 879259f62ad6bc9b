import type { Session } from './connection.ts';
import { askWeb, type WebAnswer, type WebRequest } from './web-request.ts';

interface Paused {
  requestId: string;
  request: { url: string; headers: Record<string, string> };
}

const LIMIT_MS = 20_000;
const MOST_REDIRECTS = 5;

/**
 * The program's page is isolated, and the browser keeps every picture from it whose host does not say that anybody may
 * embed it. So the program fetches them itself: like a stranger, without cookies or the address of a page.
 */
export const admitPictures = (session: Session) => {
  session.on<Paused>('Fetch.requestPaused', async ({ requestId, request }) => {
    const picture = await fetchPicture(request).catch(() => null);
    const answer = picture
      ? session.send('Fetch.fulfillRequest', { requestId, responseCode: 200, ...picture })
      : session.send('Fetch.failRequest', { requestId, errorReason: 'Failed' });
    // The page may have given up waiting.
    await answer.catch(() => {});
  });
  return askForPictures(session);
};

const PATTERNS = ['https://*', 'http://*'].map(urlPattern => ({ urlPattern, resourceType: 'Image' }));

/** A page that was just coming up at the first call can have missed it, and would show no picture until the next start. */
export const askForPictures = (session: Session) => session.send('Fetch.enable', { patterns: PATTERNS });

const follow = async (url: string, request: WebRequest, left = MOST_REDIRECTS): Promise<WebAnswer> => {
  const answer = await askWeb(url, request);
  const { location } = answer.headers;
  const leads = answer.status >= 300 && answer.status < 400 && location && left;
  return leads ? follow(new URL(location, url).href, request, left - 1) : answer;
};

const fetchPicture = async ({ url, headers }: Paused['request']) => {
  const {
    status,
    headers: sent,
    body,
  } = await follow(url, {
    headers: { accept: 'image/avif,image/webp,image/*,*/*;q=0.8', 'user-agent': headers['User-Agent'] ?? '' },
    signal: AbortSignal.timeout(LIMIT_MS),
  });
  if (status !== 200) return null;
  const type = sent['content-type'];
  const responseHeaders = Object.entries({
    'cross-origin-resource-policy': 'cross-origin',
    'cache-control': sent['cache-control'] ?? 'max-age=3600',
    ...(type && { 'content-type': type }),
  }).map(([name, value]) => ({ name, value }));
  return { responseHeaders, body: body.toString('base64') };
};

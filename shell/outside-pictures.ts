import type { Session } from './connection.ts';

interface Paused {
  requestId: string;
  request: { url: string; headers: Record<string, string> };
}

const LIMIT_MS = 20_000;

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
  const patterns = ['https://*', 'http://*'].map(urlPattern => ({ urlPattern, resourceType: 'Image' }));
  return session.send('Fetch.enable', { patterns });
};

const fetchPicture = async ({ url, headers }: Paused['request']) => {
  const answer = await fetch(url, {
    headers: { accept: 'image/avif,image/webp,image/*,*/*;q=0.8', 'user-agent': headers['User-Agent'] ?? '' },
    signal: AbortSignal.timeout(LIMIT_MS),
  });
  if (!answer.ok) {
    await answer.body?.cancel();
    return null;
  }
  const type = answer.headers.get('content-type');
  const responseHeaders = Object.entries({
    'cross-origin-resource-policy': 'cross-origin',
    'cache-control': answer.headers.get('cache-control') ?? 'max-age=3600',
    ...(type && { 'content-type': type }),
  }).map(([name, value]) => ({ name, value }));
  return { responseHeaders, body: Buffer.from(await answer.arrayBuffer()).toString('base64') };
};

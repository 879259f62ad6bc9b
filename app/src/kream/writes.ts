/** What a page sends to KREAM to change something there, and how KREAM answers it: the only proof of what a press did. */
import type { Protocol } from '../../../shell/types.ts';
import { after, now } from '../core/clock.ts';
import { APIS, PARTNER_API } from './marks/every-page.ts';
import { SENT } from './marks/stored-goods.ts';

export interface Write {
  /** Without host and query; before it stands the method, unless that is POST. */
  path: string;
  /** The numbers in it, which tell what it is about. */
  names: readonly string[];
  /** Null until the answer comes, 0 when the connection broke. */
  status: number | null;
  /** Refused for its old login, which is no answer yet: the page renews that, however slowly, and sends the same again. */
  isOld: boolean;
  at: number;
  /** The page's first write is 1; 0 for one that the page has sent again. */
  n: number;
}

export interface Writes {
  /** The last ones, the oldest first. */
  readonly list: readonly Write[];
  /** How many there have been. */
  readonly count: number;
  /** By an ask's number: how its last deletion was answered, 0 when the connection broke. */
  readonly deletions: Map<string, number>;
}

const KEPT = 50;
const WRITING = ['POST', 'PUT', 'PATCH'];
const ASK = /\/api\/m\/asks\/(\d{5,12})(\?|$)/;

export const OLD_LOGIN = 401;
/** So long a step before the last press waits for the page to renew its login and to send the same once more. */
const RENEWAL_MS = 3000;

interface Sent {
  requestId: string;
  request: { url: string; method: string; postData?: string };
  /** The address before this one has led here. */
  redirectResponse?: { status: number };
}

const namesIn = ({ url, postData = '' }: Sent['request']) =>
  `${new URL(url).pathname} ${postData}`.match(/\d{3,}/g) ?? [];

/** The browser also tells of addresses that are none, such as `https://a b/`. */
const changes = ({ url, method }: Sent['request']) => {
  const { protocol, host = '', pathname = '' } = URL.parse(url) ?? {};
  const known = protocol === 'https:' && APIS.includes(host) && pathname.startsWith('/api/');
  // Those of personal asks are kept by their numbers.
  const isRemoval = method === 'DELETE' && (host === PARTNER_API || SENT.any.test(pathname));
  return known && (WRITING.includes(method) || isRemoval);
};

/** From now on, for as long as the page lives. */
export const hearWrites = async (protocol: Protocol): Promise<Writes> => {
  const list: Write[] = [];
  const deletions = new Map<string, number>();
  const open = new Map<string, (status: number) => void>();
  /** By method and address: forgets what was refused for its old login, since it comes again. */
  const refused = new Map<string, () => void>();
  let count = 0;

  const answered = (requestId: string, status: number) => {
    open.get(requestId)?.(status);
    open.delete(requestId);
  };
  protocol.on<Sent>('Network.requestWillBeSent', ({ requestId, request, redirectResponse }) => {
    const { url, method } = request;
    const ask = method === 'DELETE' && ASK.exec(url)?.[1];
    if (redirectResponse) {
      // Sent on as it is, it is still the same. What else stands there, such as the login page, is no answer to it.
      if (!ask && !changes(request)) answered(requestId, redirectResponse.status);
      return;
    }
    const write: Write | null = changes(request)
      ? {
          path: `${method === 'POST' ? '' : `${method} `}${new URL(url).pathname}`,
          names: namesIn(request),
          status: null,
          isOld: false,
          at: now(),
          n: ++count,
        }
      : null;
    if (write && list.push(write) > KEPT) list.shift();
    if (!write && !ask) return;
    // Behind the path a page may count its calls.
    const what = `${method} ${url.split('?')[0]}`;
    refused.get(what)?.();
    const settle = (status: number) => {
      if (write) write.status = status;
      if (ask) deletions.set(ask, status);
    };
    open.set(requestId, status => {
      if (status !== OLD_LOGIN) return settle(status);
      if (write) write.isOld = true;
      const stop = after(RENEWAL_MS, () => settle(status), { idle: true });
      refused.set(what, () => {
        stop();
        if (write) write.n = 0;
      });
    });
  });
  protocol.on<{ requestId: string; response: { status: number } }>(
    'Network.responseReceived',
    ({ requestId, response }) => answered(requestId, response.status),
  );
  protocol.on<{ requestId: string }>('Network.loadingFailed', ({ requestId }) => answered(requestId, 0));
  await protocol.send('Network.enable');
  return {
    list,
    deletions,
    get count() {
      return count;
    },
  };
};

export const isYes = (status: number | null) => status !== null && status >= 200 && status < 300;

/** What a page is answered by its site's own interfaces, heard as it arrives. */
import type { Off, Protocol } from '../../../shell/types.ts';

// biome-ignore lint/suspicious/noExplicitAny: what a site answers is judged where it is read
type Json = any;

export interface Heard<Kind> {
  kind: Kind;
  url: string;
  /** What was sent along with the request. */
  body: string;
  json: Json;
}

export interface Answers<Kind extends string> {
  /** In the order of their arrival. */
  readonly all: readonly Heard<Kind>[];
  of(kind: Kind): readonly Heard<Kind>[];
  /** How many times the page has asked for one, whatever it was answered. */
  asked(kind: Kind): number;
  /** The last one that it has asked for is under way, or came to nothing. */
  isOwed(kind: Kind): boolean;
  /** Called with each one as soon as it is there. */
  onAnswer: ((answer: Heard<Kind>) => void) | null;
  /** Nothing more is heard: for whoever has a window that stays. */
  end(): void;
}

interface Sent {
  requestId: string;
  request: { url: string; method: string; postData?: string };
}
interface Received {
  requestId: string;
  response: { url: string; status: number };
}

/**
 * Only answers of status 200 in JSON count; of several kinds that fit an address, the first. The protocol's network
 * events must be on.
 */
export const hearAnswers = <Kind extends string>(
  protocol: Protocol,
  kinds: Record<Kind, RegExp>,
): Answers<Kind> => {
  const listening: Off[] = [];
  const all: Heard<Kind>[] = [];
  const asked: Kind[] = [];
  const open = new Map<string, Omit<Heard<Kind>, 'json'>>();
  /** The last request of each kind, while it has brought nothing. */
  const owed = new Map<Kind, string>();
  /** What went with the requests that nobody has answered yet. */
  const bodies = new Map<string, string>();
  const settle = (requestId: string) => {
    for (const [kind, id] of owed) if (id === requestId) owed.delete(kind);
  };
  const kindOf = (url: string) =>
    (Object.entries(kinds) as [Kind, RegExp][]).find(([, address]) => address.test(url))?.[0];
  const answers: Answers<Kind> = {
    all,
    of: wanted => all.filter(({ kind }) => kind === wanted),
    asked: wanted => asked.filter(kind => kind === wanted).length,
    isOwed: wanted => owed.has(wanted),
    onAnswer: null,
    end: () => {
      for (const off of listening.splice(0)) off();
    },
  };

  const hear = <T>(event: string, listener: (params: T) => void) =>
    listening.push(protocol.on(event, listener));
  hear<Sent>('Network.requestWillBeSent', ({ requestId, request }) => {
    const kind = kindOf(request.url);
    if (!kind) return;
    asked.push(kind);
    bodies.set(requestId, request.postData ?? '');
    // Before some requests the browser asks whether it may send them.
    if (request.method !== 'OPTIONS') owed.set(kind, requestId);
  });
  hear<{ requestId: string; canceled?: boolean }>(
    'Network.loadingFailed',
    ({ requestId, canceled }) => canceled && settle(requestId),
  );
  hear<Received>('Network.responseReceived', ({ requestId, response: { url, status } }) => {
    const kind = kindOf(url);
    const body = bodies.get(requestId) ?? '';
    bodies.delete(requestId);
    if (kind && status === 200) open.set(requestId, { kind, url, body });
  });
  hear<{ requestId: string }>('Network.loadingFinished', async ({ requestId }) => {
    const awaited = open.get(requestId);
    if (!awaited) return;
    open.delete(requestId);
    try {
      const { body, base64Encoded } = await protocol.send<{ body: string; base64Encoded: boolean }>(
        'Network.getResponseBody',
        { requestId },
      );
      const text = base64Encoded ? Buffer.from(body, 'base64').toString() : body;
      const answer = { ...awaited, json: JSON.parse(text || '{}') };
      all.push(answer);
      settle(requestId);
      answers.onAnswer?.(answer);
    } catch {
      // No answer that anybody could read.
    }
  });
  return answers;
};

/** What a page is answered by its site's own interfaces, heard as it arrives. */
import type { Protocol } from '../../../shell/types.ts';

// biome-ignore lint/suspicious/noExplicitAny: what a site answers is judged where it is read
type Json = any;

export interface Heard<Kind> {
  kind: Kind;
  url: string;
  json: Json;
}

export interface Answers<Kind extends string> {
  /** In the order of their arrival. */
  readonly all: readonly Heard<Kind>[];
  of(kind: Kind): readonly Heard<Kind>[];
  /** How many times the page has asked for one, whatever it was answered. */
  asked(kind: Kind): number;
  /** Called with each one as soon as it is there. */
  onAnswer: ((answer: Heard<Kind>) => void) | null;
}

interface Sent {
  request: { url: string };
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
  const all: Heard<Kind>[] = [];
  const asked: Kind[] = [];
  const open = new Map<string, Omit<Heard<Kind>, 'json'>>();
  const kindOf = (url: string) =>
    (Object.entries(kinds) as [Kind, RegExp][]).find(([, address]) => address.test(url))?.[0];
  const answers: Answers<Kind> = {
    all,
    of: wanted => all.filter(({ kind }) => kind === wanted),
    asked: wanted => asked.filter(kind => kind === wanted).length,
    onAnswer: null,
  };

  protocol.on<Sent>('Network.requestWillBeSent', ({ request }) => {
    const kind = kindOf(request.url);
    if (kind) asked.push(kind);
  });
  protocol.on<Received>('Network.responseReceived', ({ requestId, response: { url, status } }) => {
    const kind = kindOf(url);
    if (kind && status === 200) open.set(requestId, { kind, url });
  });
  protocol.on<{ requestId: string }>('Network.loadingFinished', async ({ requestId }) => {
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
      answers.onAnswer?.(answer);
    } catch {
      // No answer that anybody could read.
    }
  });
  return answers;
};

/** The browser helper of a test, in place of the extension in the user's Chrome: pairs, polls and answers. */
import http from 'node:http';
import {
  HELPER_PATHS,
  type HelperJob,
  type HelperResult,
  PAIR_HEADER,
  type PairAnswer,
  TOKEN_HEADER,
} from '../../app/contract/helper.ts';

export const EXTENSION = `chrome-extension://${'a'.repeat(32)}`;

export interface Said {
  status: number;
  headers: http.IncomingHttpHeaders;
  // biome-ignore lint/suspicious/noExplicitAny: each path has an answer of its own
  body: any;
}

/** One request to the bridge, with any headers whatever. */
export const say = (
  port: number,
  method: string,
  path: string,
  headers: Record<string, string> = {},
  body: string | Buffer = '',
) =>
  new Promise<Said>((done, fail) => {
    const request = http.request({ port, host: '127.0.0.1', method, path, headers }, async answer => {
      const parts: Buffer[] = [];
      for await (const part of answer) parts.push(part);
      const text = Buffer.concat(parts).toString();
      done({ status: answer.statusCode!, headers: answer.headers, body: text && JSON.parse(text) });
    });
    request.once('error', fail).end(body);
  });

/** Does what `read` says with every page that it is sent to, until it is told to leave. */
export const startHelper = async (port: number, read: (url: string) => Partial<HelperResult>) => {
  const paired = await say(port, 'POST', HELPER_PATHS.pair, { origin: EXTENSION, [PAIR_HEADER]: '1' });
  const { token } = paired.body as PairAnswer;
  const headers = { origin: EXTENSION, [TOKEN_HEADER]: token };
  const seen: string[] = [];
  let isOn = true;
  const work = async () => {
    while (isOn) {
      const { status, body } = await say(port, 'GET', HELPER_PATHS.next, headers);
      if (status !== 200) continue;
      const { id, url } = body as HelperJob;
      seen.push(url);
      await say(port, 'POST', HELPER_PATHS.result, headers, JSON.stringify({ id, ok: true, ...read(url) }));
    }
  };
  await say(port, 'GET', HELPER_PATHS.ping, headers);
  work().catch(() => {});
  return {
    /** The pages that it was sent to. */
    seen,
    leave: () => {
      isOn = false;
    },
  };
};

/** The user's phones: how they are paired with his account, and what they scan. */
import type { Desktop } from '../../../shell/types.ts';
import { PATHS, type PairAnswer, type ScanEventsAnswer } from '../../contract/server.ts';
import { handle } from '../core/requests.ts';
import { authedSoon } from '../core/server-client.ts';

const LINK_RE = /^https:\/\/\S{8,400}$/;
/** What the user sends to his own phone: noi18n. */
const LINK_INTRO =
  'Pelvane JW 휴대폰 연결 링크입니다(본인 휴대폰에서만 여십시오, 다른 사람에게 보내지 마십시오): '; // noi18n

const pair = async (path: string) => {
  const { ok, url, qr_svg, expires_at } = await authedSoon<Partial<PairAnswer>>('POST', path, {});
  return { ok: Boolean(ok), url: url ?? '', svg: qr_svg ?? '', expires: expires_at ?? '' };
};

export const init = ({ copyText }: Pick<Desktop, 'copyText'>) => {
  let lastLink = '';

  handle('remotePair', async () => {
    const pairing = await pair(PATHS.phonePair);
    lastLink = pairing.url;
    return pairing;
  });
  handle('remoteCopy', async () => ({
    ok: LINK_RE.test(lastLink) && (await copyText(LINK_INTRO + lastLink)),
  }));

  handle('wmsPair', () => pair(PATHS.scanPair));
  handle('wmsUnpair', () => authedSoon('POST', PATHS.unpair, {}));
  handle('wmsEvents', last =>
    authedSoon<ScanEventsAnswer>('GET', PATHS.scanEvents + Math.max(0, Math.trunc(last))),
  );
};

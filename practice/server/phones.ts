/** Phones that an account pairs: for the remote link, and for scanning goods in and out. */
import { randomBytes } from 'node:crypto';
import { PATHS, type PairAnswer, type ScanEvent } from '../../app/contract/server.ts';
import { koreanTime } from '../clock.ts';
import { seedOf } from '../goods.ts';
import { type Account, type Area, type Office, perAccount } from './call.ts';

/** So long a paired phone stays connected. */
const PAIRED_MS = 90 * 86_400_000;
const SIDE = 25;

/** Looks like a QR code; no phone reaches this machine, so none has to read it. */
const picture = (text: string) => {
  const inCorner = (x: number, y: number) =>
    [
      [0, 0],
      [SIDE - 7, 0],
      [0, SIDE - 7],
    ].find(([left = 0, top = 0]) => x >= left && x < left + 7 && y >= top && y < top + 7);
  const isDark = (x: number, y: number) => {
    const corner = inCorner(x, y);
    if (!corner) return seedOf(`${text}${x},${y}`) % 9 < 4;
    const ring = Math.max(Math.abs(x - corner[0]! - 3), Math.abs(y - corner[1]! - 3));
    return ring !== 2;
  };
  const dots = Array.from({ length: SIDE * SIDE }, (_, at) => [at % SIDE, Math.floor(at / SIDE)] as const)
    .filter(([x, y]) => isDark(x, y))
    .map(([x, y]) => `M${x} ${y}h1v1h-1z`);
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="-2 -2 ${SIDE + 4} ${SIDE + 4}" shape-rendering="crispEdges"><path fill="#fff" d="M-2-2h${SIDE + 4}v${SIDE + 4}H-2z"/><path d="${dots.join('')}"/></svg>`;
};

export const phoneOffice = ({ clock }: Office) => {
  const phones = perAccount(
    (): { paired: string[]; events: ScanEvent[] } => ({ paired: [], events: [] }),
    'phones',
  );

  const pair =
    (kind: 'remote' | 'scan') =>
    ({ account }: { account: Account }): PairAnswer => {
      const url = `https://m.pelvane.example/${kind}/${randomBytes(12).toString('base64url')}`;
      phones(account).paired.push(url);
      const expires_at = new Date(clock.now() + PAIRED_MS).toISOString();
      return { ok: true, url, qr_svg: picture(url), expires_at };
    };

  const calls: Area = {
    own: {
      [`POST ${PATHS.phonePair}`]: pair('remote'),
      [`POST ${PATHS.scanPair}`]: pair('scan'),
      [`POST ${PATHS.unpair}`]: ({ account }) => {
        const unpaired = phones(account).paired.splice(0).length;
        return { ok: true, unpaired };
      },
      [PATHS.scanEvents.replace(/\?.*/, '')]: ({ account, query }) => ({
        ok: true,
        events: phones(account).events.filter(({ id }) => id > Number(query.get('after'))),
      }),
    },
  };

  return {
    calls,
    /** As if the account's phone had scanned something. */
    scan: (account: Account, event: Partial<ScanEvent>) => {
      const { events } = phones(account);
      const scanned = { mode: 'in', model: '', size: '', message: '', undone: false } as const;
      events.push({ id: events.length + 1, at: koreanTime(clock.now()), ...scanned, ...event });
    },
  };
};

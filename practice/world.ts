/**
 * Everything outside the program, on one port of this machine: the malls, the markets, the maker's server and the
 * identity service. Who asks is answered by the host name he asked for.
 */
import type { IncomingMessage, RequestListener, ServerResponse } from 'node:http';
import type net from 'node:net';
import { IDENTITY, PATHS, SERVER_URL } from '../app/contract/server.ts';
import { type Certificate, newCertificate } from './certificate.ts';
import { type Clock, realClock } from './clock.ts';
import { openDoor } from './door.ts';
import { type Answer, type Arrived, receive, replacements, send } from './exchange.ts';
import { type Lasting, PASSING } from './lasting.ts';
import { chatCalls } from './people/chat.ts';
import { PEOPLE_PATH, peoplePage } from './people/index.ts';
import { noticeCalls } from './people/notices.ts';
import { phoneCalls } from './people/phone.ts';
import { makerServer } from './server/index.ts';
import type { SiteId } from './sites/all.ts';
import type { SiteControl } from './sites/site.ts';
import { TELEGRAM_HOST, telegramService } from './telegram/index.ts';

export { browserFlags } from './flags.js';
export { ADMIN, DEMO } from './server/index.ts';

export interface PracticeOptions {
  /** A port that is open already, and the connections that came to it before the practice world was there. */
  tls?: net.Server;
  early?: net.Socket[];
  certificate?: Certificate;
  /** A test that moves time hands over its own. */
  clock?: Clock;
  /** Without it nothing of this world is there at the next start. */
  lasting?: Lasting;
}

const THIS_MACHINE = '127.0.0.1';
const SERVICES = [
  THIS_MACHINE,
  new URL(SERVER_URL).host,
  new URL(IDENTITY.url).host,
  'pelvane.firebaseapp.com',
];

/** The sites are many: they are read when the first of them is visited. */
const sitesOnDemand = ({ now }: Clock, { record }: Lasting, born: number) => {
  const controls = new Map<SiteId, SiteControl>();
  const control = (id: SiteId): SiteControl => {
    if (!controls.has(id))
      controls.set(id, {
        id,
        face: 'normal',
        habits: new Set(),
        now,
        born,
        record,
        other: control,
        ...replacements(),
      });
    return controls.get(id)!;
  };
  let opened: Promise<(request: Arrived) => Answer> | undefined;
  const answer = async (request: Arrived) => {
    opened ??= import('./sites/index.ts').then(({ openSites }) => openSites(control));
    return (await opened)(request);
  };
  return { control, answer };
};

export const startPractice = async (options: PracticeOptions = {}) => {
  const { tls, early, certificate = newCertificate(), clock = realClock, lasting = PASSING } = options;
  const requests: Arrived[] = [];
  const { born } = lasting.record('world', () => ({ born: clock.now() }));
  const server = makerServer(clock, lasting, born);
  const sites = sitesOnDemand(clock, lasting, born);
  const telegram = telegramService(clock, lasting);
  const people = peoplePage(
    sites.answer,
    chatCalls(telegram.control),
    noticeCalls(() => server.control.noticeBot()),
    phoneCalls(() => server.control.phone()),
  );

  const isForPeople = ({ host, path }: Arrived) => host === THIS_MACHINE && path.startsWith(PEOPLE_PATH);

  const answerTo = (request: Arrived, secure: boolean): Answer | Promise<Answer> => {
    if (isForPeople(request)) return people(request);
    if (request.host === TELEGRAM_HOST) return telegram.answer(request);
    if (SERVICES.includes(request.host)) return server.answer(request);
    if (secure) return sites.answer(request);
    return { status: 301, headers: { Location: `https://${request.host}${request.path}` } };
  };

  const answer = async (request: IncomingMessage, response: ServerResponse, byChrome?: true) => {
    const arrived = { ...(await receive(request, clock.now())), ...(byChrome && { byChrome }) };
    // The page for people looks again and again, and so does a page that is open on the phone.
    if (!isForPeople(arrived) && arrived.path !== PATHS.phoneFrames) requests.push(arrived);
    const given = await answerTo(arrived, 'encrypted' in request.socket);
    // Before the program hears of it: what it then knows it finds again, even if it is killed at once.
    if (arrived.method !== 'GET') lasting.save();
    if (given.delay) await clock.sleep(given.delay);
    send(response, given);
  };

  const answerAll =
    (byChrome?: true): RequestListener =>
    (request, response) =>
      void answer(request, response, byChrome).catch(() => response.destroy());
  const door = await openDoor({ certificate, server: tls, early, answer: answerAll() });
  const chromeDoor = await openDoor({ certificate, answer: answerAll(true) });
  const url = `http://${THIS_MACHINE}:${door.port}`;

  return {
    port: door.port,
    /** Where the user's own Chrome comes in: some malls let nobody else in. */
    chromePort: chromeDoor.port,
    spki: certificate.spki,
    certificate: certificate.certificate,
    /** Both also answer at their real addresses, for whoever is in the practice network. */
    serverUrl: url,
    identityUrl: url,
    /** Where a person plays the user's chats and his phone. */
    peopleUrl: url + PEOPLE_PATH,
    requests,
    site: sites.control,
    server: server.control,
    telegram: telegram.control,
    close: async () => void (await Promise.all([door.close(), chromeDoor.close()])),
  };
};
export type PracticeWorld = Awaited<ReturnType<typeof startPractice>>;

/** The maker's server and the identity service. */
import { PROVIDERS, type ScanEvent } from '../../app/contract/server.ts';
import type { Clock } from '../clock.ts';
import { type Answer, type Arrived, replacements } from '../exchange.ts';
import type { Lasting } from '../lasting.ts';
import { type Routes, router } from '../routes.ts';
import { accountOffice } from './accounts.ts';
import { bannerOffice } from './banner.ts';
import { type Area, type Call, type Office, type OwnCall, Refusal } from './call.ts';
import { finderOffice } from './finder.ts';
import { healthOffice } from './health.ts';
import { homeOffice } from './home.ts';
import { identityService } from './identity.ts';
import { kreamOffice } from './kream.ts';
import { ledgerOffice } from './ledger.ts';
import { marketOffice } from './markets.ts';
import { matchingOffice } from './matching.ts';
import { noticeOffice } from './notices.ts';
import { ordersOffice } from './orders.ts';
import { permitOffice } from './permits.ts';
import { phoneRelay } from './phone-relay.ts';
import { phoneOffice } from './phones.ts';
import { pickOffice } from './picks.ts';
import { productOffice } from './products.ts';
import { rankOffice } from './ranks.ts';
import { reportOffice } from './reports.ts';
import { scanListOffice } from './scan-lists.ts';
import { settingsOffice } from './settings.ts';
import { readingsOffice } from './shared-readings.ts';
import { verdictOffice } from './verdicts.ts';
import { brandOffice } from './wanted-brands.ts';
import { wholesaleOffice } from './wholesale.ts';

export { ADMIN, DEMO } from './accounts.ts';

const NOT_FOUND = new Refusal(404, 'NOT_FOUND', '없는 주소예요.');

const gather = <Visit>(tables: (Routes<Visit> | undefined)[]) =>
  router<Visit, unknown>(Object.assign({}, ...tables));

export const makerServer = (clock: Clock, { record }: Lasting, born: number) => {
  const office: Office = {
    clock,
    record,
    born,
    provider: PROVIDERS.own,
    termsVersion: '2026-01-05',
    minVersion: '1.0.0',
    tokenSeconds: 900,
  };
  const identity = identityService(office);
  const accounts = accountOffice(office, identity);
  const health = healthOffice(office);
  const settings = settingsOffice(office);
  const reports = reportOffice(office);
  const phones = phoneOffice(office);
  const relay = phoneRelay(office);
  const notices = noticeOffice();
  const offices: { calls: Area }[] = [identity, accounts, health, settings, reports, phones, relay, notices];
  const ledger = ledgerOffice(office, settings);
  const others = [
    homeOffice(office, settings),
    bannerOffice(office),
    ledger,
    ordersOffice(ledger),
    marketOffice(office),
  ];
  const readings = readingsOffice(office);
  const picks = pickOffice(office);
  const judges = [matchingOffice(settings), picks, readings];
  const brands = brandOffice(settings);
  const products = productOffice(settings, picks, brands);
  const forAuto = [permitOffice(office, readings), brands, products, verdictOffice(settings), rankOffice()];
  const forScan = scanListOffice(office);
  const finder = finderOffice();
  const kream = kreamOffice(office);
  const wholesale = wholesaleOffice(office, settings, readings);
  const areas = [...offices, ...others, ...judges, ...forAuto, forScan, finder, kream, wholesale].map(
    ({ calls }) => calls,
  );

  const open = gather<Call>(areas.map(area => area.open));
  const own = gather<OwnCall>(areas.map(area => area.own));
  const replaced = replacements();

  const answerOf = async ({ method, host, path, headers, body, isOpen }: Arrived): Promise<unknown> => {
    const { pathname, searchParams: query } = new URL(path, 'http://practice');
    const token = headers.authorization?.replace(/^Bearer /, '') ?? '';
    const call = { body, query, token, isOpen };
    const forAll = open(method, host, pathname);
    if (forAll) return forAll(call);
    const forOne = own(method, host, pathname);
    if (!forOne) throw NOT_FOUND;
    return forOne({ ...call, account: accounts.accountOf(token) });
  };

  const answer = async (request: Arrived): Promise<Answer> => {
    const instead = replaced.take(request);
    if (instead) return instead;
    try {
      return { body: await answerOf(request) };
    } catch (error) {
      if (error instanceof Refusal) return { status: error.status, body: error.body };
      const message = `연습 서버가 요청을 처리하지 못했어요: ${error}`; // noi18n
      return { status: 500, body: { error: { code: 'SERVER', message } } };
    }
  };

  /** What a test may see and change. */
  const control = Object.assign(office, {
    serve: replaced.serve,
    mails: identity.mails,
    updateKey: health.updateKey,
    publish: health.publish,
    revoke: accounts.revoke,
    expireTokens: accounts.expireTokens,
    /** The maker answers a user's report. */
    reply: (email: string, id: number, text: string) => reports.reply(accounts.named(email), id, text),
    /** The user's phone has scanned something. */
    scan: (email: string, event: Partial<ScanEvent>) => phones.scan(accounts.named(email), event),
    /** The maker's notice bot, as the user finds it at Telegram; without his e-mail that of whoever asked last. */
    noticeBot: (email?: string) => (email ? notices.botOf(accounts.named(email)) : notices.last()),
    /** The phone in the user's hand; without his e-mail that of whoever is at his program now. */
    phone: (email?: string) => (email ? relay.phoneOf(accounts.named(email)) : relay.last()),
  });
  return { answer, control };
};

/** Problem and match reports, and the maker's replies. */
import { PATHS, type ReportItem, type ReportsAnswer } from '../../app/contract/server.ts';
import { koreanTime } from '../clock.ts';
import { DEMO } from './accounts.ts';
import { type Account, type Area, type Office, perAccount, Refusal } from './call.ts';

const CATEGORIES = [
  '자동 소싱',
  '가격·할인',
  '재고',
  '상품 매칭',
  '로그인·연동',
  'KREAM 관리',
  '리셀 ERP',
  '기타',
];
const MATCHING = '상품 매칭';
const DAY_MS = 86_400_000;
const A_DAY = 5;
/** So many users who say the same make it true for all. */
const ENOUGH = 3;

type Sent = ReportItem & { sentAt: number };

export const reportOffice = ({ clock, record }: Office) => {
  const numbers = record('reports', () => ({ last: 1041 }));
  const matches = new Map<string, Set<Account>>();

  const write = (category: string, text: string, images: number, ago = 0): Sent => {
    const sentAt = clock.now() - ago;
    const blank = { status: '접수', reply: '', replied_at: '' };
    return { id: ++numbers.last, ...blank, category, at: koreanTime(sentAt), text, images, sentAt };
  };
  const answer = (item: Sent, reply: string, ago = 0) =>
    Object.assign(item, { status: '답변 완료', reply, replied_at: koreanTime(clock.now() - ago) });

  const reports = perAccount(({ email }): Sent[] => {
    if (email !== DEMO.email) return [];
    const stock = write('재고', '29CM에서 품절인 260 사이즈가 재고 있음으로 나와요.', 1, 9 * DAY_MS); // noi18n
    const price = write('가격·할인', '무신사 회원 등급 할인이 매입가에 빠져 있어요.', 0, 3 * DAY_MS); // noi18n
    answer(
      stock,
      '옵션을 읽는 순서가 바뀐 것을 확인해 1.0.0 버전에서 고쳤어요. 알려 주셔서 감사합니다.', // noi18n
      7 * DAY_MS,
    );
    return [price, stock];
  }, 'reports');

  const send = (account: Account, category: string, text: string, images: number) => {
    const own = reports(account);
    const today = own.filter(({ sentAt }) => clock.now() - sentAt < DAY_MS);
    if (today.length >= A_DAY)
      throw new Refusal(
        429,
        'TOO_MANY_REPORTS',
        '제보는 하루 5건까지 보낼 수 있어요. 내일 다시 보내 주세요.',
      );
    own.unshift(write(category, text, images));
    return { ok: true, id: own[0]!.id };
  };

  const calls: Area = {
    own: {
      [PATHS.reports]: ({ account }): ReportsAnswer => ({
        categories: CATEGORIES,
        items: reports(account).map(({ sentAt: _, ...item }) => item),
      }),
      [`POST ${PATHS.reports}`]: ({ account, body }) =>
        send(account, body.category, body.text, body.images?.length ?? 0),
      [`POST ${PATHS.matchReports}`]: ({ account, body }) => {
        const { platform, key, url, model, kream, poizon, note } = body;
        const text = [url, model, kream && `KREAM ${kream}`, poizon && `POIZON ${poizon}`, note];
        const sent = send(account, MATCHING, text.filter(Boolean).join('\n'), 0);
        const match = [platform, key, model, kream, poizon].join('|');
        const agreeing = (matches.get(match) ?? new Set()).add(account);
        matches.set(match, agreeing);
        return { ...sent, confirmed: agreeing.size >= ENOUGH };
      },
    },
  };

  return {
    calls,
    reply: (account: Account, id: number, text: string) => {
      const item = reports(account).find(one => one.id === id);
      if (!item) throw new Error(`${account.email} has sent no report ${id}`);
      answer(item, text);
    },
  };
};

/** What auto sourcing asks of each product on its way: its model, who sells it, what it really costs. */
import {
  type AutoModelsAnswer,
  type AutoModelsBody,
  type AutoSeller,
  type AutoTrust,
  type BenefitBody,
  type BenefitParseAnswer,
  type CandidatesAnswer,
  type CandidatesBody,
  type CardBenefitAnswer,
  type CardBenefitBody,
  type JudgePageAnswer,
  type JudgePageBody,
  PATHS,
  type PictureTextAnswer,
  type PictureTextBody,
} from '../../app/contract/server.ts';
import type { Account, Area } from './call.ts';
import { benefitFor, modelFor } from './matching.ts';
import { filedAs, type pickOffice } from './picks.ts';
import type { SettingsOffice } from './settings.ts';
import type { brandOffice } from './wanted-brands.ts';

const MOST_ALTS = 3;

const sellerOf = ([name]: string[]): AutoSeller | undefined => {
  if (!name) return;
  if (/공식|본사|official/i.test(name))
    return { grade: 'official', name, why: '공식 판매처로 표시돼 있어요.' };
  return { grade: /백화점|아울렛|면세/.test(name) ? 'hint' : 'unknown', name };
};

const trustOf = (seller: AutoSeller | undefined, marks: string[]): AutoTrust | undefined => {
  if (marks.length) return { level: 'check', why: marks.slice(0, 3), grey: true };
  return seller && { level: seller.grade === 'official' ? 'genuine' : 'ok', why: [], grey: false };
};

const judgePage = async (body: JudgePageBody, payDiscount: boolean): Promise<JudgePageAnswer> => {
  const { shown, shown_own, marks = [], ...rest } = body;
  const { model_no, models, model_colors, brand } = await modelFor(rest);
  const amounts = shown_own ?? shown;
  // A whole page without any names its price, and that's that.
  const isPlain = !amounts.length && (shown_own || !rest.shown_login);
  const { benefit, benefit_status } = benefitFor(
    { ...rest, ...(!isPlain && { shown: amounts }) },
    payDiscount,
  );
  const seller = sellerOf(body.seller);
  return {
    model_no,
    models,
    model_colors,
    brand,
    seller,
    benefit: benefit ?? null,
    trust: trustOf(seller, marks),
    // An amount of its own says nothing of the page's visitor.
    ...(benefit_status === 'not_logged_in' && !shown_own && { logged_out: true }),
  };
};

const textInPictures = ({ lines }: PictureTextBody): PictureTextAnswer => {
  const find = (sign: RegExp) => lines.filter(line => sign.test(line));
  const [grey, fake] = [find(/병행|직구|대행|통관/), find(/미러|레플|이미테이션|짝퉁|급/)];
  return { grey: grey.length > 0, fake: fake.length > 0, why: [...fake, ...grey].slice(0, 3) };
};

/** The same product costs neither a third nor five times as much elsewhere. */
const likely = ({ buy, prices }: CandidatesBody): CandidatesAnswer => {
  const isLikely = (price: number | null) => price === null || (price > buy / 3 && price < buy * 5);
  const order = prices.flatMap((price, at) => (isLikely(price) ? at : []));
  if (order.length) return { order };
  return { odd: true, why: `찾은 상품의 시세가 매입가 ${buy.toLocaleString('ko-KR')}원과 너무 달라요.` };
};

export const productOffice = (
  { sourcing }: Pick<SettingsOffice, 'sourcing'>,
  { picks }: Pick<ReturnType<typeof pickOffice>, 'picks'>,
  { wants }: Pick<ReturnType<typeof brandOffice>, 'wants'>,
) => {
  const paysByCard = (account: Account) => sourcing(account).pay_discount !== false;

  const models = async (account: Account, { platform, items }: AutoModelsBody): Promise<AutoModelsAnswer> => {
    const { statedIn, searchWords, isSold } = await import('./models.ts');
    const answer: Required<AutoModelsAnswer> = {
      skip_brand: [],
      skip_kream: [],
      picks: {},
      brands: {},
      queries: {},
      mapped: {},
      models: {},
      alts: {},
    };
    for (const { key, ...item } of items) {
      const { name, brand_name } = item;
      if (wants(account, brand_name) === false) {
        answer.skip_brand.push(key);
        continue;
      }
      const { model: settled, ...chosen } = picks(account, `${filedAs(platform)}/${key}`);
      answer.picks[key] = chosen;
      const { model_no, brand } = await modelFor(item);
      const model = settled?.value ?? model_no;
      if (settled) answer.mapped[key] = settled.status ?? 'shared';
      if (brand) answer.brands[key] = brand;
      if (!isSold(brand_name, name)) answer.skip_kream.push(key);
      if (!model) {
        answer.queries[key] = searchWords(brand_name, name);
        continue;
      }
      answer.models[key] = model;
      const others = statedIn([name]).filter(good => good.model !== model);
      if (others.length) answer.alts[key] = others.slice(0, MOST_ALTS).map(good => good.model);
    }
    return answer;
  };

  const benefit = (account: Account, body: BenefitBody): BenefitParseAnswer => ({
    benefit: benefitFor(body, paysByCard(account)).benefit ?? null,
  });

  /** Nobody has bought there yet whose price could be known. */
  const fromCard = ({ card_price }: CardBenefitBody): CardBenefitAnswer => ({
    total: card_price > 0 ? card_price : null,
    est: 'card',
  });

  const calls: Area = {
    own: {
      [`POST ${PATHS.autoModels}`]: ({ account, body }) => models(account, body),
      [`POST ${PATHS.autoPage}`]: ({ account, body }) => judgePage(body, paysByCard(account)),
      [`POST ${PATHS.autoBenefit}`]: ({ account, body }) => benefit(account, body),
      [`POST ${PATHS.autoCandidates}`]: ({ body }) => likely(body),
      [`POST ${PATHS.autoPictureText}`]: ({ body }) => textInPictures(body),
      [`POST ${PATHS.autoCardBenefit}`]: ({ body }) => fromCard(body),
    },
  };
  return { calls };
};

/** Tells from the texts and figures of a mall's page which model it shows and what that really costs. */
import {
  type DetectAnswer,
  type DetectBody,
  type MatchModelAnswer,
  type MatchModelBody,
  type ModelsByNameAnswer,
  type ModelsByNameBody,
  PATHS,
} from '../../app/contract/server.ts';
import type { MarketGood } from '../catalogue.ts';
import { cm29Benefit, type Judged, musinsaBenefit, shownBenefit } from './benefits.ts';
import { type Account, type Area, Refusal } from './call.ts';
import type { SettingsOffice } from './settings.ts';

/** The catalogue is large, and a world in which nobody asks for it does without. */
const models = () => import('./models.ts');

const MOST = 8;
const MOST_CARDS = 80;

export const benefitFor = (body: MatchModelBody, payDiscount: boolean): Judged => {
  const { benefit_error, raw, raw29, shown, sale_price } = body;
  if (raw) return musinsaBenefit(raw as Parameters<typeof musinsaBenefit>[0], payDiscount);
  if (raw29) return cm29Benefit(raw29 as Parameters<typeof cm29Benefit>[0]);
  if (benefit_error) return { benefit_status: benefit_error as Judged['benefit_status'] };
  if (shown) return shownBenefit(body, payDiscount);
  // Where a mall knows no benefits, its price is the price.
  return sale_price
    ? { benefit: { total: sale_price, sale_price, lines: [] }, benefit_status: 'ok' }
    : { benefit_status: 'none' };
};

type Model = Omit<MatchModelAnswer, keyof Judged>;

const one = ({ model, brand }: MarketGood): Model => ({ model_no: model, brand });

/** By the colours, where nothing but the colour tells them apart. */
const several = (goods: MarketGood[], areColours: boolean): Model => {
  const found = goods.slice(0, MOST);
  const colours = found.map(({ model, name }) => [model, name.split(' ').at(-1)!]);
  return {
    model_no: null,
    brand: found[0]!.brand,
    models: found.map(({ model }) => model),
    ...(areColours && { model_colors: Object.fromEntries(colours) }),
  };
};

const isFamily = ([first, ...others]: MarketGood[]) => {
  const stem = ({ brand, name }: MarketGood) => brand + name.split(' ').slice(0, -1).join(' ');
  return others.every(good => stem(good) === stem(first!));
};

export const modelFor = async (body: Partial<MatchModelBody>): Promise<Model> => {
  const { statedIn, coloursOf, unknownIn, named, searchWords } = await models();
  const { name = '', brand_name = '', style_no_raw = '', texts = [], options = [] } = body;
  const stated = [style_no_raw, ...texts];

  const inOptions = statedIn(options);
  if (inOptions.length > 1) return several(inOptions, false);
  for (const place of [stated, [name]]) {
    const goods = statedIn(place);
    if (goods.length > 1) return several(goods, isFamily(goods));
    if (goods[0]) return one(goods[0]);
  }

  const colours = coloursOf([...stated, name]);
  const offered = colours.filter(good =>
    options.some(option => option.includes(good.name.split(' ').at(-1)!)),
  );
  if (offered.length === 1) return one(offered[0]!);
  if (colours.length) return several(offered.length ? offered : colours, true);

  const unknown = unknownIn([style_no_raw && `품번 : ${style_no_raw}`, ...texts]); // noi18n
  if (unknown) return { model_no: unknown };
  const good = inOptions[0] ?? named(brand_name, name);
  if (good?.model) return one(good);
  return { model_no: null, brand: good?.brand, search_query: searchWords(brand_name, name) || undefined };
};

export const matchingOffice = ({ sourcing }: SettingsOffice) => {
  const match = async (account: Account, body: MatchModelBody): Promise<MatchModelAnswer> => ({
    ...(await modelFor(body)),
    ...benefitFor(body, sourcing(account).pay_discount !== false),
  });

  const byNames = async ({ brand_name, names }: ModelsByNameBody): Promise<ModelsByNameAnswer> => {
    const { statedIn, named } = await models();
    return { models: names.map(name => (statedIn([name])[0] ?? named(brand_name, name))?.model || null) };
  };

  /** Only by numbers: nobody has looked at the product yet who could correct a guess. */
  const detect = async ({ cards }: DetectBody): Promise<DetectAnswer> => {
    if (!Array.isArray(cards) || cards.length > MOST_CARDS) {
      throw new Refusal(400, 'BAD_CARDS', '상품 카드를 다시 보내 주세요.');
    }
    const { statedIn } = await models();
    const results = cards.map(({ key, texts }) => {
      const goods = statedIn(texts);
      return [key, { model_no: goods.length === 1 ? goods[0]!.model : null }];
    });
    return { results: Object.fromEntries(results) };
  };

  const calls: Area = {
    own: {
      [`POST ${PATHS.matchModel}`]: ({ account, body }) => match(account, body),
      [`POST ${PATHS.modelsByName}`]: ({ body }) => byNames(body),
      [`POST ${PATHS.detectModels}`]: ({ body }) => detect(body),
    },
  };
  return { calls };
};

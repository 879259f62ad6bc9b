/** The parts that read a product, in an engine whose malls and server give what a test hands them. */
import type { AutoItem } from '../../app/contract/page.ts';
import { makeBenefits } from '../../app/src/auto/benefits.ts';
import { makeHead } from '../../app/src/auto/head.ts';
import { makePages } from '../../app/src/auto/pages.ts';
import type { Engine, Pacing, Splits } from '../../app/src/auto/parts.ts';
import { advance } from '../../app/src/core/clock.ts';
import * as mall from '../../app/src/mall/index.ts';
import type { PageRead } from '../../app/src/mall/page-reader.ts';
import { anEngine } from './an-engine.ts';

export const anItem = (given: Partial<AutoItem>): AutoItem => ({
  no: '1',
  url_i: 0,
  platform: 'musinsa',
  status: 'wait',
  at: '',
  ...given,
});

export const aPage = (given: Partial<PageRead>): PageRead => ({
  ok: true,
  ms: 5,
  url: 'https://mall.example/1',
  name: '덩크 로우',
  brand_name: '나이키',
  sale: 100_000,
  shown: [{ label: '최대혜택가', amount: 90_000, text: '' }],
  texts: [],
  rows: [],
  seller: [],
  pays: [],
  options: [],
  thumb: '',
  login_needed: false,
  text: '',
  deal: [],
  marks: [],
  media: { imgs: [], frames: [] },
  ...given,
});

/** Answers one after the other; the last one stays. */
export const inTurn = <T>(...answers: T[]) => {
  let at = 0;
  return () => answers[Math.min(at++, answers.length - 1)]!;
};

type Reader = () => unknown;
export interface Given {
  ns?: Engine['ns'];
  cache?: Record<string, unknown>;
  /** By the reader's name. */
  reads?: Partial<Record<'basic' | 'page' | 'shown' | 'musinsa', Reader>>;
  /** By path. */
  server?: Record<string, (body: unknown) => unknown>;
  local?: string;
  relogin?: boolean;
}

export const aProduct = ({ ns = '', cache = {}, reads = {}, server = {}, local, relogin = false }: Given) => {
  const one = anEngine({}, ns);
  const { engine, services } = one;
  /** What was read, asked, split and reported, in its order. */
  const did: string[] = [];
  const bodies: Record<string, unknown>[] = [];
  const held = new Map(Object.entries(cache));
  const read = (name: keyof typeof reads) => async () => {
    did.push(`read ${name}`);
    return reads[name]!();
  };

  Object.assign(services, {
    ask: async (_: string, path: string, body: Record<string, unknown>) => {
      did.push(`ask ${path.split('/').at(-1)}`);
      bodies.push(body);
      return server[path]?.(body) ?? {};
    },
    cache: {
      get: (kind: string, key: string) => held.get(`${kind} ${key}`) ?? null,
      put: (kind: string, key: string, value: unknown) => void held.set(`${kind} ${key}`, value),
      drop: () => {},
    },
    mall: {
      ...mall,
      musinsaStock: { readBasic: read('basic') },
      cm29: { readBasic: read('basic') },
      readMusinsa: read('musinsa'),
      readShown: read('shown'),
      pageReader: { ...mall.pageReader, readItem: read('page') },
    },
    market: {
      nameOf: (_: string, number: string) => (number === '78' ? { model: 'DD1391-200' } : {}),
      localModelOf: () => local ?? null,
      isPseudo: (model: string) => model.startsWith('KREAM-'),
      rememberPoizonKey: (model: string, words: string) => void did.push(`poizon ${model}: ${words}`),
    },
  });
  const pacing: Partial<Pacing> = {
    srcStep: (_, step) => step(),
    relogin: async () => {
      did.push('log in');
      return relogin;
    },
    report: async (platform, kind) => {
      did.push(`${platform} ${kind}`);
      return { action: 'go_on' };
    },
  };
  const splits: Partial<Splits> = {
    deal: (_, products) => {
      did.push(`deal ${products.length}`);
      return products.length - 1;
    },
    models: (_, models) => {
      did.push(`models ${models}`);
      return models.length;
    },
    colours: async (_, partial) => {
      did.push(`colours ${partial}`);
      return null;
    },
    siblings: (_, siblings) => {
      did.push(`siblings ${siblings.length}`);
      return siblings.length;
    },
  };
  Object.assign(engine, { pacing, splits });
  engine.head = makeHead(engine);
  engine.pages = makePages(engine);
  engine.benefits = makeBenefits(engine);

  /** Moves the clock until the task is done. */
  const settled = async <T>(task: Promise<T>): Promise<T> => {
    let isDone = false;
    task.then(
      () => (isDone = true),
      () => (isDone = true),
    );
    for (let turn = 0; !isDone && turn < 100; turn++) await advance(1000);
    return task;
  };
  return { ...one, did, bodies, held, settled };
};

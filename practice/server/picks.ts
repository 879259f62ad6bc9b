/** What users have chosen for a mall's product or for a model. What a few of them agree on holds for all. */
import {
  type ModelMapAnswer,
  type ModelMapBody,
  PATHS,
  type PickBody,
  type PickedAnswer,
  type PickKind,
  type PicksAnswer,
  type RemapBody,
  type ResolveAnswer,
  type ResolveBody,
  type SharedPickBody,
  type UnmapAnswer,
} from '../../app/contract/server.ts';
import { type Account, type Area, type Office, Refusal } from './call.ts';

const KINDS: PickKind[] = ['kream', 'poizon', 'q', 'model'];
const LISTINGS: PickKind[] = ['kream', 'poizon', 'q'];
const isShort = (value: unknown) => typeof value === 'string' && value.length <= 25;
const bad = () => new Refusal(400, 'BAD_PICK', '고른 값을 확인해 주세요.');

/** Malls that programs call by another name where they file their products. */
const FILED: Record<string, string> = { kolonmall: 'kolon', cjonstyle: 'cjon' };
export const filedAs = (mall: string) => FILED[mall] ?? mall;

/** So many have to agree. */
const ENOUGH = 3;

/** One vote for each account, by its address. */
type Votes = Map<string, string>;

const ballots =
  (held: Map<string, Votes>) =>
  (...subject: string[]): Votes => {
    const key = subject.join('\n');
    if (!held.has(key)) held.set(key, new Map());
    return held.get(key)!;
  };

/** What most have chosen, and how many; nothing while two are level. */
const leading = (votes: Votes): { value: string; count: number } | null => {
  const counts = Map.groupBy(votes.values(), value => value);
  const [first, second] = [...counts].toSorted(([, one], [, other]) => other.length - one.length);
  if (!first || first[1].length === second?.[1].length) return null;
  return { value: first[0], count: first[1].length };
};

const confirmed = (votes: Votes) => {
  const lead = leading(votes);
  return lead && lead.count >= ENOUGH ? lead.value : null;
};

export const pickOffice = ({ record }: Office) => {
  const { products, models } = record('picks', () => ({
    products: new Map<string, Votes>(),
    models: new Map<string, Votes>(),
  }));
  const forProduct = ballots(products);
  const forModel = ballots(models);

  /** The user's own choice, else that of all. */
  const holding = (votes: Votes, { email }: Account): { value: string; status: string } | null => {
    const [own, all] = [votes.get(email), confirmed(votes)];
    if (own) return { value: own, status: own === all ? 'confirmed' : 'mine' };
    return all ? { value: all, status: 'confirmed' } : null;
  };

  const picks = (account: Account, product: string): PicksAnswer =>
    Object.fromEntries(
      KINDS.flatMap(kind => {
        const held = holding(forProduct(product, kind), account);
        return held ? [[kind, held]] : [];
      }),
    );

  const vote = (account: Account, product: string, kind: PickKind, value: string) => {
    const votes = forProduct(product, kind);
    if (value) votes.set(account.email, value);
    else votes.delete(account.email);
    return holding(votes, account);
  };

  const pick = (account: Account, product: string, { kind, value }: PickBody): PickedAnswer => {
    if (!LISTINGS.includes(kind) || !isShort(value)) throw bad();
    return { status: vote(account, product, kind, value)?.status };
  };

  /** What he has chosen on the markets was of the other model. */
  const dropListings = ({ email }: Account, product: string) => {
    for (const kind of LISTINGS) forProduct(product, kind).delete(email);
  };

  const remap = (account: Account, product: string, { model_no }: RemapBody): ModelMapAnswer => {
    if (!model_no || !isShort(model_no)) throw bad();
    dropListings(account, product);
    const held = vote(account, product, 'model', model_no);
    return { model_no, status: held?.status === 'confirmed' ? held.status : 'mine' };
  };

  const unmap = (account: Account, product: string): UnmapAnswer => {
    dropListings(account, product);
    const held = vote(account, product, 'model', '');
    return { model: held && { value: held.value } };
  };

  const resolve = (model: string, { platform, candidates }: ResolveBody): ResolveAnswer => {
    const offered = candidates.map(({ value }) => value);
    const votes = [...forModel(model, platform)].filter(([, value]) => offered.includes(value));
    const lead = leading(new Map(votes));
    if (!lead) return { status: 'default', value: offered[0] };
    return { status: lead.count >= ENOUGH ? 'confirmed' : 'shared', value: lead.value };
  };

  const product = `${PATHS.sourcePicks}{mall}/{no}`;
  const model = `${PATHS.sharedPick}{model}`;
  const calls: Area = {
    own: {
      [product]: ({ account }, { mall, no }) => picks(account, `${mall}/${no}`),
      [`PUT ${product}`]: ({ account, body }, { mall, no }) =>
        ('model_no' in body ? remap : pick)(account, `${mall}/${no}`, body),
      [`DELETE ${product}`]: ({ account }, { mall, no }) => unmap(account, `${mall}/${no}`),
      [`POST ${PATHS.autoModelMap}`]: ({ account, body }) => {
        const { platform, key } = body as ModelMapBody;
        return remap(account, `${filedAs(platform)}/${key}`, body);
      },
      [`PUT ${model}`]: ({ account, body }, named) => {
        const { platform, value } = body as SharedPickBody;
        forModel(named.model!, platform).set(account.email, value);
        return { ok: true };
      },
      [`POST ${model}/resolve`]: ({ body }, named) => resolve(named.model!, body),
    },
  };
  return { calls, picks };
};

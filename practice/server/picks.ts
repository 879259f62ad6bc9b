/** What users have chosen for a mall's product or for a model. What a few of them agree on holds for all. */
import {
  type ModelMapAnswer,
  type ModelMapBody,
  PATHS,
  type PickBody,
  type PickedAnswer,
  type PickKind,
  type PicksAnswer,
  type ResolveAnswer,
  type ResolveBody,
  type SharedPickBody,
} from '../../app/contract/server.ts';
import { type Account, type Area, Refusal } from './call.ts';

const KINDS: PickKind[] = ['kream', 'poizon', 'q', 'model'];
const LISTINGS: PickKind[] = ['kream', 'poizon', 'q'];
/** Malls that programs call by another name where they file their products. */
const FILED: Record<string, string> = { kolonmall: 'kolon', cjonstyle: 'cjon' };
/** So many have to agree. */
const ENOUGH = 3;

/** One vote for each account, by its address. */
type Votes = Map<string, string>;

const ballots = () => {
  const held = new Map<string, Votes>();
  return (...subject: string[]): Votes => {
    const key = subject.join('\n');
    if (!held.has(key)) held.set(key, new Map());
    return held.get(key)!;
  };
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

export const pickOffice = () => {
  const forProduct = ballots();
  const forModel = ballots();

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

  const pick = (account: Account, product: string, { kind, value }: PickBody): PickedAnswer => {
    if (!KINDS.includes(kind) || typeof value !== 'string' || value.length > 25) {
      throw new Refusal(400, 'BAD_PICK', '고른 값을 확인해 주세요.');
    }
    const votes = forProduct(product, kind);
    if (value) votes.set(account.email, value);
    else votes.delete(account.email);
    // What he has chosen on the markets was of the other model.
    if (kind === 'model') for (const other of LISTINGS) forProduct(product, other).delete(account.email);
    const held = holding(votes, account);
    return { status: held?.status, ...(kind === 'model' && { model: held?.value }) };
  };

  const mapModel = (account: Account, { platform, key, model_no }: ModelMapBody): ModelMapAnswer => {
    const { status } = pick(account, `${FILED[platform] ?? platform}/${key}`, {
      kind: 'model',
      value: model_no,
    });
    return { model_no, status: status === 'confirmed' ? status : 'mine' };
  };

  const resolve = (model: string, { platform, candidates }: ResolveBody): ResolveAnswer => {
    const offered = candidates.map(({ value }) => value);
    const votes = [...forModel(model, platform)].filter(([, value]) => offered.includes(value));
    const lead = leading(new Map(votes));
    if (!lead) return { status: 'default' };
    return { status: lead.count >= ENOUGH ? 'confirmed' : 'shared', value: lead.value };
  };

  const product = `${PATHS.sourcePicks}{mall}/{no}`;
  const model = `${PATHS.sharedPick}{model}`;
  const calls: Area = {
    own: {
      [product]: ({ account }, { mall, no }) => picks(account, `${mall}/${no}`),
      [`PUT ${product}`]: ({ account, body }, { mall, no }) => pick(account, `${mall}/${no}`, body),
      [`POST ${PATHS.autoModelMap}`]: ({ account, body }) => mapModel(account, body),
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

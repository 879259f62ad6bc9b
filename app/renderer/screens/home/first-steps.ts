/** What a newcomer does first. It goes once everything is done. */
import { whenBack } from '../../frame/health.ts';
import { CRED_ONLY } from '../../frame/links.ts';
import { recall, remember } from '../../frame/memory.ts';
import { $, api, atLogout, S } from '../../frame/state.ts';

/** Unknown until the server has answered for the first time on this computer. */
let feesSet: boolean | undefined;
const KEY = 'jwFeesSet:';

function known(): boolean | undefined {
  const kept = recall(KEY + S.auth.email);
  return kept === null ? undefined : kept === 'yes';
}

/** So that the next time nothing has to make way for this card while it waits for the server. */
function note(isSet: boolean): void {
  feesSet = isSet;
  remember(KEY + S.auth.email, isSet ? 'yes' : 'no');
}

export function bindFirstSteps(): void {
  api.onLinks(paint);
  atLogout(() => {
    feesSet = undefined;
  });
}

export async function showFirstSteps(): Promise<void> {
  feesSet ??= known();
  paint();
  if (feesSet) return;
  const { email } = S.auth;
  const reply = await api.feesGet();
  if (S.auth.email !== email) return;
  if (reply.ok) note(reply.feeReady);
  else whenBack(showFirstSteps);
  paint();
}

function paint(): void {
  const linked = S.links.some(({ id, state }) => state === 'linked' && !CRED_ONLY.has(id));
  $('firstSteps').hidden = linked && feesSet !== false;
  paintStep('stepLink', linked, !linked);
  paintStep('stepFees', feesSet === true, linked);
}

/** The next step has the button that stands out. */
function paintStep(id: string, done: boolean, next: boolean): void {
  const step = $(id);
  step.classList.toggle('done', done);
  step.querySelector('button')!.classList.toggle('pri', next && !done);
}

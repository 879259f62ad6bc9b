/** What a newcomer does first. It goes once everything is done. */
import { CRED_ONLY } from '../../frame/links.ts';
import { $, api, S } from '../../frame/state.ts';

/** Unknown until the server has answered. */
let feesSet: boolean | undefined;

export function bindFirstSteps(): void {
  api.onLinks(paint);
  api.onAuth(({ loggedIn }) => {
    if (!loggedIn) feesSet = undefined;
  });
}

export async function showFirstSteps(): Promise<void> {
  paint();
  if (feesSet) return;
  const { email } = S.auth;
  const reply = await api.feesGet();
  if (S.auth.email !== email) return;
  if (reply.ok) feesSet = reply.feeReady;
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

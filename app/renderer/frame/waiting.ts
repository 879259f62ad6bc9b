/** Waiting for an answer: what was pressed shows it, and a slow answer is spoken of. */
import { isServerAway } from './health.ts';
import { toast } from './messages.ts';
import { $ } from './state.ts';

const SLOW_MS = 2500;
const SLOW = '답이 늦어지고 있어요. 조금만 기다려 주세요.';
/** Longer than any request is given. */
const STAYS_MS = 600_000;

/**
 * The pressed button, or its id, turns a ring until the answer is there. It keeps the focus and takes no further
 * press; Enter in its form does nothing either.
 */
export const whileBusy = <Reply>(pressed: string | HTMLElement, answer: Promise<Reply>): Promise<Reply> =>
  whileChoosing(pressed, patiently(answer));

/** The same where the user is asked for a file first: he may take his time. */
export async function whileChoosing<Reply>(
  pressed: string | HTMLElement,
  answer: Promise<Reply>,
): Promise<Reply> {
  const button = typeof pressed === 'string' ? $(pressed) : pressed;
  button.ariaBusy = 'true';
  try {
    return await answer;
  } finally {
    button.ariaBusy = null;
  }
}

/** For what the user waits for without having pressed a button. */
export async function patiently<Reply>(answer: Promise<Reply>): Promise<Reply> {
  let takeBack = () => {};
  const slow = setTimeout(async () => {
    takeBack = toast(SLOW, STAYS_MS);
    // Then a bar says what is the matter, and patience would not help.
    if (await isServerAway()) takeBack();
  }, SLOW_MS);
  try {
    return await answer;
  } finally {
    clearTimeout(slow);
    takeBack();
  }
}

export function bindWaiting(): void {
  // Enter in a field presses its form's button, too.
  const refuse = (event: MouseEvent) => {
    const pressed = event.target as Element;
    const isWaiting = pressed.closest('button[aria-busy=true]');
    // The next entry takes the place of one that goes, and a question that of its button: the second press of a double
    // click is meant for neither.
    const isAgain = event.detail > 1 && pressed.closest('button[data-removes]');
    if (!isWaiting && !isAgain) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  document.addEventListener('click', refuse, { capture: true });
}

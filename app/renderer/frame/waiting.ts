import { $ } from './state.ts';

/** The button can't be pressed again before its request is answered. */
export async function whileOff<Reply>(buttonId: string, answer: Promise<Reply>): Promise<Reply> {
  const button = $<HTMLButtonElement>(buttonId);
  button.disabled = true;
  const reply = await answer;
  button.disabled = false;
  return reply;
}

/** A user in front of a login window. */
import { DEMO } from '../../practice/world.ts';

/** In the page: does what a person does there next; true when that was all. */
const goOn = (user: string, password: string) => {
  const controls = document.querySelectorAll<HTMLInputElement>('main form :is(input, button, a)');
  const shown = [...controls].filter(control => control.checkVisibility());
  const secret = shown.find(({ type }) => type === 'password');
  if (!secret) {
    shown.find(({ localName }) => localName !== 'input')?.click();
    return false;
  }
  const type = (field: HTMLInputElement, text: string) => {
    field.value = text;
    for (const key of text) field.dispatchEvent(new KeyboardEvent('keyup', { key, bubbles: true }));
  };
  type(shown.find(({ type }) => type === 'text' || type === 'email')!, user);
  type(secret, password);
  secret.form!.requestSubmit();
  return true;
};

/** Goes on until the login is sent, a step a call; `run` runs a script in the login window. */
export const userLogin = (run: (script: string) => Promise<boolean>, user = 'me@pelvane.kr') => {
  const script = `(${goOn})(${JSON.stringify(user)}, ${JSON.stringify(DEMO.password)})`;
  let isSent = false;
  return async () => {
    if (!isSent) isSent = await run(script).catch(() => false);
  };
};

/** Gives a password field an eye to look at what was typed, and a warning when Caps Lock is on. */
import { el } from './state.ts';

export function decoratePassword(input: HTMLInputElement, label = '비밀번호'): void {
  const wrapper = el('span', 'pw');
  input.replaceWith(wrapper);
  const eye = el('button', 'pw-eye');
  eye.type = 'button';
  eye.dataset.label = label;
  eye.dataset.type = input.type;
  const icon = el('i');
  icon.ariaHidden = 'true';
  eye.append(icon);
  const capsTip = el('span', 'msg warn', 'Caps Lock이 켜져 있어요');
  capsTip.role = 'status';
  capsTip.hidden = true;
  wrapper.append(input, eye, capsTip);

  reveal(eye, input.type);
  eye.addEventListener('click', () => {
    reveal(eye, input.type === 'password' ? 'text' : 'password');
    input.focus();
  });

  const watchCaps = (event: KeyboardEvent) => {
    // The browser sends some that tell nothing of it, when it fills in a password.
    if (event.getModifierState) capsTip.hidden = !event.getModifierState('CapsLock');
  };
  input.addEventListener('keydown', watchCaps);
  input.addEventListener('keyup', watchCaps);
  input.addEventListener('blur', () => (capsTip.hidden = true));
}

/** Puts every eye back as it was, so that the next password is not typed in the clear. */
export function hidePasswords(): void {
  for (const eye of document.querySelectorAll<HTMLElement>('.pw-eye')) reveal(eye, eye.dataset.type!);
}

/** What was typed and not sent is not for whoever comes next. */
export function emptyPasswords(): void {
  hidePasswords();
  for (const field of document.querySelectorAll<HTMLInputElement>('input[type=password]')) field.value = '';
}

/** The same for all other fields, so that no screen can forget one. */
export function emptyFields(): void {
  for (const field of document.querySelectorAll<HTMLInputElement | HTMLTextAreaElement>(
    'input[id], textarea[id], .pw > input',
  )) {
    if (
      !/^(text|search|email|tel|url|number|textarea)$/.test(field.type) ||
      field.value === field.defaultValue
    )
      continue;
    field.value = field.defaultValue;
    field.dispatchEvent(new Event('input', { bubbles: true }));
  }
}

function reveal(eye: HTMLElement, type: string): void {
  eye.parentElement!.querySelector('input')!.type = type;
  const shown = type === 'text';
  eye.querySelector('i')!.className = shown ? 'i i-eye-off' : 'i i-eye';
  eye.ariaLabel = `${eye.dataset.label} ${shown ? '숨기기' : '보기'}`;
  eye.ariaPressed = String(shown);
  eye.title = shown ? '숨기기' : '보이기';
}

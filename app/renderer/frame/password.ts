/** Gives a password field an eye to look at what was typed, and a warning when Caps Lock is on. */
import { el } from './state.ts';

export function decoratePassword(input: HTMLInputElement, label = '비밀번호'): void {
  const wrapper = el('span', 'pw');
  input.replaceWith(wrapper);
  const eye = el('button', 'pw-eye');
  eye.type = 'button';
  const icon = el('i');
  icon.ariaHidden = 'true';
  eye.append(icon);
  const capsTip = el('span', 'msg warn', 'Caps Lock이 켜져 있어요');
  capsTip.role = 'status';
  capsTip.hidden = true;
  wrapper.append(input, eye, capsTip);

  const paint = () => {
    const shown = input.type === 'text';
    icon.className = shown ? 'i i-eye-off' : 'i i-eye';
    eye.ariaLabel = `${label} ${shown ? '숨기기' : '보기'}`;
    eye.ariaPressed = String(shown);
  };
  paint();
  eye.addEventListener('click', () => {
    input.type = input.type === 'password' ? 'text' : 'password';
    paint();
    input.focus();
  });

  const watchCaps = (event: KeyboardEvent) => {
    capsTip.hidden = !event.getModifierState('CapsLock');
  };
  input.addEventListener('keydown', watchCaps);
  input.addEventListener('keyup', watchCaps);
  input.addEventListener('blur', () => (capsTip.hidden = true));
}

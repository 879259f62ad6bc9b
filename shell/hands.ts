import type { Page } from './types.ts';

const KEY_CODES: Record<string, number> = {
  Backspace: 8,
  Tab: 9,
  Enter: 13,
  Escape: 27,
  ArrowLeft: 37,
  ArrowUp: 38,
  ArrowRight: 39,
  ArrowDown: 40,
  Delete: 46,
};

/** Runs in the page: a key for the field that the page itself has focused, with what the key would do there. */
function pressWithin(key: string, keyCode: number) {
  const field = (document.activeElement ?? document.body) as HTMLInputElement;
  const detail = { key, code: key, keyCode, which: keyCode, bubbles: true, cancelable: true };
  const free = field.dispatchEvent(new KeyboardEvent('keydown', detail));
  if (free && key === 'Enter') {
    field.dispatchEvent(new KeyboardEvent('keypress', detail));
    if (field.tagName !== 'TEXTAREA') field.form?.requestSubmit();
  }
  if (free && key === 'Backspace') document.execCommand('delete');
  if (free && key === 'Tab') {
    const stops = [
      ...document.querySelectorAll<HTMLElement>('a, button, input, select, textarea, [tabindex]'),
    ];
    const open = stops.filter(
      stop => stop.tabIndex >= 0 && !stop.matches(':disabled') && stop.checkVisibility(),
    );
    (open[open.indexOf(field) + 1] ?? open[0])?.focus();
  }
  field.dispatchEvent(new KeyboardEvent('keyup', detail));
}

/** Runs in the page: a click on what lies at that point. */
function clickWithin(x: number, y: number) {
  const element = document.elementFromPoint(x, y) as HTMLElement | null;
  const detail = { clientX: x, clientY: y, bubbles: true, cancelable: true, composed: true, button: 0 };
  element?.dispatchEvent(new PointerEvent('pointerdown', detail));
  element?.dispatchEvent(new MouseEvent('mousedown', detail));
  element?.closest<HTMLElement>('input, textarea, select, button, a, [tabindex]')?.focus();
  element?.dispatchEvent(new PointerEvent('pointerup', detail));
  element?.dispatchEvent(new MouseEvent('mouseup', detail));
  element?.click();
}

/** Keys and clicks for a page that works while the user types elsewhere: they reach its own fields alone. */
export class Hands {
  readonly #page: Pick<Page, 'run' | 'focus'>;
  /** Nobody types in its window: there they may be real. */
  readonly #areReal: boolean;
  readonly #send: (method: string, params: object) => Promise<unknown>;

  constructor(
    page: Pick<Page, 'run' | 'focus'>,
    areReal: boolean,
    send: (method: string, params: object) => Promise<unknown>,
  ) {
    this.#page = page;
    this.#areReal = areReal;
    this.#send = send;
  }

  async type(text: string) {
    if (this.#areReal) {
      await this.#page.focus();
      await this.#send('Input.insertText', { text });
      return;
    }
    // Keys would go to wherever the user is typing; this reaches the page's own field alone.
    await this.#page.run((value: string) => void document.execCommand('insertText', false, value), {
      args: [text],
    });
  }

  async press(key: string) {
    const code = KEY_CODES[key] ?? 0;
    // A real Tab behind the last field goes on to the window itself, which then comes to the front.
    if (this.#areReal && key !== 'Tab') {
      await this.#page.focus();
      const detail = { key, code: key, windowsVirtualKeyCode: code, nativeVirtualKeyCode: code };
      const text = key === 'Enter' ? '\r' : undefined;
      await this.#send('Input.dispatchKeyEvent', { type: text ? 'keyDown' : 'rawKeyDown', text, ...detail });
      await this.#send('Input.dispatchKeyEvent', { type: 'keyUp', ...detail });
      return;
    }
    await this.#page.run(pressWithin, { args: [key, code] });
  }

  async click(x: number, y: number) {
    if (this.#areReal) {
      for (const type of ['mousePressed', 'mouseReleased']) {
        await this.#send('Input.dispatchMouseEvent', { type, x, y, button: 'left', clickCount: 1 });
      }
      return;
    }
    await this.#page.run(clickWithin, { args: [x, y], gesture: true });
  }
}

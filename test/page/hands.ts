/** What a person does and sees in the program's own page. */
import type { RunningApp } from '../app.ts';

/**
 * Puts ids and values into page scripts as quoted literals, so quotes or line breaks in them
 * cannot end the string early.
 */
const json = JSON.stringify;

export const handsOn = (app: RunningApp) => {
  // The expression becomes the body of an arrow function: a plain one gives its value back, one in
  // braces runs as statements and gives nothing. An unknown id makes `element` null, and the call
  // fails.
  const of = <T>(id: string, expression: string) =>
    app.ui<T>(`(element => ${expression})(document.getElementById(${json(id)}))`);
  return {
    press: (id: string) => of(id, 'element.click()'),
    /** Into fields, by their ids. */
    fill: async (values: Record<string, string>) => {
      // Fields are filled one after another. Setting a value by script fires no event, so `input`
      // is sent by hand for the page to notice.
      for (const [id, value] of Object.entries(values)) {
        await of(
          id,
          `{ element.value = ${json(value)}; element.dispatchEvent(new Event('input', { bubbles: true })); }`,
        );
      }
    },
    valueIn: (id: string) => of<string>(id, 'element.value'),
    /** Empty while it is out of sight. */
    textOf: (id: string) => of<string>(id, `element.checkVisibility() ? element.innerText : ''`),
    shown: (id: string) => of<boolean>(id, 'element.checkVisibility()'),
    ...realHands(app),
  };
};

interface Input {
  method?: string;
  type: string;
  [detail: string]: unknown;
}

/** The user's own mouse and keys, which a page can tell from a script's. */
const realHands = (app: RunningApp) => {
  // Within the callback `app` is the one handed in, not the outer RunningApp, and the inputs come
  // as its second argument.
  const send = (inputs: Input[]) =>
    app.inside(async ({ app }, inputs) => {
      const { browser } = app.connection;
      type Targets = { targetInfos: { targetId: string; url: string }[] };
      const { targetInfos } = await browser.send<Targets>('Target.getTargets');
      const page = await browser.attach(targetInfos.find(({ url }) => url.endsWith('/index.html'))!.targetId);
      // Each input is awaited before the next, so a press cannot be overtaken by its release.
      // Mouse events leave `method` out and get the default.
      for (const { method = 'Input.dispatchMouseEvent', ...input } of inputs) await page.send(method, input);
    }, inputs);
  const middleOf = (selector: string) =>
    app.ui<[number, number]>(`(({ x, y, width, height }) => [x + width / 2, y + height / 2])(
      document.querySelector(${json(selector)}).getBoundingClientRect())`);
  const mouse = (type: string, x: number, y: number): Input => {
    // `buttons` tells what is still down after the event: the left one while pressing and moving,
    // none after release.
    const buttons = type === 'mouseReleased' ? 0 : 1;
    return { type, x, y, button: 'left', buttons, clickCount: 1 };
  };
  return {
    drag: async (selector: string, dx = 0, dy = 0) => {
      const [x, y] = await middleOf(selector);
      // Without a distance there is no move, and the drag is a plain click on the middle.
      const moves = dx || dy ? [mouse('mouseMoved', x + dx, y + dy)] : [];
      await send([mouse('mousePressed', x, y), ...moves, mouse('mouseReleased', x + dx, y + dy)]);
    },
    write: (text: string) =>
      send([...text].map(text => ({ method: 'Input.dispatchKeyEvent', type: 'char', text }))),
    /** So long that it is typed three times. */
    hold: (key: string) => {
      const text = key === 'Enter' ? '\r' : key;
      const down = {
        method: 'Input.dispatchKeyEvent',
        type: 'keyDown',
        key,
        code: key.trim() || 'Space',
        text,
      };
      const windowsVirtualKeyCode = text.charCodeAt(0);
      // The first is a fresh press and the other two are marked as repeats, as from a key kept
      // down.
      const held = [false, true, true].map(autoRepeat => ({ ...down, windowsVirtualKeyCode, autoRepeat }));
      return send([...held, { ...down, windowsVirtualKeyCode, type: 'keyUp', text: undefined }]);
    },
    // A raw key-down carries no text, so this suits arrows and shortcuts but writes nothing into a
    // field.
    key: (key: string, code = key, modifiers = 0) =>
      send(
        ['rawKeyDown', 'keyUp'].map(type => ({
          method: 'Input.dispatchKeyEvent',
          type,
          key,
          code,
          modifiers,
        })),
      ),
  };
};

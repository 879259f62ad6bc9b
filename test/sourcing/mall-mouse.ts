/** The user's real mouse in the mall view. */
import type { RunningApp } from '../app.ts';

export const mouseIn = (app: RunningApp) => {
  const click = (x: number, y: number) =>
    app.inside(
      async ({ views }, x, y) => {
        const mouse = await views.siteView()!.protocol();
        for (const type of ['mousePressed', 'mouseReleased']) {
          await mouse.send('Input.dispatchMouseEvent', { type, x, y, button: 'left', clickCount: 1 });
        }
        await mouse.detach();
      },
      x,
      y,
    );
  const middleOf = (selector: string) =>
    app.site<[number, number]>(`(({ x, y, width, height }) => [x + width / 2, y + height / 2])(
      document.querySelector(${JSON.stringify(selector)}).getBoundingClientRect())`);
  return { click, middleOf };
};

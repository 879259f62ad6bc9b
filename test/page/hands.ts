/** What a person does and sees in the program's own page. */
import type { RunningApp } from '../app.ts';

const json = JSON.stringify;

export const handsOn = (app: RunningApp) => {
  const of = <T>(id: string, expression: string) =>
    app.ui<T>(`(element => ${expression})(document.getElementById(${json(id)}))`);
  return {
    press: (id: string) => of(id, 'element.click()'),
    /** Into fields, by their ids. */
    fill: async (values: Record<string, string>) => {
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
  };
};

/**
 * What the portal's pages are drawn with. Everything in this folder travels into the browser as its own source text,
 * so each function stands alone and gets what it needs of the others handed in.
 */
import type { signOf } from './sign.ts';

export interface Money {
  money: { amount: number };
  amountText: string;
}
type Child = Node | string | number | null | undefined | false;

export const makeKit = (sign: typeof signOf) => {
  /** After a redesign the frame and all data come with other names; what is drawn here follows them. */
  const root = document.querySelector<HTMLElement>('main > [id$="root"]')!;
  const prefix = root.id.replace('root', '');
  const named = (name: string) => prefix + name;
  const unprefixed = (_: string, value: unknown) =>
    prefix && value && typeof value === 'object' && !Array.isArray(value)
      ? Object.fromEntries(Object.entries(value).map(([key, inner]) => [key.replace(/V2$/, ''), inner]))
      : value;

  /** `el('td.ant-table-cell', { onclick }, 'text')`: properties where the element has them, else attributes. */
  const el = (what: string, facts: Record<string, unknown> = {}, ...children: Child[]): HTMLElement => {
    const [tag = '', ...classes] = what.split('.');
    const node = document.createElement(tag);
    if (classes.length) node.className = classes.map(named).join(' ');
    for (const [key, value] of Object.entries(facts)) {
      if (key in node) Object.assign(node, { [key]: value });
      else if (value !== undefined) node.setAttribute(key.replace(/^data-/, `data-${prefix}`), String(value));
    }
    for (const child of children) if (child || child === 0) node.append(child as Node);
    return node;
  };

  const mark = (node: Element, name: string, on: boolean) => node.classList.toggle(named(name), on);

  /** Learns of a new value only by an event that finds one: a value set behind its back goes unnoticed. */
  const field = (what: string, facts: Record<string, unknown>, noticed: (value: string) => void) => {
    const input = el(what, facts) as HTMLInputElement;
    const own = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!;
    let known = input.value;
    Object.defineProperty(input, 'value', {
      configurable: true,
      get: () => own.get!.call(input),
      set: value => {
        known = String(value);
        own.set!.call(input, value);
      },
    });
    input.addEventListener('input', () => {
      const now = own.get!.call(input);
      if (now === known) return;
      known = now;
      noticed(now);
    });
    return input;
  };

  const notice = (text: string) => {
    const message = el('div.ant-message', {}, el('div.ant-message-notice', { role: 'alert' }, text));
    document.body.append(message);
    setTimeout(() => message.remove(), 3_000);
  };

  /** Null when there is no answer to draw. Whoever is kept out sees the wall in place of the page. */
  const call = async <T>(name: string, asked: object): Promise<T | null> => {
    const body = JSON.stringify(asked);
    const headers = { 'Content-Type': 'application/json' };
    const address = `/api/v1/h5/gw/${name}?sign=${sign(body)}`;
    const response = await fetch(address, { method: 'POST', headers, body }).catch(() => null);
    if (response && [403, 429].includes(response.status)) {
      document.documentElement.innerHTML = await response.text();
      return null;
    }
    const answer = response?.ok ? JSON.parse(await response.text(), unprefixed) : null;
    if (answer?.code === 401) location.href = `/?returnUrl=${encodeURIComponent(location.href)}`;
    if (answer?.code === 200) return answer.data;
    notice('일시적인 오류가 발생했습니다. 잠시 후 다시 시도해 주세요.');
    return null;
  };

  const button = (
    text: string,
    onclick: (event: MouseEvent) => void,
    look = 'ant-btn-default',
    disabled = false,
  ) => el(`button.ant-btn.${look}`, { type: 'button', onclick, disabled }, el('span', {}, text));

  const empty = (text = '데이터가 없습니다') =>
    el('div.ant-empty', {}, el('div.ant-empty-image'), el('div.ant-empty-description', {}, text));

  const emptyRow = (columns: number, text?: string) =>
    el('tr.ant-table-placeholder', {}, el('td.ant-table-cell', { colSpan: columns }, empty(text)));

  const row = (key: string, cells: Child[], look = '') =>
    el(
      `tr.ant-table-row.ant-table-row-level-0${look}`,
      { 'data-row-key': key },
      ...cells.map(cell => el('td.ant-table-cell', {}, cell)),
    );

  /** An Ant table: give its rows with `body.replaceChildren`. */
  const table = (heads: string[], look = '') => {
    const cells = heads.map(head => el('th.ant-table-cell', { scope: 'col' }, head));
    const body = el('tbody.ant-table-tbody', {}, emptyRow(heads.length));
    const inner = el('table', {}, el('thead.ant-table-thead', {}, el('tr', {}, ...cells)), body);
    const content = el('div.ant-table-content', {}, inner);
    const node = el(`div.ant-table-wrapper${look}`, {}, el('div.ant-table', {}, content));
    return { node, body, content };
  };

  const won = (price: Money | null | undefined, none = '--') => price?.amountText ?? none;

  return { root, el, mark, field, notice, call, button, empty, emptyRow, row, table, won };
};
export type Kit = ReturnType<typeof makeKit>;

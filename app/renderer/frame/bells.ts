/** Bells beside entries of the side panel, and the one popover that reads out what they ring for. */
import { $, el } from './state.ts';

export type BellOwner = 'auto' | 'link';

interface Bell {
  lines: string[];
  /** Added to each line in the popover. */
  advice: string;
  /** The lines, joined, when the user last cleared the bell. It stays silent until they change. */
  cleared: string;
}

const bells: Record<BellOwner, Bell> = {
  auto: { lines: [], advice: '', cleared: '' },
  link: { lines: [], advice: ' 플랫폼 로그인에서 다시 로그인해 주세요.', cleared: '' },
};

let bellOwner: BellOwner = 'auto';

const elementOf = (owner: BellOwner) => $(`${owner}Bell`);
const signature = ({ lines }: Bell) => lines.join('|');

export function bindBells(): void {
  for (const owner of ['auto', 'link'] as const) {
    const bell = elementOf(owner);
    bell.addEventListener('click', event => showBellPop(event, owner));
    bell.addEventListener('keydown', event => {
      if (event.key === 'Enter' || event.key === ' ') showBellPop(event, owner);
    });
  }
  $('bellPop').addEventListener('click', clearBell);
}

export function ring(owner: BellOwner, lines: string[]): void {
  bells[owner].lines = lines;
  paintBell(owner);
}

function paintBell(owner: BellOwner): void {
  const bell = bells[owner];
  const silent = bell.lines.length === 0 || signature(bell) === bell.cleared;
  const element = elementOf(owner);
  element.hidden = silent;
  element.title = [element.ariaLabel, ...bell.lines].join('\n');
  // The narrow side panel has room only for a mark.
  const entry = element.closest<HTMLElement>('.nav')!;
  entry.title = [entry.querySelector('span')!.textContent, ...(silent ? [] : bell.lines)].join('\n');
  if (silent && bellOwner === owner) $('bellPop').hidden = true;
}

/** The bell sits inside an entry that leads to a page. */
function showBellPop(event: Event, owner: BellOwner): void {
  event.preventDefault();
  event.stopPropagation();
  const pop = $('bellPop');
  if (!pop.hidden && bellOwner === owner) {
    pop.hidden = true;
    return;
  }
  bellOwner = owner;
  const { lines, advice } = bells[owner];
  const texts = lines.map(line => el('p', '', line));
  for (const text of texts) text.append(advice);
  const list = el('div', 'scroll');
  list.append(...texts);
  pop.replaceChildren(list, el('p', 'note', '눌러서 지우기'));
  placeUnder(elementOf(owner), pop);
  pop.hidden = false;
}

function placeUnder(anchor: HTMLElement, pop: HTMLElement): void {
  const zoom = document.body.currentCSSZoom;
  const bell = anchor.getBoundingClientRect();
  const container = anchor.closest('aside')!.getBoundingClientRect();
  const left = Math.round(container.left / zoom + 12);
  pop.style.left = `${left}px`;
  const top = Math.round(bell.bottom / zoom + 10);
  pop.style.top = `${top}px`;
  pop.style.maxHeight = `calc(100% - ${top + 8}px)`;
  pop.style.maxWidth = `${Math.max(160, container.width / zoom - 24)}px`;
  const centre = (bell.left + bell.width / 2) / zoom;
  pop.style.setProperty('--at', `${Math.max(10, centre - left - 6)}px`);
}

function clearBell(): void {
  $('bellPop').hidden = true;
  bells[bellOwner].cleared = signature(bells[bellOwner]);
  paintBell(bellOwner);
}

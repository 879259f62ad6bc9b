/** The side panel: the way to every page, in groups that fold. */
import type { Prefs, SidebarGroup } from '../../contract/page.ts';
import { go } from './navigation.ts';
import type { PageId } from './pages.ts';
import { syncSlot } from './slot.ts';
import { $, api } from './state.ts';

const collapsed = new Set<SidebarGroup>();

export function bindSide(): void {
  $('hideSide').addEventListener('click', () => hideSide(true));
  for (const button of document.querySelectorAll('[data-show-side]')) {
    button.addEventListener('click', () => hideSide(false));
  }
  // Every control that names a page leads there, wherever it stands.
  document.addEventListener('click', event => {
    const control = (event.target as Element).closest<HTMLElement>('[data-page]');
    if (!control) return;
    go(control.dataset.page as PageId);
    if (control.dataset.part) $(control.dataset.part).scrollIntoView({ block: 'center' });
  });
}

export function startSide(prefs: Prefs): void {
  $('viewApp').classList.toggle('no-side', prefs.sidebarHidden);
  for (const group of prefs.collapsed) collapsed.add(group);
  setupGroups();
}

function hideSide(hidden: boolean): void {
  $('viewApp').classList.toggle('no-side', hidden);
  api.setPrefs({ sidebarHidden: hidden });
  syncSlot();
}

function setupGroups(): void {
  for (const heading of document.querySelectorAll<HTMLElement>('.nav-group')) {
    heading.role = 'button';
    heading.tabIndex = 0;
    heading.addEventListener('click', () => toggleGroup(heading));
    heading.addEventListener('keydown', event => {
      if (event.key !== 'Enter' && event.key !== ' ') return;
      event.preventDefault();
      toggleGroup(heading);
    });
    paintGroup(heading);
  }
}

function toggleGroup(heading: HTMLElement): void {
  const group = groupOf(heading);
  if (!collapsed.delete(group)) collapsed.add(group);
  api.setPrefs({ collapsed: [...collapsed] });
  paintGroup(heading);
}

const groupOf = (heading: HTMLElement) => heading.dataset.group as SidebarGroup;

function paintGroup(heading: HTMLElement): void {
  const closed = collapsed.has(groupOf(heading));
  heading.ariaExpanded = String(!closed);
  for (const member of membersOf(heading)) member.hidden = closed;
}

function* membersOf(heading: HTMLElement): Iterable<HTMLElement> {
  let next = heading.nextElementSibling as HTMLElement | null;
  while (next?.classList.contains('in-group')) {
    yield next;
    next = next.nextElementSibling as HTMLElement | null;
  }
}

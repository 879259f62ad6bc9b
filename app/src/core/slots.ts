/** Where each embedded view lies: over the page's slot, parked at the window's edge while it works, or out of sight. */
import type { MainWindow, Rect, View } from '../../../shell/types.ts';
import { isRecord } from '../../contract/page/convert.ts';
import type { SlotPage } from '../../contract/page.ts';
import { features, type Tool } from '../features.ts';
import { autoView, autoViews, siteView, TOOLS, toolViews } from './embedded-views.ts';

export interface Slot extends Rect {
  visible: boolean;
  park: boolean;
  page: SlotPage;
}

/** A narrower view shows its page smaller, down to half. */
const DESKTOP_MIN_W = 1100;
const LEAST = 40;
const MOST = 10_000;
const PARKED_SIZE = { width: 1000, height: 700 };
const PAGES: SlotPage[] = ['sourcing', 'auto', 'kasks', 'kbids', 'kstore'];

const pixels = (value: unknown) =>
  Number.isFinite(value) ? Math.min(MOST, Math.max(0, Math.round(value as number))) : 0;

const cleanSlot = (report: unknown): Slot => {
  const given = isRecord(report) ? report : {};
  return {
    visible: given.visible === true,
    park: given.park === true,
    x: pixels(given.x),
    y: pixels(given.y),
    width: pixels(given.width),
    height: pixels(given.height),
    page: PAGES.find(page => page === given.page) ?? 'sourcing',
  };
};

const zoomFor = (width: number) => Math.min(1, Math.max(0.5, width / DESKTOP_MIN_W));

let win: MainWindow | null = null;
let slot = cleanSlot(null);
let lastAutoRect: Rect | null = null;
/** Which auto view the page of auto sourcing shows. */
let autoShown = 0;

export const openSlots = (window: MainWindow) => {
  win = window;
};

export const currentSlot = () => slot;

export const setSlot = (report: unknown) => {
  slot = cleanSlot(report);
  applySlot();
};

export const showAuto = (index: number) => {
  autoShown = index;
  applySlot();
};

const isShown = () => slot.visible && slot.width >= LEAST && slot.height >= LEAST;

const layOver = (view: View, { x, y, width, height }: Rect) => {
  view.place({ x, y, width, height });
  view.setZoom(zoomFor(width));
  view.show(true);
};

/** A strip of two pixels stays on the window, one beside the other, so that every parked view goes on painting. */
const park = (view: View) => {
  const parkable = [...autoViews(), ...TOOLS.flatMap(toolViews)];
  const stack = win!.views.filter(other => parkable.includes(other));
  const above = stack.length - 1 - stack.indexOf(view);
  const { width, height } = lastAutoRect ?? PARKED_SIZE;
  view.place({ x: win!.contentWidth - 2 * (above + 1), y: 0, width, height });
  view.show(true);
};

const parkOrHide = (view: View, works: boolean) => (works ? park(view) : view.show(false));

/** Malls are read there, too: a narrow one would show them as on a phone. */
const putAside = (view: View, works: boolean) => {
  parkOrHide(view, works);
  if (works) view.setZoom(zoomFor(view.bounds.width));
};

const placeTool = (tool: Tool) => {
  const views = toolViews(tool);
  const columns = views.length > 1 ? 2 : 1;
  const rows = Math.max(1, Math.ceil(views.length / columns));
  const cell = { width: Math.floor(slot.width / columns), height: Math.floor(slot.height / rows) };
  views.forEach((view, at) => {
    if (isShown() && slot.page === tool) {
      layOver(view, {
        x: slot.x + (at % columns) * cell.width,
        y: slot.y + Math.floor(at / columns) * cell.height,
        width: cell.width - (columns > 1 ? 2 : 0),
        height: cell.height - (rows > 1 ? 2 : 0),
      });
      return;
    }
    parkOrHide(view, features.busy[tool]());
    if (tool === 'kstore' && view.visible) view.place({ ...view.bounds, x: win!.contentWidth - 1 });
  });
};

/** Lays all views by what the page last reported. */
export const applySlot = () => {
  if (!win?.alive) return;
  const autoRuns = features.autoRuns();
  const shownAuto = autoViews()[autoShown] ?? autoView();

  if (slot.park && slot.page === 'auto' && autoView()) {
    siteView()?.show(false);
    for (const view of autoViews()) if (view) putAside(view, view === autoView() || autoRuns);
    return;
  }

  const site = siteView();
  if (site && isShown() && slot.page === 'sourcing') layOver(site, slot);
  else site?.show(false);

  for (const view of autoViews()) {
    if (!view) continue;
    if (view === shownAuto && isShown() && slot.page === 'auto') {
      layOver(view, slot);
      lastAutoRect = { ...view.bounds };
    } else putAside(view, autoRuns);
  }
  for (const tool of TOOLS) placeTool(tool);
};

/** The banner of the home page: a few slides, one at a time. */
import type { Slide } from '../../../contract/banner.ts';
import { whenBack } from '../../frame/health.ts';
import { $, api, el, S } from '../../frame/state.ts';
import { bindBuiltIn, eventSlide, isMade, onPress, shopSlide, slideOf } from './slides.ts';

const TURN_MS = 7000;
const RENEW_MS = 600_000;

export const AD = {
  /** The slides in their order, and the one that is shown. */
  els: [] as HTMLElement[],
  idx: 0,
  /** The pointer is over the banner. */
  hold: false,
  timer: 0,
  /** What the server last said. */
  cfg: null as { slides: Slide[]; isAdmin: boolean } | null,
  /** By the page's own clock, which nobody sets. */
  loadedAt: Number.NEGATIVE_INFINITY,
};

export function bindBanner(): void {
  bindBuiltIn();
  const banner = $('ads');
  banner.addEventListener('mouseenter', () => (AD.hold = true));
  banner.addEventListener('mouseleave', () => (AD.hold = false));
  turn([...eventSlide(false), shopSlide()]);
}

/** They may be an administrator's. */
export function forgetAds(): void {
  AD.cfg = null;
  AD.loadedAt = Number.NEGATIVE_INFINITY;
  $('ads').classList.remove('settled');
  turn([...eventSlide(false), shopSlide()]);
}

export async function loadAds(force = false): Promise<void> {
  if (!force && performance.now() - AD.loadedAt < RENEW_MS) return;
  AD.loadedAt = performance.now();
  const { email } = S.auth;
  const reply = await api.adsGet();
  // Until now more slides could have come, and moved the dots under the user's pointer.
  $('ads').classList.add('settled');
  if (S.auth.email !== email) return;
  if (!reply.ok) return whenBack(() => loadAds(true));
  AD.cfg = { slides: reply.slides, isAdmin: reply.isAdmin };
  const slides = reply.slides.filter(({ enabled }) => enabled).flatMap(slideOf);
  turn(slides.length ? slides : eventSlide(false));
}

/** From now on these slides take turns. */
function turn(slides: HTMLElement[]): void {
  const banner = $('ads');
  for (const old of AD.els) {
    old.classList.remove('on');
    if (isMade(old)) old.remove();
  }
  // A slide that is built into the page is there once, however often the list names it.
  AD.els = [...new Set(slides)];
  for (const slide of AD.els) if (isMade(slide)) banner.insertBefore(slide, $('adDots'));
  $('adsEdit').hidden = AD.cfg?.isAdmin !== true;
  adBuildDots();
  adShow(0);
  adStartTimer();
}

function adBuildDots(): void {
  const dots = AD.els.length < 2 ? [] : AD.els.map((_, at) => dot(at));
  $('adDots').replaceChildren(...dots);
}

function dot(at: number): HTMLButtonElement {
  const button = el('button');
  button.type = 'button';
  button.ariaLabel = `${at + 1}번째 광고`;
  onPress(button, () => adShow(at));
  return button;
}

function adShow(index: number): void {
  const count = AD.els.length;
  AD.idx = count && ((index % count) + count) % count;
  for (const [at, slide] of AD.els.entries()) {
    slide.classList.toggle('on', at === AD.idx);
    slide.inert = at !== AD.idx;
  }
  $('ads').classList.toggle('pictured', count > 0 && isMade(AD.els[AD.idx]!));
  for (const [at, button] of [...$('adDots').children].entries()) {
    button.ariaCurrent = at === AD.idx ? 'true' : null;
  }
}

function adStartTimer(): void {
  clearInterval(AD.timer);
  AD.timer = window.setInterval(() => {
    if (!AD.hold && !document.hidden && AD.els.length > 1) adShow(AD.idx + 1);
  }, TURN_MS);
}

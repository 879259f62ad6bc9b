/** The banner of the home page: a few slides, one at a time. */
import { openHelp } from '../../frame/outside.ts';
import { $, el } from '../../frame/state.ts';

const TURN_MS = 7000;

const AD = {
  /** The slides in their order, and the one that is shown. */
  els: [] as HTMLElement[],
  idx: 0,
  /** The pointer is over the banner. */
  hold: false,
  timer: 0,
};

/**
 * The order matters: the slides are collected first because the dots are built from them, and the
 * dots exist before adShow(0) because it also marks the current one.
 */
export function bindBanner(): void {
  const banner = $('ads');
  AD.els = [...banner.querySelectorAll<HTMLElement>('.promo-slide')];
  banner.addEventListener('mouseenter', () => (AD.hold = true));
  banner.addEventListener('mouseleave', () => (AD.hold = false));
  for (const button of banner.querySelectorAll<HTMLElement>('[data-shop]')) {
    button.addEventListener('click', ({ isTrusted }) => {
      // isTrusted is false for a click made by script, so only a real press opens the shop's page.
      if (isTrusted) openHelp(button.dataset.shop);
    });
  }
  adBuildDots();
  adShow(0);
  adStartTimer();
}

function adBuildDots(): void {
  // A single slide gets no dots, as there is nothing to choose between.
  const dots = AD.els.length < 2 ? [] : AD.els.map((_, at) => dot(at));
  $('adDots').replaceChildren(...dots);
}

function dot(at: number): HTMLButtonElement {
  const button = el('button');
  button.type = 'button';
  button.ariaLabel = `${at + 1}번째 광고`;
  button.addEventListener('click', ({ isTrusted }) => {
    if (isTrusted) adShow(at);
  });
  return button;
}

function adShow(index: number): void {
  // The remainder leads from the last slide back to the first: with three slides, 2 + 1 = 3
  // becomes 0. With no slides both loops below have nothing to go over.
  AD.idx = index % AD.els.length;
  for (const [at, slide] of AD.els.entries()) slide.hidden = at !== AD.idx;
  for (const [at, button] of [...$('adDots').children].entries()) {
    // Null removes the attribute, so just one dot is announced as current.
    button.ariaCurrent = at === AD.idx ? 'true' : null;
  }
}

function adStartTimer(): void {
  // Starting again replaces the running timer, so two never turn the slides at once. The initial 0
  // is no timer, and clearing it does nothing.
  clearInterval(AD.timer);
  AD.timer = window.setInterval(() => {
    // The timer keeps its beat while the pointer rests on the banner or the window is hidden;
    // those ticks just turn nothing. Afterwards the next slide comes with the next tick, without
    // catching up.
    if (!AD.hold && !document.hidden && AD.els.length > 1) adShow(AD.idx + 1);
  }, TURN_MS);
}

/** Slides beside the login form that say what the program is for. */
import { $, el, S } from '../../frame/state.ts';

const TURN_MS = 5000;

export function bindIntro(): void {
  const slides = [...$('intro').querySelectorAll('.intro-slide')];
  const dots = slides.map((_, at) => dot(at));
  let shown = 0;
  let timer = 0;

  const show = (index: number) => {
    shown = index % slides.length;
    for (const [at, slide] of slides.entries()) {
      slide.classList.toggle('on', at === shown);
      slide.ariaHidden = String(at !== shown);
      dots[at]!.classList.toggle('on', at === shown);
      dots[at]!.ariaSelected = String(at === shown);
    }
  };
  const stop = () => clearInterval(timer);
  const start = () => {
    stop();
    if (matchMedia('(prefers-reduced-motion: reduce)').matches) return;
    timer = window.setInterval(() => S.view === 'login' && show(shown + 1), TURN_MS);
  };

  for (const [at, button] of dots.entries()) {
    button.addEventListener('click', () => {
      show(at);
      start();
    });
  }
  $('introDots').append(...dots);
  $('intro').addEventListener('mouseenter', stop);
  $('intro').addEventListener('mouseleave', start);
  show(0);
  start();
}

function dot(at: number): HTMLButtonElement {
  const button = el('button');
  button.type = 'button';
  button.role = 'tab';
  button.ariaLabel = `${at + 1}번째 소개`;
  return button;
}

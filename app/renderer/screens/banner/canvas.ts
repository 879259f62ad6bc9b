/** Draws a designed slide: a canvas of fixed size with pieces on it, fitted to the box that it is put into. */

import { CANVAS, type DesignedSlide, type Piece } from '../../../contract/banner.ts';
import { change } from '../../../contract/change.ts';
import { el } from '../../frame/state.ts';

const SIDES = { left: 'flex-start', center: 'center', right: 'flex-end' } as const;

const pictureIn = (src: string) => (src ? `url(${JSON.stringify(src)})` : '');

/** Where the piece lies, and how large it is. */
export function placeEl(box: HTMLElement, { x, y, w, h }: Pick<Piece, 'x' | 'y' | 'w' | 'h'>): void {
  change(box.style, { left: `${x}px`, top: `${y}px`, width: `${w}px`, height: `${h}px` });
}

export function cvEl(piece: Piece): HTMLElement {
  const { t, text, fs, color, bold, align, bg, radius, src, fit } = piece;
  const box = el('div', `cv-el ${t}`);
  placeEl(box, piece);
  if (radius) box.style.borderRadius = `${radius}px`;
  if (bg) box.style.background = bg;
  if (t === 'text') {
    const weight = bold ? '800' : '500';
    change(box.style, { color, fontSize: `${fs}px`, fontWeight: weight });
    change(box.style, { justifyContent: SIDES[align], textAlign: align });
    box.append(el('span', '', text));
  }
  if (t === 'image' && src) {
    const picture = el('img');
    picture.alt = '';
    picture.draggable = false;
    picture.style.objectFit = fit || 'cover';
    picture.src = src;
    box.append(picture);
  }
  return box;
}

/** The bare canvas in its colour, at that part of its size. */
export function canvasOf({ image = '', scale }: { image?: string; scale: number }): HTMLElement {
  const canvas = el('div', 'cv noi18n');
  canvas.style.backgroundImage = pictureIn(image);
  canvas.style.scale = String(scale);
  return canvas;
}

/** With `press`, pieces that have a link can be pressed; it is told which one. */
export function cvMake({ bg, els }: DesignedSlide, press?: (at: number) => void): HTMLElement {
  const box = el('div', 'cv-box');
  box.style.background = bg.color;
  const canvas = canvasOf({ image: bg.src, scale: 1 });
  for (const [at, piece] of els.entries()) {
    const drawn = cvEl(piece);
    if (press && (piece.hasLink || piece.url)) bindPress(drawn, piece, () => press(at));
    canvas.append(drawn);
  }
  box.append(canvas);
  new ResizeObserver(() => cvFit(box, canvas)).observe(box);
  return box;
}

function bindPress(drawn: HTMLElement, { text }: Piece, press: () => void): void {
  drawn.classList.add('linked');
  drawn.role = 'link';
  drawn.tabIndex = 0;
  if (!text) drawn.ariaLabel = '광고';
  drawn.addEventListener('click', ({ isTrusted }) => {
    if (isTrusted) press();
  });
  drawn.addEventListener('keydown', ({ key, isTrusted }) => {
    if (isTrusted && key === 'Enter') press();
  });
}

function cvFit(box: HTMLElement, canvas: HTMLElement): void {
  const scale = box.clientWidth / CANVAS.width;
  canvas.style.scale = String(scale);
  canvas.style.top = `${(box.clientHeight - CANVAS.height * scale) / 2}px`;
}

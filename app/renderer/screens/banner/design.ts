/** What a designed slide is made of, and the form in which the server keeps it. The texts are the slide's: noi18n. */
import { DESIGN, type DesignedSlide, type Piece, type SavedPiece } from '../../../contract/banner.ts';

export type Design = Pick<DesignedSlide, 'bg' | 'els'>;

const BLANK: Piece = {
  t: 'text',
  x: 60,
  y: 40,
  w: 200,
  h: 50,
  text: '',
  fs: DESIGN.fontSize,
  color: DESIGN.text,
  bold: false,
  align: 'left',
  bg: '',
  radius: 0,
  image: '',
  src: '',
  fit: 'cover',
  hasLink: false,
  url: '',
};

export const newPiece = (given: Partial<Piece>): Piece => ({ ...BLANK, ...given });

/** A text that looks like something to press. */
export const BUTTON = { fs: 16, color: '#2a1c04', bold: true, align: 'center', bg: '#ffe27a' } as const;

/** What a new slide begins with. */
export const template = (): Design => ({
  bg: { color: DESIGN.background, image: '', src: '' },
  els: [
    newPiece({ x: 44, y: 30, w: 760, h: 62, text: '여기에 광고 제목을 쓰세요', fs: 40, bold: true }),
    newPiece({
      x: 44,
      y: 96,
      w: 760,
      h: 30,
      fs: 18,
      color: '#d9d6f5',
      text: '설명 문구를 쓰고, 아래 버튼에 링크를 연결하세요',
    }),
    newPiece({ ...BUTTON, x: 44, y: 138, w: 170, h: 38, text: '자세히 보기', radius: 19 }),
  ],
});

export function stripEl(piece: Piece): SavedPiece {
  const { t, x, y, w, h, text, fs, color, bold, align, bg, radius, image, fit, url = '' } = piece;
  const [left, top, width, height] = [x, y, w, h].map(Math.round) as [number, number, number, number];
  return {
    t,
    x: left,
    y: top,
    w: width,
    h: height,
    text,
    fs: Math.round(fs) || DESIGN.fontSize,
    color: color || DESIGN.text,
    bold,
    align: align || 'left',
    bg,
    radius: Math.round(radius),
    image,
    fit: fit || 'cover',
    url: url.trim(),
  };
}

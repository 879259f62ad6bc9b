/** The slides of the home page's banner, and their pictures. */
import { createHash } from 'node:crypto';
import {
  type BannerAnswer,
  type BannerPictureAnswer,
  MOST,
  type SavedPiece,
  type SavedSlide,
} from '../../app/contract/banner.ts';
import { PATHS } from '../../app/contract/server.ts';
import { pictureFileOf } from '../picture-size.ts';
import { type Account, type Area, type Office, Refusal } from './call.ts';

const LINE: SavedPiece = {
  t: 'text',
  x: 44,
  y: 34,
  w: 760,
  h: 56,
  text: '',
  fs: 38,
  color: '#ffffff',
  bold: true,
  align: 'left',
  bg: '',
  radius: 0,
  image: '',
  fit: 'cover',
  url: '',
};
const NEWS = 'https://www.pelvane.example/guide';

const FIRST: SavedSlide[] = [
  { type: 'event', enabled: true, url: '' },
  {
    type: 'custom',
    enabled: true,
    bg: { color: '#17303f', image: '' },
    els: [
      { ...LINE, text: '최저가 찾기가 새로 생겼어요' }, // noi18n
      {
        ...LINE,
        y: 94,
        h: 30,
        fs: 18,
        bold: false,
        color: '#cfe3dc',
        text: '서른 곳의 값을 내 할인까지 넣어 한 번에 비교해요', // noi18n
      },
      {
        ...LINE,
        x: 980,
        y: 72,
        w: 170,
        h: 46,
        fs: 17,
        align: 'center',
        color: '#17303f',
        bg: '#bfe6d6',
        radius: 23,
        text: '사용법 보기', // noi18n
        url: NEWS,
      },
    ],
  },
  {
    type: 'coupang',
    enabled: true,
    title: '택배박스 · 박스테이프 · 에어캡',
    sub: '포장 용품은 쿠팡에서 확인할 수 있어요',
    items: [
      { label: '택배박스', url: 'https://link.coupang.com/a/box', image: '' },
      { label: '박스테이프', url: 'https://link.coupang.com/a/tape', image: '' },
      { label: '에어캡(뽁뽁이)', url: 'https://link.coupang.com/a/wrap', image: '' },
    ],
  },
];

const NO_PICTURE = new Refusal(
  400,
  'BAD_IMAGE',
  '이미지 파일이 아니에요. png, jpg, webp 파일을 골라 주세요.',
);
const GONE = new Refusal(404, 'NOT_FOUND', '없는 이미지예요.');

const mustBeAdmin = ({ admin }: Account) => {
  if (!admin) throw new Refusal(403, 'FORBIDDEN', '관리자만 바꿀 수 있어요.');
};

export const bannerOffice = ({ record }: Office) => {
  let last = 0;

  const numbered = (slide: SavedSlide): BannerAnswer['slides'][number] => ({
    id: ++last,
    ...slide,
    ...(slide.type === 'coupang' && { items: slide.items.map((item, at) => ({ id: at + 1, ...item })) }),
  });
  const banner = record('banner', () => ({
    slides: FIRST.map(numbered),
    pictures: new Map<string, Buffer>(),
  }));

  const calls: Area = {
    open: {
      [`${PATHS.bannerPicture}{name}`]: (_, { name }) => {
        if (!banner.pictures.has(name!)) throw GONE;
        return banner.pictures.get(name!);
      },
    },
    own: {
      [PATHS.banner]: ({ account }): BannerAnswer => ({ is_admin: account.admin, slides: banner.slides }),
      [`PUT ${PATHS.banner}`]: ({ account, body }) => {
        mustBeAdmin(account);
        banner.slides = (body.slides as SavedSlide[]).slice(0, MOST.slides).map(numbered);
        return { ok: true };
      },
      [`POST ${PATHS.bannerPicture}`]: ({ account, body }): BannerPictureAnswer => {
        mustBeAdmin(account);
        const bytes = Buffer.from(String(body.data_b64), 'base64');
        const found = pictureFileOf(bytes);
        if (!found) throw NO_PICTURE;
        const { kind, width, height } = found;
        const image = `${createHash('sha256').update(bytes).digest('hex').slice(0, 16)}.${kind}`;
        banner.pictures.set(image, bytes);
        return { image, width, height };
      },
    },
  };
  return { calls };
};

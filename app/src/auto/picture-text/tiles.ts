/**
 * Cuts a picture of any format into pieces that can be read. The browser knows all formats, so a page of its own does
 * it, which nobody sees and which reaches nothing outside.
 */
import { writeFile } from 'node:fs/promises';
import type { MainWindow, Page, Partition } from '../../../../shell/types.ts';
import { note } from './diagnosis.ts';

const PARTITION = 'picture-text';
const OUTSIDE = ['http://*', 'https://*'];
const LIMIT_MS = 15_000;

/** In pixels. Smaller pictures say nothing, and wider ones are made smaller. */
const LEAST = 300;
const WIDTH = 1000;
const HEIGHT = 3000;
const LEAST_HEIGHT = 40;
const MOST_TILES = 12;

export interface Browser {
  /** A view that is never shown: a window of its own might come into sight for a moment. */
  window: Pick<MainWindow, 'addView'>;
  partition(name: string): Pick<Partition, 'block'>;
}

interface Size {
  width: number;
  height: number;
}
/** `scale`: how much smaller the pieces are than the picture. */
export interface Cut {
  scale: number;
  width: number;
  strips: { top: number; height: number }[];
}

export const cutOf = (picture: Size): Cut => {
  if (picture.width < LEAST || picture.height < LEAST) return { scale: 1, width: 0, strips: [] };
  const scale = Math.min(1, WIDTH / picture.width);
  const height = Math.round(picture.height * scale);
  const strips = Array.from({ length: MOST_TILES }, (_, at) => ({
    top: at * HEIGHT,
    height: Math.min(HEIGHT, height - at * HEIGHT),
  }));
  return {
    scale,
    width: Math.round(picture.width * scale),
    strips: strips.filter(strip => strip.height >= LEAST_HEIGHT),
  };
};

// ---- in the page ----------------------------------------------------------------------------------------

declare const picture: ImageBitmap;

/** It stays there until the next one comes. */
const takeIn = async (base64: string): Promise<Size> => {
  const bytes = Uint8Array.from(atob(base64), letter => letter.charCodeAt(0));
  const picture = await createImageBitmap(new Blob([bytes]));
  Object.assign(globalThis, { picture });
  return { width: picture.width, height: picture.height };
};

/** A piece of it as PNG. */
const draw = async (top: number, width: number, height: number, scale: number): Promise<string> => {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext('2d')!;
  context.imageSmoothingQuality = 'high';
  context.drawImage(picture, 0, top / scale, picture.width, height / scale, 0, 0, width, height);
  const bytes = new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer());
  const letters: string[] = [];
  for (let at = 0; at < bytes.length; at += 8192) {
    letters.push(String.fromCharCode(...bytes.subarray(at, at + 8192)));
  }
  return btoa(letters.join(''));
};

// ---- the decoder ----------------------------------------------------------------------------------------

/** Its page opens with the first picture. */
export const openDecoder = (browser: Browser) => {
  let page: Page | null = null;
  let unblock = () => {};
  const open = () => {
    unblock = browser.partition(PARTITION).block(OUTSIDE);
    return browser.window.addView({ partition: PARTITION });
  };

  /** The pieces' files, whose names begin with `path`; none when it is no picture, or too small. */
  const cut = async (bytes: Buffer, path: string): Promise<string[]> => {
    page ??= open();
    const files: string[] = [];
    try {
      const size = await page.run(takeIn, { args: [bytes.toString('base64')], timeout: LIMIT_MS });
      const { scale, width, strips } = cutOf(size);
      for (const [at, { top, height }] of strips.entries()) {
        const png = await page.run(draw, { args: [top, width, height, scale], timeout: LIMIT_MS });
        const file = `${path}_${at}.png`;
        await writeFile(file, png, 'base64');
        files.push(file);
      }
    } catch (error) {
      note(error, 'picture: ');
    }
    return files;
  };
  const close = async () => {
    await page?.close().catch(() => {});
    unblock();
  };
  return { cut, close };
};

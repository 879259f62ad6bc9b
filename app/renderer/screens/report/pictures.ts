/** The pictures that go with a report. They are made small here, since the server takes no large ones. */
import { showMsg } from '../../frame/messages.ts';
import { $, el } from '../../frame/state.ts';
import { REP } from './state.ts';

/**
 * The message in addRepFiles spells this number out, so the two change together.
 */
const MOST = 3;
const TYPES = ['image/png', 'image/jpeg', 'image/webp'];
const LARGEST_FILE = 25 * 1024 * 1024;
/**
 * Counted in characters of the data address, not in bytes of the picture. Base64 takes 4
 * characters for 3 bytes, so this allows a JPEG of about 1.4 million bytes.
 */
const LONGEST_ADDRESS = 1_900_000;

/**
 * Tried from the top, so the largest and sharpest version that fits is the one kept.
 */
const STEPS = [
  { side: 1600, quality: 0.85 },
  { side: 1280, quality: 0.75 },
  { side: 1024, quality: 0.65 },
];

export function bindPictures(): void {
  const chooser = $<HTMLInputElement>('repFile');
  $('repAdd').addEventListener('click', () => chooser.click());
  chooser.addEventListener('change', async () => {
    await addRepFiles([...chooser.files!]);
    // Else the same file could not be chosen again.
    chooser.value = '';
  });
  document.addEventListener('paste', event => {
    const pasted = [...(event.clipboardData?.files ?? [])].filter(({ type }) => type.startsWith('image/'));
    // The listener sits on the whole document, so it must leave alone a paste without pictures and
    // a paste made while the report form is out of sight.
    if (pasted.length === 0 || !$('repText').checkVisibility()) return;
    event.preventDefault();
    addRepFiles(pasted);
  });
}

/**
 * Files are taken one after another, so the limit counts those just added: with two attached and
 * two chosen, the first goes in and the second brings the message.
 */
async function addRepFiles(files: File[]): Promise<void> {
  for (const file of files) {
    if (REP.imgs.length >= MOST) {
      showMsg('repMsg', '이미지는 3장까지 넣을 수 있어요.', 'bad');
      break;
    }
    const { picture, problem } = await pictureOf(file);
    if (picture) REP.imgs.push(picture);
    showMsg('repMsg', problem, 'bad');
  }
  paintPictures();
}

/**
 * Gives either a picture or a problem. Type and size are checked before the costly decoding; a
 * file that can't be decoded and one that stays too long at every step end in the same message.
 */
async function pictureOf(file: File): Promise<{ picture?: string; problem?: string }> {
  if (!TYPES.includes(file.type)) return { problem: '이미지는 JPG·PNG·WEBP 파일만 넣을 수 있어요.' };
  if (file.size > LARGEST_FILE) return { problem: '이미지 파일이 너무 커요(25MB 이하).' };
  const picture = await shrinkImg(file).catch(() => undefined);
  return picture ? { picture } : { problem: '이미지를 읽지 못했어요. 다른 파일로 해 주세요.' };
}

async function shrinkImg(file: File): Promise<string | undefined> {
  const image = await createImageBitmap(file);
  try {
    for (const { side, quality } of STEPS) {
      // Each step draws from the full image again, so no loss adds up. A picture of 4000 by 3000
      // becomes 1600 by 1200, and if that is too long, 1280 by 960 at lower quality.
      const address = draw(image, side).toDataURL('image/jpeg', quality);
      if (address.length <= LONGEST_ADDRESS) return address;
    }
  } finally {
    image.close();
  }
}

/** No larger than it is; what is transparent becomes white. */
function draw(image: ImageBitmap, side: number): HTMLCanvasElement {
  const scale = Math.min(1, side / Math.max(image.width, image.height));
  const canvas = el('canvas');
  // A very thin picture could round to nothing: 5000 by 1 scaled to 1600 gives a height of 0.32. A
  // canvas without height yields no picture, so a side is at least 1.
  canvas.width = Math.max(1, Math.round(image.width * scale));
  canvas.height = Math.max(1, Math.round(image.height * scale));
  const pen = canvas.getContext('2d')!;
  pen.imageSmoothingQuality = 'high';
  // JPEG has no transparency, and clear parts would otherwise turn black. The white has to be laid
  // down before the image.
  pen.fillStyle = 'white';
  pen.fillRect(0, 0, canvas.width, canvas.height);
  pen.drawImage(image, 0, 0, canvas.width, canvas.height);
  return canvas;
}

/**
 * Rebuilds all thumbnails from REP.imgs, so whoever changes that list calls this afterwards.
 */
export function paintPictures(): void {
  for (const old of document.querySelectorAll('.rep-pic')) old.remove();
  $('repImages').prepend(...REP.imgs.map(thumbnail));
  $('repAdd').hidden = REP.imgs.length >= MOST;
}

function thumbnail(address: string, at: number): HTMLElement {
  const box = el('span', 'rep-pic');
  const frame = el('span', 'thumb l');
  const image = el('img');
  image.src = address;
  image.alt = '';
  frame.append(image);
  const remove = el('button', 'btn');
  remove.type = 'button';
  remove.title = '빼기';
  remove.ariaLabel = '빼기';
  remove.append(el('i', 'i i-x'));
  remove.addEventListener('click', () => {
    // `at` is the place the picture had when it was painted. It stays right because additions go
    // to the end and each removal repaints all thumbnails with new places.
    REP.imgs.splice(at, 1);
    paintPictures();
  });
  box.append(frame, remove);
  return box;
}

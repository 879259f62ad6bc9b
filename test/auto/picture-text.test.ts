/** What stands in the pictures of a product's page: found, cut and read, up to where Windows' own reading begins. */
import assert from 'node:assert/strict';
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { after, describe, it, test } from 'node:test';
import type { AutoItem } from '../../app/contract/page.ts';
import { PATHS } from '../../app/contract/server.ts';
import { checkPictures } from '../../app/src/auto/picture-check.ts';
import { about } from '../../app/src/auto/picture-text/diagnosis.ts';
import { fetchPicture, picturesIn, picturesInFrames } from '../../app/src/auto/picture-text/fetching.ts';
import { recognise } from '../../app/src/auto/picture-text/recognition.ts';
import { cutOf, openDecoder } from '../../app/src/auto/picture-text/tiles.ts';
import { app } from '../links/browser.ts';
import { anEngine } from './an-engine.ts';

/**
 * The name holds a space and Korean letters, so the paths built from it further down must come
 * through file calls and program arguments whole.
 */
const folder = mkdtempSync(path.join(tmpdir(), 'pelvane 글자 '));
after(() => rmSync(folder, { recursive: true }));

// Pictures wider than 1000 are scaled down first: 2000 x 6000 becomes 1000 x 3000, one piece. Then
// they are cut every 3000 rows. A remainder of 100 is kept as a piece and one of 30 is dropped.
// Too narrow (280) or too low (299) gives nothing, and 90,000 rows still end at twelve pieces.
for (const [width, height, heights] of [
  [280, 9000, []],
  [900, 299, []],
  [1000, 6100, [3000, 3000, 100]],
  [1000, 6030, [3000, 3000]],
  [2000, 6000, [3000]],
  [500, 90_000, Array(12).fill(3000)],
] as const) {
  test(`a picture of ${width} x ${height} gives ${heights.length} pieces`, () => {
    const { strips } = cutOf({ width, height });
    assert.deepEqual(
      strips.map(strip => strip.height),
      heights,
    );
  });
}

test('the pictures in a page are told from its decoration', () => {
  // The same picture stands here twice, once without a scheme and once in data-src, and must come
  // out once, as https. The address in the style loses its &amp; escape. A logo, a gif and a
  // picture behind plain http are left out.
  const html = `<img src="//img.mall.kr/a.jpg"><img data-src='https://img.mall.kr/a.jpg'>
    <i style="background:url(https://img.mall.kr/b.webp?w=1&amp;h=2)"></i><img src="https://img.mall.kr/logo.png">
    <img src="https://img.mall.kr/move.gif"><img src="http://img.mall.kr/c.png">`;
  assert.deepEqual(picturesIn(html), ['https://img.mall.kr/a.jpg', 'https://img.mall.kr/b.webp?w=1&h=2']);
});

test('of a long detail page the first part is searched; a picture that is too large is left out', async t => {
  const [html, size] = ['<img src="//img.mall.kr/a.jpg">', 7 * 1024 * 1024];
  // One answer of 7 MiB serves both calls. As a page it still yields its picture, because the tag
  // stands at the very start and the rest is padding; as a picture it is refused with null.
  t.mock.method(globalThis, 'fetch', async () => new Response(html.padEnd(size)));
  assert.deepEqual(await picturesInFrames(['https://mall.kr/detail']), ['https://img.mall.kr/a.jpg']);
  assert.equal(await fetchPicture('https://img.mall.kr/a.jpg'), null);
});

describe('a picture is cut', async () => {
  const maker = app.openWindow({ partition: 'maker', width: 300, height: 300, hidden: true });
  const make = (type: string) =>
    maker.run(
      async (type: string) => {
        // This function runs inside the window, so it can use nothing from the test but what args
        // hands over. 1200 x 3840 scaled to a width of 1000 is 3200 high, hence the pieces of 3000
        // and 200 expected below.
        const canvas = new OffscreenCanvas(1200, 3840);
        const context = canvas.getContext('2d')!;
        // Rows 3600 to 3840 become 3000 to 3200 after scaling, so the bar fills exactly the second
        // piece.
        context.fillRect(0, 3600, 1200, 240);
        const blob = await canvas.convertToBlob({ type });
        const reader = new FileReader();
        reader.readAsDataURL(blob);
        // Listening after the read has begun is early enough, since load is fired from a later
        // task.
        await new Promise(done => reader.addEventListener('load', done));
        return String(reader.result);
      },
      { args: [type] },
    );
  const decoder = openDecoder(app);
  after(decoder.close);

  /** Width and height, as a PNG file has them near its beginning. */
  const sizeOf = (file: string) => {
    const bytes = readFileSync(file);
    // Eight bytes of signature, four of length and four of chunk name come first, so the width
    // stands at 16 and the height at 20, both big-endian.
    return [bytes.readUInt32BE(16), bytes.readUInt32BE(20)];
  };

  for (const type of ['image/png', 'image/jpeg', 'image/webp']) {
    it(type, async () => {
      const data = await make(type);
      // A canvas falls back to PNG for a type it can't write. Without this check the JPEG and WebP
      // cases could pass without testing their format.
      assert.ok(data.startsWith(`data:${type};`));
      const bytes = Buffer.from(data.split(',')[1]!, 'base64');
      // The slash in the type would add a directory level to the path.
      const files = await decoder.cut(bytes, path.join(folder, type.replace('/', '-')));
      assert.deepEqual(files.map(sizeOf), [
        [1000, 3000],
        [1000, 200],
      ]);
    });
  }
  it('but not what is none', async () => {
    // Bytes that can't be decoded give an empty list instead of an error; the reason is left in
    // about.err.
    assert.deepEqual(await decoder.cut(Buffer.from('<html>'), path.join(folder, 'none')), []);
    assert.match(about.err, /^picture: /);
  });
});

const PRINTS: [says: string, script: string, lines: unknown[], psOk: boolean | null, err: RegExp][] = [
  ['behind blank lines', `printf '\\n\\n["병행 수입", "a"]\\n'`, ['병행 수입', 'a'], true, /^$/],
  ['nothing but words', `echo words; echo 'no  Korean' >&2`, [], false, /^no Korean $/],
  ['nothing at all', 'exit 1', [], false, /^$/],
];
for (const [says, script, lines, psOk, err] of PRINTS) {
  const skip = process.platform === 'win32' && 'a shell script plays PowerShell';
  test(`an answer of PowerShell: ${says}`, { skip }, async () => {
    // The program is looked for below SystemRoot, so pointing that at the test folder puts the
    // script in its place.
    process.env.SystemRoot = folder;
    const bin = path.join(folder, 'System32/WindowsPowerShell/v1.0');
    mkdirSync(bin, { recursive: true });
    const file = path.join(bin, 'powershell.exe');
    // The script first writes its arguments, one per line, to a file beside itself and then plays
    // the answer. The mode counts when the file is created; later cases overwrite the content and
    // it stays executable.
    writeFileSync(file, `#!/bin/sh\nprintf '%s\\n' "$@" > "$0.args"\n${script}\n`, { mode: 0o755 });
    // This state is shared by the whole module, and an earlier test or case may have left its
    // message there, while two of the cases expect none.
    about.err = '';
    // A name with $( ) and a blank would be changed if it were pasted into a command. It travels
    // in tiles.json instead, and the arguments carry the path of that list.
    assert.deepEqual(await recognise(['C:\\$(x) 1.png'], folder), lines);
    assert.equal(about.psOk, psOk);
    assert.match(about.err, err);
    const args = readFileSync(`${file}.args`, 'utf8').trim().split('\n');
    assert.deepEqual(args.slice(-4), [
      ...['-File', path.join(folder, 'read.ps1')],
      ...['-List', path.join(folder, 'tiles.json')],
    ]);
    assert.deepEqual(JSON.parse(readFileSync(args.at(-1)!, 'utf8')), ['C:\\$(x) 1.png']);
  });
}

// ---- what becomes of it -------------------------------------------------------------------------------------

const TRUST = { level: 'check', why: ['판매자 미확인'], grey: true };
/**
 * A null under asked means that the server got no question. Of several lines just the suspicious
 * one is sent: "안내" stays behind. The server's reason goes before the one already there, and the
 * level rises from check to warn.
 */
const CHECKS: [
  says: string,
  trust: AutoItem['trust'],
  lines: string[],
  asked: string[] | null,
  after: object | undefined,
][] = [
  ['nobody doubts it', { ...TRUST, level: 'ok' }, ['병행'], null, { ...TRUST, level: 'ok' }],
  ['its pictures were read', { ...TRUST, img: 1 }, ['병행'], null, { ...TRUST, img: 1 }],
  ['no sign', TRUST, ['정품 보증', '사이즈'], null, { ...TRUST, img: 1 }],
  [
    'a sign',
    TRUST,
    ['안내', '정품 급 미러'],
    ['정품 급 미러'],
    { level: 'warn', grey: true, img: 1, why: ['미러', '판매자 미확인'] },
  ],
];
for (const [says, trust, lines, asked, expected] of CHECKS) {
  test(`pictures are looked at before somebody is told: ${says}`, async () => {
    const { engine, services } = anEngine();
    const bodies: { lines: string[] }[] = [];
    Object.assign(services, {
      textInPictures: async () => lines,
      ask: async (_: string, path: string, body: { lines: string[] }) => {
        assert.equal(path, PATHS.autoPictureText);
        bodies.push(body);
        return { fake: true, why: ['미러'] };
      },
    });
    Object.assign(engine.pages, {
      known: () => ({ r: { media: { imgs: ['https://img.mall.kr/a.jpg'], frames: [] } } }),
    });
    const item: AutoItem = { no: '1', url_i: 0, status: 'pass', at: '', platform: 'lfmall', trust };
    await checkPictures(engine, item);
    assert.deepEqual([bodies[0]?.lines ?? null, item.trust], [asked, expected]);
  });
}

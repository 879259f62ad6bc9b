/** Which kind of picture these bytes are, and how large it is. */

export interface PictureFile {
  kind: 'png' | 'jpg' | 'webp';
  width: number;
  height: number;
}

const START_OF_SCAN = 0xda;
/** Frame headers, without the tables that have numbers among them. */
const isFrame = (marker: number) => marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker);

/**
 * Walks from segment to segment, starting behind the two opening bytes. A segment's length counts
 * itself but not its marker, hence the 2 on top: length 16 moves on by 18. The bound keeps the
 * size fields inside the bytes; a scan reached before any frame gives null.
 */
const jpeg = (bytes: Buffer): PictureFile | null => {
  for (
    let at = 2;
    at + 9 < bytes.length && bytes[at + 1] !== START_OF_SCAN;
    at += 2 + bytes.readUInt16BE(at + 2)
  ) {
    if (isFrame(bytes[at + 1]!))
      return { kind: 'jpg', width: bytes.readUInt16BE(at + 7), height: bytes.readUInt16BE(at + 5) };
  }
  return null;
};

/**
 * Each of the three layouts keeps its size elsewhere.
 */
const webp = (bytes: Buffer): PictureFile | null => {
  const size = (width: number, height: number) => ({ kind: 'webp' as const, width, height });
  switch (bytes.toString('latin1', 12, 16)) {
    case 'VP8X':
      return size(bytes.readUIntLE(24, 3) + 1, bytes.readUIntLE(27, 3) + 1);
    case 'VP8L': {
      const bits = bytes.readUInt32LE(21);
      // Both sizes are stored less one, in 14 bits each: 399 in the lowest bits means a width of
      // 400.
      return size((bits & 0x3fff) + 1, ((bits >> 14) & 0x3fff) + 1);
    }
    case 'VP8 ':
      return size(bytes.readUInt16LE(26) & 0x3fff, bytes.readUInt16LE(28) & 0x3fff);
    default:
      return null;
  }
};

export const pictureFileOf = (bytes: Buffer): PictureFile | null => {
  // With 32 bytes at hand, the fixed offsets read for PNG and WebP all lie inside.
  if (bytes.length < 32) return null;
  if (bytes.toString('latin1', 1, 4) === 'PNG')
    return { kind: 'png', width: bytes.readUInt32BE(16), height: bytes.readUInt32BE(20) };
  if (bytes.readUInt16BE(0) === 0xffd8) return jpeg(bytes);
  return bytes.toString('latin1', 8, 12) === 'WEBP' ? webp(bytes) : null;
};

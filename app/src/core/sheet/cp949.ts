/**
 * Text saved by Korean Windows programs (code page 949, "EUC-KR" on the web). The runtime's decoder knows only the
 * older half of it: 2,350 syllables and the symbols. The other 8,822 syllables stand around that half, in order.
 */

const UNKNOWN = 0xfffd;
const SYLLABLES = { first: 0xac00, last: 0xd7a3 };
/** Signs of the standard that the runtime's decoder lacks. */
const SIGNS = { 41702: '€', 41703: '®' };

const isOlderHalf = (lead: number, trail: number) => lead >= 0xa1 && trail >= 0xa1;
const isTrail = (byte: number) =>
  (byte >= 0x41 && byte <= 0x5a) || (byte >= 0x61 && byte <= 0x7a) || (byte >= 0x81 && byte <= 0xfe);

/** From the two bytes of a character, read as one number, to its UTF-16 unit; 0 where there is none. */
const makeTable = () => {
  const table = new Uint16Array(0x10000);
  const decoder = new TextDecoder('euc-kr');
  const known = new Set<number>();
  for (let lead = 0xa1; lead <= 0xfe; lead++) {
    for (let trail = 0xa1; trail <= 0xfe; trail++) {
      const unit = decoder.decode(Uint8Array.of(lead, trail)).charCodeAt(0);
      const isPrivate = unit >= 0xe000 && unit < 0xf900;
      if (unit === UNKNOWN || isPrivate) continue;
      table[lead * 256 + trail] = unit;
      known.add(unit);
    }
  }
  for (const [bytes, sign] of Object.entries(SIGNS)) table[Number(bytes)] = sign.charCodeAt(0);

  let syllable = SYLLABLES.first;
  for (let lead = 0x81; lead <= 0xc6; lead++) {
    for (let trail = 0x41; trail <= 0xfe; trail++) {
      if (!isTrail(trail) || isOlderHalf(lead, trail)) continue;
      while (known.has(syllable)) syllable++;
      if (syllable > SYLLABLES.last) return table;
      table[lead * 256 + trail] = syllable++;
    }
  }
  return table;
};

export const decodeCp949 = (bytes: Uint8Array): string => {
  const table = makeTable();
  const units = new Uint16Array(bytes.length);
  let length = 0;
  for (let i = 0; i < bytes.length; i++) {
    const lead = bytes[i]!;
    if (lead < 0x80) {
      units[length++] = lead;
      continue;
    }
    const trail = bytes[i + 1] ?? 0;
    const unit = table[lead * 256 + trail]!;
    units[length++] = unit || UNKNOWN;
    // A plain letter after a stray byte is itself again, or a broken character would swallow a comma.
    if (unit || trail >= 0x80) i++;
  }
  return Buffer.from(units.buffer, 0, length * 2).toString('utf16le');
};

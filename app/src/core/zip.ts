/** The files inside a ZIP container, found by its directory and unpacked only when asked for. */
import { inflateRawSync } from 'node:zlib';

/** What one entry may grow to. */
const MAX_UNPACKED = 200 * 1024 * 1024;

const LEAST_PIECE = 64 * 1024;

const END = { signature: Buffer.from('PK\x05\x06', 'latin1'), size: 22, longestComment: 0xffff };
const RECORD = { signature: 0x02014b50, size: 46 };
const LOCAL_SIZE = 30;
const STORED = 0;
const DEFLATED = 8;

const failure = (code: string, message: string) => Object.assign(new Error(message), { code });

export type Entries = Map<string, () => Buffer>;

export const unzip = (bytes: Buffer): Entries => {
  const end = findEnd(bytes);
  const count = bytes.readUInt16LE(end + 10);
  let at = bytes.readUInt32LE(end + 16);
  const entries: Entries = new Map();
  for (let n = 0; n < count && at + RECORD.size <= bytes.length; n++) {
    if (bytes.readUInt32LE(at) !== RECORD.signature) break;
    const method = bytes.readUInt16LE(at + 10);
    const sizes = { packed: bytes.readUInt32LE(at + 20), unpacked: bytes.readUInt32LE(at + 24) };
    const local = bytes.readUInt32LE(at + 42);
    const nameEnd = at + RECORD.size + bytes.readUInt16LE(at + 28);
    entries.set(bytes.toString('utf8', at + RECORD.size, nameEnd), () =>
      extract(bytes, local, sizes, method),
    );
    at = nameEnd + bytes.readUInt16LE(at + 30) + bytes.readUInt16LE(at + 32);
  }
  return entries;
};

const findEnd = (bytes: Buffer): number => {
  const last = bytes.length - END.size;
  const first = Math.max(0, last - END.longestComment);
  const found = last < 0 ? -1 : bytes.subarray(first).lastIndexOf(END.signature, last - first);
  if (found < 0) throw failure('NOT_A_ZIP', 'not a ZIP file');
  return first + found;
};

interface Sizes {
  packed: number;
  /** As the directory tells it, which may be wrong. */
  unpacked: number;
}

const extract = (bytes: Buffer, local: number, { packed, unpacked }: Sizes, method: number): Buffer => {
  const start = local + LOCAL_SIZE + bytes.readUInt16LE(local + 26) + bytes.readUInt16LE(local + 28);
  const data = bytes.subarray(start, start + packed);
  if (method === STORED) return data;
  if (method !== DEFLATED) throw failure('UNKNOWN_PACKING', `packed by method ${method}`);
  // The whole and a little more in one piece: putting pieces together takes longer than unpacking.
  const chunkSize = Math.min(Math.max(unpacked, LEAST_PIECE), MAX_UNPACKED) + 1024;
  return inflateRawSync(data, { maxOutputLength: MAX_UNPACKED, chunkSize });
};

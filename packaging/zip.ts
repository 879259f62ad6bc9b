/*
 * Packs a folder into a ZIP archive that is held in memory as a whole. Each file adds a header
 * with its compressed bytes to one list and an entry to the directory, and a running offset ties
 * the two together. The directory follows all bodies, and the end record says where it starts.
 */
import { readdirSync, readFileSync, statSync } from 'node:fs';
import { basename, join, sep } from 'node:path';
import { crc32, deflateRawSync } from 'node:zlib';

const UTF8_NAMES = 0x0800;
const DEFLATED = 8;
/** 1980-01-01: the same program gives the same package. */
const DATE = 0x0021;

/** A ZIP file with this folder in it. */
export const zipFolder = (folder: string): Buffer => {
  const bodies: Buffer[] = [];
  const directory: Buffer[] = [];
  let offset = 0;
  // Sorting makes the order independent of how the file system lists the folder.
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter(path => statSync(join(folder, path)).isFile())
    .sort();
  for (const path of files) {
    const content = readFileSync(join(folder, path));
    const packed = deflateRawSync(content, { level: 9 });
    // ZIP names use forward slashes, whatever the system's separator is.
    const name = Buffer.from([basename(folder), ...path.split(sep)].join('/'));
    // Both headers share these fields, from the version that is needed to the length of the extra field.
    const fields = Buffer.alloc(26);
    fields.writeUInt16LE(20, 0);
    fields.writeUInt16LE(UTF8_NAMES, 2);
    fields.writeUInt16LE(DEFLATED, 4);
    fields.writeUInt16LE(DATE, 8);
    fields.writeUInt32LE(crc32(content), 10);
    fields.writeUInt32LE(packed.length, 14);
    fields.writeUInt32LE(content.length, 18);
    fields.writeUInt16LE(name.length, 22);

    const place = Buffer.alloc(14);
    place.writeUInt32LE(offset, 10);
    bodies.push(Buffer.from('PK\x03\x04', 'latin1'), fields, name, packed);
    directory.push(Buffer.from('PK\x01\x02\x14\x00', 'latin1'), fields, place, name);
    // 30 is the signature of 4 bytes and the 26 of `fields`: a name of 10 bytes and 100 packed
    // bytes move the offset by 140.
    offset += 30 + name.length + packed.length;
  }
  const end = Buffer.alloc(22);
  end.write('PK\x05\x06', 'latin1');
  // The counts have 16 bits, so more than 65,535 files make this throw.
  end.writeUInt16LE(files.length, 8);
  end.writeUInt16LE(files.length, 10);
  end.writeUInt32LE(Buffer.concat(directory).length, 12);
  end.writeUInt32LE(offset, 16);
  return Buffer.concat([...bodies, ...directory, end]);
};

import { createHash } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';

const TEXT = 1;
const CLOSE = 8;
const PING = 9;
const PONG = 10;

/** One end of a web socket, for texts only. */
export class Socket {
  onText: (text: string) => void = () => {};
  onClose: () => void = () => {};
  open = true;
  /** The longest text that is taken, in bytes. */
  most: number;
  /** Until then anything but one whole text ends the connection: all else would only fill the memory. */
  isKnown = false;
  #stream: Duplex;
  #rest: Buffer[] = [];
  #size = 0;
  /** So many bytes have to be there before it is worth looking again. */
  #need = 6;
  #parts: Buffer[] = [];
  #partsSize = 0;

  constructor(request: IncomingMessage, stream: Duplex, most: number) {
    this.most = most;
    const accept = createHash('sha1')
      .update(`${request.headers['sec-websocket-key']}258EAFA5-E914-47DA-95CA-C5AB0DC85B11`)
      .digest('base64');
    stream.write(
      `HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Accept: ${accept}\r\n\r\n`,
    );
    this.#stream = stream;
    stream.on('data', chunk => this.#read(chunk));
    stream.on('error', () => this.close());
    stream.on('close', () => this.close());
  }

  send(text: string) {
    if (this.open) this.#frame(TEXT, Buffer.from(text));
  }

  close() {
    if (!this.open) return;
    this.open = false;
    this.#stream.destroy();
    this.onClose();
  }

  #frame(kind: number, body: Buffer) {
    const size = body.length;
    const head = Buffer.alloc(size < 126 ? 2 : size < 65_536 ? 4 : 10);
    head[0] = 0x80 | kind;
    if (size < 126) head[1] = size;
    else if (size < 65_536) {
      head[1] = 126;
      head.writeUInt16BE(size, 2);
    } else {
      head[1] = 127;
      head.writeBigUInt64BE(BigInt(size), 2);
    }
    this.#stream.write(Buffer.concat([head, body]));
  }

  #read(chunk: Buffer) {
    this.#rest.push(chunk);
    this.#size += chunk.length;
    while (this.open && this.#size >= this.#need && this.#next());
  }

  /** Takes one frame from what has arrived; false when it is not whole yet. */
  #next(): boolean {
    const data = this.#rest.length === 1 ? this.#rest[0]! : Buffer.concat(this.#rest);
    this.#rest = [data];
    let size = data[1]! & 127;
    let at = 2;
    if (size >= 126) {
      at = size === 126 ? 4 : 10;
      this.#need = at + 4;
      if (data.length < this.#need) return false;
      size = at === 4 ? data.readUInt16BE(2) : Number(data.readBigUInt64BE(2));
    }
    if (this.#partsSize + size > this.most) {
      this.close();
      return false;
    }
    this.#need = at + 4 + size;
    if (data.length < this.#need) return false;
    const mask = data.subarray(at, at + 4);
    const body = Buffer.from(data.subarray(at + 4, this.#need));
    for (let i = 0; i < size; i++) body[i]! ^= mask[i & 3]!;
    this.#rest = [data.subarray(this.#need)];
    this.#size = data.length - this.#need;
    this.#need = 6;
    this.#take(data[0]! & 15, Boolean(data[0]! & 0x80), body);
    return true;
  }

  #take(kind: number, last: boolean, body: Buffer) {
    if (kind === CLOSE || !(this.isKnown || (kind === TEXT && last))) return this.close();
    if (kind === PING) return this.#frame(PONG, body);
    if (kind === PONG) return;
    this.#parts.push(body);
    this.#partsSize += body.length;
    if (!last) return;
    const text = (this.#parts.length === 1 ? body : Buffer.concat(this.#parts)).toString();
    this.#parts = [];
    this.#partsSize = 0;
    this.onText(text);
  }
}

import { randomBytes } from 'node:crypto';
import { readFileSync } from 'node:fs';
import type { IncomingMessage, ServerResponse } from 'node:http';
import type { Duplex } from 'node:stream';
import { http } from './node-http.ts';
import { Socket } from './socket.ts';

export interface PageFile {
  type: string;
  body: string | Buffer;
}
/** Answers the program's own files by their path, beginning with `/index.html`. */
export type PageFiles = (path: string) => PageFile | null | Promise<PageFile | null>;

/** A problem report carries three pictures of 2 MB. */
const LONGEST_PARCEL = 32 * 1024 * 1024;
/** So many characters of a list go at once: both sides have read them in a moment. */
const PIECE = 200_000;
/** The page would take what comes at the same moment in one go. */
const PAUSE_MS = 4;
/** Whoever has the key shows it at once. */
const KEY_MS = 10_000;

const WIRE = readFileSync(new URL('./page/wire.js', import.meta.url));
/** In the program's own colour: for each other one that a window shows the browser would keep 0.7 MB for good. */
const blank = (background: string) =>
  `<!doctype html><meta charset="utf-8"><title> </title><body style="margin:0;overflow:hidden;background:${background}">`;

const manifest = (name: string, background: string) =>
  JSON.stringify({
    name,
    short_name: name,
    id: '/',
    scope: '/',
    start_url: '/index.html',
    display: 'standalone',
    version: '1.0.0',
    // The title bar takes it.
    theme_color: background,
    background_color: background,
    icons: [{ src: '/icon.png', sizes: '256x256', type: 'image/png', purpose: 'any' }],
    permissions_policy: {
      'cross-origin-isolated': ['self'],
      'controlled-frame': ['self'],
      'clipboard-write': ['self'],
    },
  });

/** Serves the program's page on the loopback port and holds the wire to it. */
export class PageServer {
  /** Handed to the page over the debugging line; whoever calls without it is not our page. */
  readonly key = randomBytes(24).toString('base64url');
  readonly web = http.createServer((request, response) => void this.#answer(request, response));
  onMessage: (message: unknown) => void = () => {};
  #manifest: string;
  #blank: string;
  #origin: string;
  #files: PageFiles;
  #socket: Socket | null = null;
  #parcel: string[] = [];

  constructor(name: string, background: string, origin: string, files: PageFiles) {
    this.#manifest = manifest(name, background);
    this.#blank = blank(background);
    this.#origin = origin.replace(/\/$/, '');
    this.#files = files;
    this.web.on('upgrade', (request, stream) => this.#connect(request, stream));
  }

  /** What is said at the same moment goes in one parcel, here as on the way back: that costs a third. */
  send(message: object) {
    this.#post(JSON.stringify(message));
  }

  /** A long list goes in pieces, between which both sides have time for others. What it holds may change meanwhile. */
  async answer(id: number, value: unknown) {
    if (!Array.isArray(value)) return this.send({ id, value });
    let piece: string[] = [];
    let size = 0;
    for (const entry of [...value]) {
      const text = JSON.stringify(entry) ?? 'null';
      piece.push(text);
      size += text.length;
      if (size < PIECE) continue;
      this.#post(`{"id":${id},"part":[${piece.join()}]}`);
      piece = [];
      size = 0;
      await new Promise(done => setTimeout(done, PAUSE_MS));
    }
    this.#post(`{"id":${id},"value":[${piece.join()}]}`);
  }

  #post(message: string) {
    if (this.#parcel.push(message) > 1) return;
    setImmediate(() => {
      const parcel = this.#parcel.splice(0);
      this.#socket?.send(`[${parcel.join()}]`);
    });
  }

  #connect(request: IncomingMessage, stream: Duplex) {
    if (request.url !== '/wire' || request.headers.origin !== this.#origin) return void stream.destroy();
    const socket = new Socket(request, stream, this.key.length);
    const late = setTimeout(() => socket.close(), KEY_MS);
    socket.onClose = () => clearTimeout(late);
    socket.onText = key => {
      if (key !== this.key) return socket.close();
      clearTimeout(late);
      socket.isKnown = true;
      socket.most = LONGEST_PARCEL;
      this.#socket?.close();
      this.#socket = socket;
      socket.onText = parcel => {
        for (const message of JSON.parse(parcel)) this.onMessage(message);
      };
    };
  }

  async #answer(request: IncomingMessage, response: ServerResponse) {
    const path = (request.url ?? '/').split('?')[0]!;
    const file = await this.#find(path).catch(error => {
      console.error(error);
      return null;
    });
    response.writeHead(file ? 200 : 404, {
      'content-type': file?.type ?? 'text/plain',
      'cache-control': 'no-store',
    });
    response.end(file?.body);
  }

  async #find(path: string): Promise<PageFile | null> {
    if (path === '/.well-known/manifest.webmanifest') {
      return { type: 'application/manifest+json', body: this.#manifest };
    }
    if (path === '/wire.js') return { type: 'text/javascript', body: WIRE };
    if (path === '/window.html') return { type: 'text/html', body: this.#blank };
    const file = await this.#files(path);
    if (path !== '/index.html' || !file) return file;
    // Before any script of the page.
    const body = String(file.body).replace(/<head[^>]*>/, head => `${head}<script src="/wire.js"></script>`);
    return { ...file, body };
  }
}

/** One port for everything: TLS and plain HTTP are told apart by a connection's first byte. */
import { once } from 'node:events';
import http, { type RequestListener } from 'node:http';
import https from 'node:https';
import net from 'node:net';
import type { Certificate } from './certificate.ts';

const TLS_HANDSHAKE = 0x16;

export interface DoorOptions {
  certificate: Certificate;
  answer: RequestListener;
  /** A port that is open already, and the connections that have come to it so far. */
  server?: net.Server;
  early?: net.Socket[];
}

export const openDoor = async ({
  certificate,
  answer,
  server = net.createServer(),
  early = [],
}: DoorOptions) => {
  const secure = https.createServer({ key: certificate.key, cert: certificate.certificate }, answer);
  const plain = http.createServer(answer);
  const open = new Set<net.Socket>();

  const enter = (socket: net.Socket) => {
    open.add(socket);
    socket.on('close', () => open.delete(socket));
    socket.on('error', () => socket.destroy());
    socket.once('readable', () => {
      const first: Buffer | null = socket.read();
      if (!first) return;
      socket.unshift(first);
      (first[0] === TLS_HANDSHAKE ? secure : plain).emit('connection', socket);
    });
  };

  server.removeAllListeners('connection').on('connection', enter);
  early.forEach(enter);
  if (!server.listening) await once(server.listen(0, '127.0.0.1'), 'listening');
  return {
    port: (server.address() as net.AddressInfo).port,
    close: async () => {
      const closed = new Promise(done => server.close(done));
      for (const socket of open) socket.destroy();
      await closed;
    },
  };
};

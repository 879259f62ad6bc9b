/** The way of this process's own requests into the practice world. */

import { X509Certificate } from 'node:crypto';
import { syncBuiltinESMExports } from 'node:module';
import tls, { type ConnectionOptions, type PeerCertificate, type TLSSocket } from 'node:tls';

const OWN_MACHINE = /^(localhost|127\.\d+\.\d+\.\d+|::1)$/;

/**
 * Every https request of this process, whatever its host, goes to the practice server and accepts nothing but its
 * certificate. Addresses of this machine stay as they are. Gives back the way out.
 */
export const enterPractice = ({ port, certificate }: { port: number; certificate: string }) => {
  const real = tls.connect;
  const { raw } = new X509Certificate(certificate);
  const open = new Set<TLSSocket>();

  const refuseOthers = (host: string, peer: PeerCertificate) =>
    peer.raw.equals(raw) ? undefined : new Error(`${host}: not the practice server's certificate`);

  const connect = (options: ConnectionOptions, ...rest: []) => {
    const host = options.servername || options.host || '';
    if (OWN_MACHINE.test(options.host ?? '')) return real(options, ...rest);
    const socket = real({
      ...options,
      host: '127.0.0.1',
      port,
      servername: host,
      ca: certificate,
      rejectUnauthorized: true,
      checkServerIdentity: refuseOthers,
    });
    open.add(socket);
    socket.on('close', () => open.delete(socket));
    return socket;
  };

  const use = (way: typeof tls.connect) => {
    tls.connect = way;
    syncBuiltinESMExports();
  };
  use(connect as typeof tls.connect);
  return () => {
    use(real);
    for (const socket of open) socket.destroy();
  };
};

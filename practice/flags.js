/**
 * What a browser must be started with to live in the practice world: every host name leads to its port, and its
 * certificate is accepted by the digest of its key. All other checks stay on.
 * @param {{ port: number, spki: string, sparing?: string[] }} world  a test adds what spares the computer
 */
export const browserFlags = ({ port, spki, sparing = [] }) => ({
  /** For `--host-resolver-rules`, behind rules of one's own. */
  resolve: `MAP * 127.0.0.1:${port}, EXCLUDE 127.0.0.1`,
  flags: [
    `--ignore-certificate-errors-spki-list=${spki}`,
    `--ip-address-space-overrides=127.0.0.1:${port}=public`,
    // A proxy of the system would lead past the practice world to the real sites.
    '--no-proxy-server',
    ...sparing,
  ],
});

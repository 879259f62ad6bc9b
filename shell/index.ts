/** The desktop layer: what stands in `types.ts`, ready to use. */
export { Application } from './application.ts';
export { GoneError } from './connection.ts';
export { LoadError } from './load-error.ts';
export type { PageFile, PageFiles } from './page-server.ts';
export type * from './types.ts';

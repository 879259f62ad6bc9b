/** The desktop layer: what stands in `types.ts`, ready to use. */
export { Application } from './application.ts';
export { LoadError } from './load-error.ts';
export type * from './types.ts';

/** Where the KREAM tools answer the phone. While they don't, it hears that this version can't. */
import type { Result } from '../../contract/page.ts';
import type { KreamArea } from '../../contract/server.ts';

/** `act` is one of the area's acts, its values are checked: see `jobs/kream.ts`. */
export interface KreamRequest {
  area: KreamArea;
  act: string;
  [value: string]: unknown;
}

export const kreamTools: {
  run:
    | ((request: KreamRequest, progress: (text: string) => void) => Promise<Result<{ result: object }>>)
    | null;
  /** How a tool stands; null: there is nothing to show. */
  board: ((area: KreamArea) => object | null | Promise<object | null>) | null;
} = { run: null, board: null };

/** The page's way to the core, made from the contract: the global `jw`. */
import type { Wire } from '../../../shell/types.ts';
import {
  type Bridge,
  brokenReply,
  EVENTS,
  REPORTS,
  REQUESTS,
  type Request,
  toPlain,
} from '../../contract/page.ts';

declare global {
  var wire: Wire;
  var jw: Bridge;
}

const converted = ({ converts }: Request, given: unknown[]) =>
  converts.map((convert, at) => convert(given[at]));

const request =
  (row: Request) =>
  async (...given: unknown[]) => {
    try {
      return await wire.ask(row.name, converted(row, given).map(toPlain));
    } catch (error) {
      console.error(`${row.name}:`, error);
      return brokenReply(row);
    }
  };

const report =
  (row: Request) =>
  (...given: unknown[]) =>
    wire.tell(row.name, converted(row, given)[0]);

const subscription =
  ({ name }: { name: string }) =>
  (callback: (payload: unknown) => void) =>
    wire.hear(name, payload => callback(payload));

/** The same members, each made into what `make` gives for its row. */
const each = <Row, Made>(rows: Record<string, Row>, make: (row: Row) => Made) =>
  Object.entries(rows).map(([member, row]) => [member, make(row)] as const);

globalThis.jw = Object.fromEntries<unknown>([
  ...each(REQUESTS, request),
  ...each(REPORTS, report),
  ...each(EVENTS, subscription),
]) as Bridge;

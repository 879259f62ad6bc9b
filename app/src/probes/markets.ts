/** How fast the resale markets answer, and with what. */
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { sleep, uptime } from '../core/clock.ts';
import { askServer, HOMES, kream, kreamHistory, poizon, probeKreamWords } from '../market/index.ts';
import { reasonOf } from './failures.ts';
import type { Tools } from './tools.ts';

/** A failure is an answer, too. */
const timed = async <T>(job: Promise<T>): Promise<{ answer: T | { error: string }; ms: number }> => {
  // The job is already running when it arrives here, so what it did before its first await is not
  // in `ms`. A rejection becomes an answer with an `error`, and its time counts as well.
  const started = uptime();
  const answer = await job.catch(error => ({ error: reasonOf(error) }));
  return { answer, ms: uptime() - started };
};

const isOk = (answer: object | null) => answer !== null && 'ok' in answer && answer.ok === true;

const BETWEEN_MS = 4000;

/** Both markets and the maker's server side by side, for one model after the other. */
export const timeLookups = async ({ value, say }: Tools) => {
  for (const model of value.split(',').filter(Boolean)) {
    const started = uptime();
    let partialMs: number | null = null;
    const onPartial = () => {
      // Keeps the time of the first partial answer only; it stays null when none came.
      partialMs ??= uptime() - started;
    };
    // All three start together. `timed` turns failures into answers, so one that fails leaves the
    // figures of the other two intact.
    const [atKream, atPoizon, served] = await Promise.all([
      timed(kream(model, null, null, { urgent: true })),
      timed(poizon(model, null, { sizes: true, urgent: true, onPartial })),
      timed(askServer(model)),
    ]);
    const { answer } = atPoizon;
    // A failed job's answer has only `error`, hence the `in` checks before each field that a
    // failure lacks.
    say({
      model,
      kream_ms: atKream.ms,
      kream_ok: isOk(atKream.answer),
      poizon_ms: atPoizon.ms,
      poizon_ok: isOk(answer),
      poizon_src: 'src' in answer ? answer.src : '',
      poizon_partial_ms: partialMs,
      api_ms: served.ms,
      api_ok: isOk(served.answer),
      api_cached: served.answer !== null && 'cached' in served.answer && served.answer.cached,
      steps: 'diag' in answer ? answer.diag?.steps : [],
    });
    await sleep(BETWEEN_MS);
  }
  say('끝');
};

/** The trades that KREAM shows at once, without asking for more. */
export const readTrades = async ({ value, say }: Tools) => {
  const { answer } = await timed(
    kreamHistory(`${HOMES.kream}products/${value}`, { urgent: true, maxLoads: 0 }),
  );
  // The counts cover all rows, the sample only the first eight; after a failure both counts are 0
  // and `error` tells why.
  const rows = 'rows' in answer ? answer.rows : [];
  const error = 'error' in answer ? answer.error : undefined;
  const fast = rows.filter(row => row.fast).length;
  say({ ok: 'ok' in answer, error, n: rows.length, fast, sample: rows.slice(0, 8) });
};

/**
 * Three levels up from app/src/probes, which is the folder that holds `app`.
 */
const FINDINGS = join(import.meta.dirname, '../../../findings/실측');

export const keepKreamWords = async ({ say }: Tools) => {
  const words = await probeKreamWords();
  // `recursive` makes missing parents and accepts a folder that exists; the file itself is
  // overwritten on each run.
  await mkdir(FINDINGS, { recursive: true });
  const file = join(FINDINGS, 'kream_words_probe.json');
  await writeFile(file, JSON.stringify(words, null, 1));
  say('끝', file);
};

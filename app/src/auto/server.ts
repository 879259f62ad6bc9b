/** The maker's server, as an engine asks it. A run of hours doesn't end because it is away for a while. */
import { PATHS, QUESTIONS } from '../../contract/server.ts';
import { now, uptime } from '../core/clock.ts';
import { isAway, ServerError } from '../core/server-request.ts';
import type { Engine, Server, Services } from './parts.ts';
import { Halt, Refused, Unanswered, unlessHalted } from './stops.ts';

const AGAIN_MS = 30_000;
/** A question that finds nobody has given up by then, and the one whether anybody is there. */
const LONGEST_QUESTION = 150_000;
const LOOK_MS = 2000;
const AWAY = '서버에 연결할 수 없어 기다려요. 연결되면 이어서 해요.';

/** Refuse the user, whatever he asks. Any other refusal is of what was asked. */
export const TO_THE_USER = [401, 403, 429];

/** It has no platform's name, for which `job.wait` is made. */
const ITSELF = '';

type Question = Parameters<Services['ask']>;

export const makeServer = (engine: Engine): Server => {
  const { services } = engine;
  const isInRun = () => engine.running && engine.job.status === 'running';

  /** Whoever wants an end doesn't wait for the answer. */
  const orEnd = async <T>(question: Promise<T>): Promise<T> => {
    const answered = question.then(answer => ({ answer }));
    for (;;) {
      const given = await Promise.race([answered, engine.pipeline.wait(LOOK_MS)]);
      if (given) return given.answer;
      if (engine.stopAsked) throw new Halt(engine.stopAsked);
    }
  };

  const answers = async (...question: Question): Promise<boolean> =>
    (await orEnd(services.ask(...question)).catch(unlessHalted)) !== null;

  /** By path, the last question that it has answered. */
  const answered = new Map<string, Question>();
  /** It still answers what was asked about another product. One that refuses all ends the run, which says why. */
  const isRefusedHere = async (path: string, error: unknown): Promise<boolean> => {
    const isOfQuestion = error instanceof ServerError && !TO_THE_USER.includes(error.status);
    const other = path === PATHS.autoPermit ? undefined : answered.get(path);
    return isOfQuestion && other !== undefined && answers(...other);
  };

  let awayFrom = 0;

  const noteAway = () => {
    const { job, records } = engine;
    const isKnown = ITSELF in job.wait;
    job.wait[ITSELF] = { until: now() + AGAIN_MS + LONGEST_QUESTION, text: AWAY };
    if (isKnown) return;
    awayFrom = uptime();
    records.log(AWAY);
    records.save();
  };

  const noteBack = () => {
    const { job, records } = engine;
    if (!(ITSELF in job.wait)) return;
    delete job.wait[ITSELF];
    // Nobody has worked meanwhile: no rest is due for it.
    if (job.work_from) job.work_from = Math.min(now(), job.work_from + uptime() - awayFrom);
    records.log('서버에 다시 연결됐어요.');
    records.save();
  };

  const ask: Services['ask'] = async <T>(...question: Question): Promise<T> => {
    let answersOthers = false;
    for (;;) {
      if (!isInRun()) return services.ask<T>(...question);
      if (!QUESTIONS.includes(question[1])) return orEnd(services.ask<T>(...question));
      try {
        const answer = await orEnd(services.ask<T>(...question));
        noteBack();
        answered.set(question[1], question);
        return answer;
      } catch (error) {
        if (!isInRun()) throw error;
        if (!isAway(error)) {
          const isRefused = await isRefusedHere(question[1], error);
          throw isRefused ? new Refused((error as Error).message, { cause: error }) : error;
        }
        if (answersOthers) throw new Unanswered(error.message, { cause: error });
      }
      // Without a permit nothing goes on, whatever else is answered.
      answersOthers = question[1] !== PATHS.autoPermit && (await answers('GET', PATHS.autoPolicy));
      // It may have come back just now: the question is asked once more.
      if (answersOthers || !isInRun()) continue;
      noteAway();
      await engine.pipeline.pause(AGAIN_MS);
    }
  };

  return { ask };
};

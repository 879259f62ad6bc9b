/** Between the user's phone and his program: what the phone wants waits here until the program asks for it. */
import {
  type AutoBoard,
  type FramesAnswer,
  JOB_NEWS,
  type JobResult,
  type JobResults,
  type KreamArea,
  type LiveCommand,
  type LiveFrame,
  type LoadingFrame,
  PATHS,
  type PhoneJob,
  type PollAnswer,
  WATCH,
} from '../../app/contract/server.ts';
import { type Area, type Office, type OwnCall, perAccount } from './call.ts';

const ASK_AGAIN_S = 0.5;

/** A phone that is paired with the account. */
export class Phone {
  /** What the program has sent: the lines of the last job, the boards, and each part of the page that it shows. */
  progress: string[] = [];
  autoBoard: AutoBoard | null = null;
  readonly kreamBoards = new Map<KreamArea, object>();
  frames: LiveFrame[] = [];
  /** The page that is on its way, or the last one that came. */
  page: LoadingFrame | LiveFrame | null = null;
  /** How many pictures have come. */
  pictures = 0;

  #lastId = 0;
  readonly #waiting: PhoneJob[] = [];
  /** The program may never have got it: it gets it again when it asks for the next without having said a word of it. */
  #given: PhoneJob | null = null;
  readonly #asked = new Map<number, (result: JobResult) => void>();
  #commands: LiveCommand[] = [];
  #looks: string[] = [];
  #told = '';
  #news = Promise.withResolvers<void>();

  /** What it is looking at from now on, in the words of `WATCH`. */
  look(...words: string[]) {
    this.#looks = words;
    this.#tell();
  }

  /** Has the program do something, and waits for what comes of it. */
  ask<K extends keyof JobResults>(kind: K, params: object = {}): Promise<JobResult<JobResults[K]>> {
    const id = ++this.#lastId;
    this.#waiting.push({ id, kind, params });
    this.#tell();
    return new Promise(done => this.#asked.set(id, done as never));
  }

  command(command: LiveCommand) {
    this.#commands.push(command);
  }

  // ---- the program's side -------------------------------------------------------------------------------

  #tell() {
    this.#news.resolve();
    this.#news = Promise.withResolvers();
  }

  /** Ends as soon as there is something that the program has not been told. */
  news = async () => {
    if (!this.#given && this.#waiting.length === 0 && this.#told === this.#looks.join())
      await this.#news.promise;
  };

  poll(): PollAnswer {
    this.#told = this.#looks.join();
    const job = this.#given ?? this.#waiting.shift();
    if (job) this.progress = [];
    this.#given = job ?? null;
    return { delay: ASK_AGAIN_S, watch: this.#looks, ...(job && { job }) };
  }

  report(text: string) {
    this.#given = null;
    this.progress.push(text);
  }

  settle(id: number, result: JobResult) {
    this.#given = null;
    this.#asked.get(id)?.(result);
    this.#asked.delete(id);
  }

  show(frames: (LiveFrame | LoadingFrame)[]) {
    for (const frame of frames) {
      if (frame.page !== this.page?.page) this.frames = [];
      this.page = frame;
      if (!('img' in frame)) continue;
      this.pictures++;
      this.frames = [...this.frames.filter(({ seg }) => seg !== frame.seg), frame];
    }
  }

  /** What the live page is to do next. */
  answerFrames = (): FramesAnswer => ({
    cmds: this.#commands.splice(0),
    watching: this.#looks.includes(WATCH.live),
  });
}

export const phoneRelay = ({ clock }: Office) => {
  const phoneOf = perAccount(() => new Phone());
  /** Whose program has asked last. */
  let last: Phone | null = null;

  const poll = async ({ account, query, isOpen }: OwnCall) => {
    const phone = phoneOf(account);
    last = phone;
    await Promise.race([phone.news(), clock.sleep(Number(query.get('wait')) * 1000)]);
    // Nobody would hear of a job that is handed out now.
    return isOpen() ? phone.poll() : {};
  };

  const calls: Area = {
    own: {
      [`POST ${PATHS.phonePoll.replace(/\?.*/, '')}`]: poll,
      [`POST ${PATHS.phoneJob}{id}${JOB_NEWS.progress}`]: ({ account, body }) => {
        phoneOf(account).report(body.text);
        return { ok: true };
      },
      [`POST ${PATHS.phoneJob}{id}${JOB_NEWS.result}`]: ({ account, body }, { id }) => {
        phoneOf(account).settle(Number(id), body);
        return { ok: true };
      },
      [`POST ${PATHS.phoneAutoBoard}`]: ({ account, body }) => {
        phoneOf(account).autoBoard = body.data;
        return { ok: true };
      },
      [`POST ${PATHS.phoneKreamBoard}`]: ({ account, body }) => {
        phoneOf(account).kreamBoards.set(body.area, body.data);
        return { ok: true };
      },
      [`POST ${PATHS.phoneFrames}`]: ({ account, body }) => {
        phoneOf(account).show(body.frames);
        return phoneOf(account).answerFrames();
      },
    },
  };
  return { calls, phoneOf, last: () => last };
};

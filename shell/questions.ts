import type { Session } from './connection.ts';
import type { DialogAnswer, DialogRequest } from './types.ts';

/** Beyond so many texts that the user has not read yet, a page waits until he has. */
const MOST_UNREAD = 10;
const REFUSED: DialogAnswer = { accept: false };
/** So long a page takes at most to set out when the program sends it. */
const WAY_MS = 1000;
/** So long the browser takes until a page that tells of itself counts. */
const ARRIVAL_MS = 100;
const pause = (ms: number) => new Promise(done => setTimeout(done, ms));

/** Where the user sees what a page asks, and how the browser gets its answer. */
export interface Asking {
  /** Puts a question to the user. */
  ask(from: string, request: DialogRequest): Promise<DialogAnswer>;
  /** Takes it away again. */
  unask(number: number): Promise<unknown>;
  /** Takes everything away, but for texts that may stay to be read. */
  unaskAll(unreadStays: boolean): Promise<unknown>;
  /** Ends when the browser has it. */
  answer(number: number, answer: DialogAnswer): Promise<unknown>;
}

export interface Question extends DialogRequest {
  defaultPrompt: string;
}

/** A question of our own, which nobody sees. */
export const NOTHING = 'shell:nothing';

/** The frame that is about to ask. */
export interface Asker {
  frameId: string;
  message: string;
  /** A frame of another site: it can go while it asks. */
  isApart: boolean;
  /** Another page has taken its place, or it was removed. */
  isGone: boolean;
}

/** A question that the browser waits for. */
interface Open {
  question: Question;
  /** None when nobody has heard who it is. */
  asker: Asker | undefined;
  /** Nobody waits for the user's answer any more. */
  end: PromiseWithResolvers<DialogAnswer>;
  /** The frame has gone while it asked. */
  isLost: boolean;
  /** Settled when the browser has its answer. */
  answered: PromiseWithResolvers<void>;
}

/** What makes a line hear of the questions, and goes when it is deaf for a moment. */
const HEARING = ['Page.enable', 'Page.setInterceptFileChooserDialog'];

/**
 * What a page asks with `alert`, `confirm` and `prompt`.
 *
 * While a debugging line hears of them, the browser ends at an answer to a frame that is no more and, in some versions,
 * at a second question beside one that the line remembers. So an alert is closed at once, and its text shown afterwards;
 * the lines forget what the user is thinking about; and they are deaf while a frame gets its answer that has gone.
 *
 * The browser ends as well when lines are deafened while the page is on its way, or when it arrives while they remember a
 * question. So whatever is asked on the way is refused at once, as long as its frame is there to hear it.
 */
export class Questions {
  /** The lines have been deaf for a moment. */
  onDeaf = () => {};
  /** A question stays without an answer: the page can't go anywhere by itself until another one is over. */
  onStranded = () => {};
  readonly #asking: Asking;
  readonly #lines = new Map<Session, Map<string, object | undefined>>();
  readonly #open = new Set<Open>();
  readonly #askers: Asker[] = [];
  readonly #unread = new Set<Promise<unknown>>();
  /** The page is on its way to another document. */
  #going = false;
  /** The program has sent it there. */
  #leaving = false;
  /** Settled when the lines are not being handed on from one page to the next: deafened just then, they end the browser. */
  #calm: Promise<unknown> = Promise.resolve();
  #isCalm = true;
  #deaf: Promise<unknown> = Promise.resolve();
  /** The lines stay deaf until every open question has its answer. */
  #isParting = false;

  constructor(asking: Asking) {
    this.#asking = asking;
  }

  // ---- lines to the page --------------------------------------------------------------------------------

  /** Notes what a line wants to hear. */
  heed(line: Session, method: string, params?: object) {
    if (!HEARING.includes(method)) return;
    if (!this.#lines.has(line)) {
      this.#lines.set(line, new Map());
      line.onEnd(() => this.#lines.delete(line));
    }
    this.#lines.get(line)!.set(method, params);
  }

  #deafen() {
    for (const line of this.#lines.keys()) line.send('Page.disable').catch(() => {});
  }

  #hearAgain() {
    for (const [line, wishes] of this.#lines) {
      for (const [method, params] of wishes) line.send(method, params).catch(() => {});
    }
  }

  /** One after the other: the end of one would open the ears for the next. */
  #unheard(step: () => Promise<unknown>) {
    this.#deaf = this.#deaf.then(async () => {
      this.#deafen();
      await step().catch(() => {});
      this.#hearAgain();
      this.onDeaf();
    });
    return this.#deaf;
  }

  // ---- a question and its answer ------------------------------------------------------------------------

  /** The lines tell who is going to ask, the page's place what. */
  hear(asker: Asker) {
    this.#askers.push(asker);
    if (this.#askers.length > MOST_UNREAD) this.#askers.shift();
  }

  #opened(question: Question): Open {
    const at = this.#askers.findIndex(({ message }) => message === question.message);
    const asker = at < 0 ? undefined : this.#askers.splice(at, 1)[0];
    const open: Open = {
      question,
      asker,
      isLost: false,
      end: Promise.withResolvers(),
      answered: Promise.withResolvers(),
    };
    this.#open.add(open);
    return open;
  }

  /** The page stands still until it has its answer. */
  async asked(question: Question, decide: (request: DialogRequest) => Promise<DialogAnswer>) {
    const open = this.#opened(question);
    const { isGone = false, isApart = false } = open.asker ?? {};
    const isText = question.type === 'alert';
    const isRefused = this.#leaving || (isGone && !isText) || question.message === NOTHING;
    const answer = isRefused ? REFUSED : isText ? this.#tell(decide(question)) : decide(question);
    if (isGone && isApart) await this.#strand(open);
    else await this.#answer(open, await Promise.race([answer, open.end.promise]));
  }

  async #answer(open: Open, answer: DialogAnswer) {
    const send = () => this.#asking.answer(open.question.number, answer);
    // Nobody has thought about it for long: the frame is still there.
    const isSoon = this.#going || this.#leaving || open.question.type === 'alert';
    // The browser keeps a page for half a second when another takes its place, but no frame.
    const isSafe = this.#isParting || open.asker?.isApart === false;
    if (isSafe || (isSoon && !open.isLost)) await send().catch(() => {});
    else {
      await this.#whenCalm();
      await this.#unheard(send);
    }
    this.#over(open);
  }

  #over(open: Open) {
    this.#open.delete(open);
    open.answered.resolve();
  }

  /** Its frame had gone before anybody heard of it, and the lines remember it: any answer would end the browser. */
  async #strand(open: Open) {
    this.#over(open);
    await this.#whenCalm();
    await this.#forget();
    this.onStranded();
  }

  /** The lines remember no question any more. */
  #forget = () => this.#unheard(async () => {});

  #calmAfter(ms: number) {
    const calm = pause(ms).then(() => {
      if (calm === this.#calm) this.#isCalm = true;
    });
    this.#calm = calm;
    this.#isCalm = false;
  }

  async #whenCalm() {
    while (this.#going) await pause(ARRIVAL_MS);
    const calm = this.#calm;
    await calm;
    if (calm !== this.#calm) await this.#whenCalm();
  }

  /** A text needs no answer. */
  async #tell(read: Promise<DialogAnswer>): Promise<DialogAnswer> {
    if (this.#unread.size >= MOST_UNREAD) {
      if (!this.#going) this.#forget();
      return read;
    }
    this.#unread.add(read);
    read.finally(() => this.#unread.delete(read));
    return { accept: true };
  }

  /** Settled when the user has read every text. */
  read = () => Promise.all(this.#unread);

  async ask(from: string, request: DialogRequest): Promise<DialogAnswer> {
    if (request.type !== 'alert') {
      if (this.#going) return REFUSED;
      this.#forget();
    }
    return this.#asking.ask(from, request);
  }

  // ---- pages that go ------------------------------------------------------------------------------------

  goes() {
    this.#going = true;
    this.#end(() => true);
  }

  rests() {
    this.#going = false;
  }

  get isGoing() {
    return this.#going;
  }

  /** The program has it where it wants it. */
  stays() {
    this.#leaving = false;
  }

  #end(isOver: (open: Open) => boolean) {
    for (const open of [...this.#open].filter(isOver)) {
      open.end.resolve(REFUSED);
      const { type, number } = open.question;
      if (type !== 'alert') this.#asking.unask(number).catch(() => {});
    }
  }

  /** Another document is there. */
  moved() {
    for (const asker of this.#askers) asker.isGone = true;
    this.#going = false;
    this.#leaving = false;
    this.#calmAfter(ARRIVAL_MS);
    this.#lose(() => true);
  }

  frameGone(frameId: string) {
    for (const asker of this.#askers) if (asker.frameId === frameId) asker.isGone = true;
    this.#lose(({ asker }) => asker?.frameId === frameId);
  }

  #lose(isLost: (open: Open) => boolean) {
    for (const open of [...this.#open].filter(isLost)) open.isLost = true;
    this.#end(isLost);
  }

  /** The program takes the page elsewhere: nothing that it asks may hold it. What it has said last may stay to be read. */
  async leave({ unreadStays = false } = {}) {
    const isHere = this.#isCalm && !this.#going && this.#open.size > 0;
    this.#leaving = true;
    this.#calmAfter(WAY_MS);
    await Promise.all([isHere ? this.#part() : this.#refuseAll(), this.#asking.unaskAll(unreadStays)]);
    this.#calmAfter(WAY_MS);
  }

  async #refuseAll() {
    const answers = [...this.#open].map(({ answered }) => answered.promise);
    this.#end(() => true);
    await Promise.race([Promise.all(answers), pause(WAY_MS)]);
  }

  /** While the page still stands here nobody has to hear the answers: some frames may have gone without a word. */
  #part = () =>
    this.#unheard(async () => {
      this.#isParting = true;
      await this.#refuseAll();
      this.#isParting = false;
    });
}

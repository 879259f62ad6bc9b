import type { Session } from './connection.ts';
import type { DialogAnswer, DialogRequest } from './types.ts';

/** Beyond so many texts that the user has not read yet, a page waits until he has. */
const MOST_UNREAD = 10;
const REFUSED: DialogAnswer = { accept: false };
/** So long a page takes at most to set out when the program sends it. */
const WAY_MS = 1000;
/** The browser keeps a frame that is no more for half a second: so much of it is there for an answer. */
const KEPT_MS = 400;
/** How often to look whether the browser counts a page that has come. */
const LOOK_MS = 50;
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
 * The browser ends as well when a line that remembers a question is deafened while another page is taking this one's
 * place. So whatever is asked on the way is refused at once, as long as its frame is there to hear it, and nobody is
 * deafened before the browser counts the page that stands there.
 */
export class Questions {
  /** The lines have been deaf for a moment. */
  onDeaf = () => {};
  readonly #asking: Asking;
  readonly #lines = new Map<Session, Map<string, object | undefined>>();
  readonly #open = new Set<Open>();
  readonly #askers: Asker[] = [];
  /** When frames of other sites went, the last ones. */
  readonly #ends = new Map<string, number>();
  readonly #unread = new Set<Promise<unknown>>();
  /** The page is on its way to another document. */
  #going = false;
  /** The program has sent it there. */
  #leaving = false;
  /** What the page before says on its way out is for nobody. */
  #isDone = false;
  /** Settled when the page has had its time to set out. */
  #calm: Promise<unknown> = Promise.resolve();
  #isCalm = true;
  /** Answers that the browser doesn't have yet. */
  readonly #sent = new Set<Promise<unknown>>();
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
      await this.#whenHere();
      this.#deafen();
      await step().catch(() => {});
      while (this.#sent.size) await Promise.all(this.#sent);
      this.#hearAgain();
      this.onDeaf();
    });
    return this.#deaf;
  }

  /** The browser tells a page's history only while no other one is taking its place. */
  async #whenHere() {
    for (let isHere = false; !isHere; ) {
      const [line] = this.#lines.keys();
      isHere = !line || (await line.send('Page.getNavigationHistory').then(Boolean, () => false));
      if (!isHere) await pause(LOOK_MS);
    }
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
    const { frameId = '', isGone = false, isApart = false } = open.asker ?? {};
    const isText = question.type === 'alert';
    const isRefused = this.#leaving || (isGone && (this.#isDone || !isText));
    const answer = isRefused ? REFUSED : isText ? this.#tell(decide(question)) : decide(question);
    const isKept = !this.#leaving && performance.now() - (this.#ends.get(frameId) ?? 0) < KEPT_MS;
    open.isLost ||= isGone && isApart && !isKept;
    await this.#answer(open, await Promise.race([answer, open.end.promise]));
  }

  async #answer(open: Open, answer: DialogAnswer) {
    // Nobody has thought about it for long: the frame is still there.
    const isSoon = this.#leaving ? open.asker : this.#going || (open.asker && open.question.type === 'alert');
    // The browser keeps a page for half a second when another takes its place, but no frame.
    const isSafe = this.#isParting || open.asker?.isApart === false;
    const send = () => this.#send(open.question.number, answer);
    if (isSafe || (isSoon && !open.isLost)) await send();
    else {
      await this.#whenCalm();
      await this.#unheard(send);
    }
    this.#open.delete(open);
    open.answered.resolve();
  }

  async #send(number: number, answer: DialogAnswer) {
    const sent = this.#asking.answer(number, answer).catch(() => {});
    this.#sent.add(sent);
    await sent;
    this.#sent.delete(sent);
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
    while (this.#going) await pause(LOOK_MS);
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
      this.#whenCalm().then(this.#forget);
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
    this.#isDone = false;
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
    this.#isDone &&= this.#leaving;
    this.#going = false;
    this.#leaving = false;
    this.#calmAfter(0);
    this.#lose(() => true);
  }

  frameGone(frameId: string) {
    const now = performance.now();
    for (const [id, end] of this.#ends) if (now - end > KEPT_MS) this.#ends.delete(id);
    this.#ends.set(frameId, now);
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
    this.#isDone = !unreadStays;
    this.#calmAfter(WAY_MS);
    await (isHere ? this.#part() : this.#refuseAll());
    await this.#asking.unaskAll(unreadStays);
    this.#calmAfter(WAY_MS);
  }

  async #refuseAll() {
    const answers = [...this.#open].map(({ answered }) => answered.promise);
    this.#end(() => true);
    await Promise.race([Promise.all(answers), pause(WAY_MS)]);
  }

  /** While the page still stands here nobody has to hear the answers: some frames may have gone without a word. */
  #part() {
    const refused = this.#unheard(async () => {
      this.#isParting = true;
      await this.#refuseAll();
      this.#isParting = false;
    });
    // A page that has crashed never counts again.
    return Promise.race([refused, pause(3 * WAY_MS)]);
  }
}

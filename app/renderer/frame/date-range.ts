/** A range of days, picked on two months side by side; quick ranges and whole months where a screen offers them. */
import { $, el } from './state.ts';

export interface RangeOptions {
  /** Ids of the opening button, the text in it, the calendar's box and the two date fields (YYYY-MM-DD). */
  btn: string;
  txt: string;
  cal: string;
  from: string;
  to: string;
  /** Each sets both fields. */
  quick?: [label: string, set: () => void][];
  /** Which of them stands there first. */
  first?: number;
  onQuick?: () => void;
  /** Offers whole months. */
  onMonths?: (start: string, end: string) => void;
}

interface Month {
  year: number;
  month: number;
}

export function rpDay(date: Date): string {
  const [year, month, day] = [date.getFullYear(), date.getMonth() + 1, date.getDate()];
  return `${year}-${String(month).padStart(2, '0')}-${String(day).padStart(2, '0')}`;
}

export function rpParse(text: string): Date | null {
  const parts = /^(\d{4})-(\d{2})-(\d{2})$/.exec(text);
  return parts && new Date(Number(parts[1]), Number(parts[2]) - 1, Number(parts[3]));
}

/** The days from the first to the last of both months, but none in the future. */
export function monthSpan(a: Month, b: Month, today: Date): [start: string, end: string] {
  const [first, last] = a.year * 12 + a.month <= b.year * 12 + b.month ? [a, b] : [b, a];
  const end = new Date(last.year, last.month + 1, 0);
  return [rpDay(new Date(first.year, first.month, 1)), rpDay(end > today ? today : end)];
}

const monthOf = (day: string): Month => ({
  year: Number(day.slice(0, 4)),
  month: Number(day.slice(5, 7)) - 1,
});

/** Whole months that were chosen on another day: the last of them may have gone on since. */
export const monthsByNow = ([start, end]: [start: string, end: string], today = new Date()) =>
  monthSpan(monthOf(start), monthOf(end), today);

/** The quick ranges that every list of purchases or sales offers, for its two fields. */
export function usualRanges(from: string, to: string): [label: string, set: () => void][] {
  const fill = (start: Date, end: Date) => {
    $<HTMLInputElement>(from).value = rpDay(start);
    $<HTMLInputElement>(to).value = rpDay(end);
  };
  /** The day `0` is the last one of the month before. */
  const dayOf = (months: number, day: number) =>
    new Date(new Date().getFullYear(), new Date().getMonth() + months, day);
  return [
    ['전체', () => fill(new Date(2000, 0, 1), new Date())],
    ['이번 달', () => fill(dayOf(0, 1), new Date())],
    ['지난 달', () => fill(dayOf(-1, 1), dayOf(0, 0))],
    ['올해', () => fill(new Date(new Date().getFullYear(), 0, 1), new Date())],
  ];
}

const WEEKDAYS = ['일', '월', '화', '수', '목', '금', '토'];

type Body = 'days' | 'chooser' | 'months';

/** The screen builds it once; it lives as long as the page. */
export const makeRange = (options: RangeOptions) => new Range(options);

class Range {
  readonly #options: RangeOptions;
  readonly #button: HTMLElement;
  readonly #box: HTMLElement;
  readonly #start: HTMLInputElement;
  readonly #end: HTMLInputElement;
  /** Which end the next press sets. */
  #pick: 'start' | 'end' = 'start';
  #body: Body = 'days';
  /** The first day of the first month that is shown. */
  #view = new Date();
  /** In whole months: the one picked first. */
  #firstMonth: Month | null = null;
  /** The quick range or the months that were chosen last, and what it filled in on which day. */
  #chosen: { set: () => void; filled: string; day: string } | null = null;
  /** What the list is of, or will be. */
  #shown = '';

  constructor(options: RangeOptions) {
    this.#options = options;
    this.#button = $(options.btn);
    this.#box = $(options.cal);
    this.#start = $(options.from);
    this.#end = $(options.to);

    this.#button.addEventListener('click', event => {
      event.stopPropagation();
      if (this.isOpen()) this.close();
      else this.open();
    });
    this.#box.addEventListener('click', event => event.stopPropagation());
    document.addEventListener('click', () => this.close());
    document.addEventListener('keydown', event => {
      if (event.key === 'Escape') this.close();
    });
    if (options.first === undefined) this.sync();
    else this.choose(options.first);
  }

  /** The quick range at that place, as if the user had pressed it. */
  choose(at: number): void {
    this.#fill(this.#options.quick![at]![1]);
    this.sync();
  }

  /** Whenever the list is looked up. */
  renew(): void {
    this.#keepUp();
    this.#shown = this.#filled();
    this.#write();
  }

  /** The program runs for weeks: `전체` and `이번 달` shall not end with the day on which they were chosen. */
  #keepUp(): void {
    const chosen = this.#chosen;
    if (!chosen || this.isOpen() || chosen.day === rpDay(new Date())) return;
    if (this.#end.value !== chosen.day || this.#filled() !== chosen.filled) return;
    this.#fill(chosen.set);
  }

  #fill(set: () => void): void {
    set();
    this.#chosen = { set, filled: this.#filled(), day: rpDay(new Date()) };
  }

  #filled(): string {
    return `${this.#start.value} ${this.#end.value}`;
  }

  isOpen(): boolean {
    return !this.#box.hidden;
  }

  open(): void {
    const start = rpParse(this.#start.value) ?? new Date();
    this.#view = new Date(start.getFullYear(), start.getMonth(), 1);
    this.#pick = 'start';
    this.#body = 'days';
    this.#show(true);
    this.#paint();
  }

  /** A start without an end is a range of one day. */
  close(): void {
    if (!this.isOpen()) return;
    this.#show(false);
    if (!this.#start.value || this.#end.value) return;
    this.#end.value = this.#start.value;
    this.#write();
  }

  /** Shows what stands in the fields; for whoever fills them, with the range of the list. */
  sync(): void {
    this.#shown = this.#filled();
    this.#write();
  }

  /** Days that were picked wait for the user to look them up: until then the list is of others. */
  #write(): void {
    $(this.#options.txt).replaceChildren(this.#start.value || '시작일', '  →  ', this.#end.value || '마감일');
    const isDue = this.#shown !== this.#filled();
    this.#button.classList.toggle('due', isDue);
    this.#button.title = isDue ? '아직 조회하지 않은 기간이에요.' : '';
  }

  #show(open: boolean): void {
    this.#box.hidden = !open;
    this.#button.ariaExpanded = String(open);
    this.#firstMonth = null;
  }

  // ---- what is picked ----

  #pickDay(day: string): void {
    if (this.#pick === 'start') {
      [this.#start.value, this.#end.value] = [day, ''];
      this.#pick = 'end';
      this.#write();
      this.#paint();
      return;
    }
    const start = this.#start.value;
    [this.#start.value, this.#end.value] = day < start ? [day, start] : [start, day];
    this.#write();
    this.close();
  }

  #pickMonth(month: Month): void {
    if (!this.#firstMonth) {
      this.#firstMonth = month;
      this.#paint();
      return;
    }
    const first = this.#firstMonth;
    this.#fill(() => {
      [this.#start.value, this.#end.value] = monthSpan(first, month, new Date());
    });
    this.sync();
    this.#show(false);
    this.#options.onMonths!(this.#start.value, this.#end.value);
  }

  #pickQuick(set: () => void): void {
    this.#fill(set);
    this.sync();
    this.#show(false);
    this.#options.onQuick?.();
  }

  #toggleMonths(): void {
    this.#firstMonth = null;
    this.#pick = 'start';
    this.#view = new Date(new Date().getFullYear(), 0, 1);
    this.#turnTo(this.#body === 'months' ? 'days' : 'months');
  }

  // ---- what is shown ----

  #turn(months: number): void {
    this.#view = new Date(this.#view.getFullYear(), this.#view.getMonth() + months, 1);
    this.#paint();
  }

  #turnTo(body: Body, view = this.#view): void {
    this.#body = body;
    this.#view = view;
    this.#paint();
  }

  #paint(): void {
    const painters = { days: this.#days, chooser: this.#chooser, months: this.#months };
    const body = painters[this.#body].call(this);
    this.#box.replaceChildren(...this.#quickBar(), ...body, el('p', 'cal-tip note', this.#tip()));
  }

  #tip(): string {
    if (this.#body !== 'months') return this.#pick === 'start' ? '시작일을 누르세요' : '마감일을 누르세요';
    return this.#firstMonth ? '월별: 끝 월을 누르세요' : '월별: 시작 월을 누르세요(해는 ‹ › 로 바꿔요)';
  }

  #quickBar(): HTMLElement[] {
    const { quick, onMonths } = this.#options;
    if (!quick) return [];
    const bar = el('div', 'cal-bar');
    for (const [label, set] of quick) bar.append(textButton(label, label, () => this.#pickQuick(set)));
    if (onMonths) {
      const months = textButton('월별', '월별로 볼 기간 고르기', () => this.#toggleMonths());
      months.ariaPressed = String(this.#body === 'months');
      bar.append(months);
    }
    return [bar];
  }

  #days(): HTMLElement[] {
    const next = new Date(this.#view.getFullYear(), this.#view.getMonth() + 1, 1);
    const back = arrow('‹', '이전 달', () => this.#turn(-1));
    const on = arrow('›', '다음 달', () => this.#turn(1));
    return [
      framed([back, this.#monthTitle(this.#view)], this.#calendar(this.#view)),
      framed([this.#monthTitle(next), on], this.#calendar(next)),
    ];
  }

  #monthTitle(month: Date): HTMLElement {
    const title = `${month.getFullYear()}년 ${month.getMonth() + 1}월`;
    return textButton(title, '년·월 고르기', () => this.#turnTo('chooser', month));
  }

  #calendar(month: Date): HTMLElement {
    const grid = el('div', 'cal-days');
    grid.append(...WEEKDAYS.map(day => el('span', '', day)));
    for (let blank = 0; blank < month.getDay(); blank++) grid.append(el('span'));
    const last = new Date(month.getFullYear(), month.getMonth() + 1, 0).getDate();
    for (let date = 1; date <= last; date++) {
      grid.append(this.#dayButton(new Date(month.getFullYear(), month.getMonth(), date)));
    }
    return grid;
  }

  #dayButton(date: Date): HTMLElement {
    const day = rpDay(date);
    const [start, end] = [this.#start.value, this.#end.value];
    const button = press(String(date.getDate()), day, () => this.#pickDay(day));
    button.classList.toggle('edge', day === start || day === end);
    button.classList.toggle('in', start !== '' && start < day && day < end);
    button.classList.toggle('today', day === rpDay(new Date()));
    return button;
  }

  #chooser(): HTMLElement[] {
    const year = this.#view.getFullYear();
    const title = textButton(`${year}년`, '달력으로 돌아가기', () => this.#turnTo('days'));
    const months = monthGrid(this.#view.getMonth(), month => this.#turnTo('days', new Date(year, month, 1)));
    return [framed(this.#betweenYears(title), months)];
  }

  #months(): HTMLElement[] {
    const year = this.#view.getFullYear();
    const marked = this.#firstMonth?.year === year ? this.#firstMonth.month : -1;
    const months = monthGrid(marked, month => this.#pickMonth({ year, month }));
    return [framed(this.#betweenYears(el('b', '', `${year}년`)), months)];
  }

  #betweenYears(title: HTMLElement): HTMLElement[] {
    return [arrow('‹', '이전 해', () => this.#turn(-12)), title, arrow('›', '다음 해', () => this.#turn(12))];
  }
}

function press(text: string, label: string, run: () => void): HTMLButtonElement {
  const button = el('button', '', text);
  button.type = 'button';
  button.ariaLabel = label;
  button.addEventListener('click', run);
  return button;
}

function textButton(text: string, label: string, run: () => void): HTMLButtonElement {
  const button = press(text, label, run);
  button.className = 'btn quiet sm';
  return button;
}

function arrow(text: string, label: string, run: () => void): HTMLButtonElement {
  const button = press(text, label, run);
  button.className = 'btn quiet ico sm';
  return button;
}

function framed(head: HTMLElement[], grid: HTMLElement): HTMLElement {
  const frame = el('div');
  const row = el('div', 'cal-head');
  row.append(...head);
  frame.append(row, grid);
  return frame;
}

function monthGrid(marked: number, pick: (month: number) => void): HTMLElement {
  const grid = el('div', 'cal-months');
  for (let month = 0; month < 12; month++) {
    const name = `${month + 1}월`;
    const button = press(name, name, () => pick(month));
    button.classList.toggle('edge', month === marked);
    grid.append(button);
  }
  return grid;
}

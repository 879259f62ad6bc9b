/** Runs in the mall's page: what can be pressed there, and by what a thing is known again. */

export const TAPPABLE =
  'a[href], button, [role=tab], [role=button], [role=link], label, summary, input:not([type=range]), select, option, textarea';
const MOST_WORDS = 1000;

const tidy = (text: string | null) => (text ?? '').slice(0, MOST_WORDS).replace(/\s+/g, ' ').trim();

const picturesIn = (element: Element) => tidy([...element.querySelectorAll('img')].map(wordsOf).join(' '));

/** What a component of the page's own shows: seen from here, it is one thing. */
const componentWords = ({ shadowRoot }: Element) =>
  [...(shadowRoot?.querySelectorAll(':not(style, script)') ?? [])].map(wordsOf).join(' ');

/** A page can listen to whatever it likes: besides buttons and links counts what says something by itself. */
export const wordsOf = (element: Element): string => {
  const isTappable = element.matches(TAPPABLE);
  const texts = isTappable ? [element] : [...element.childNodes].filter(({ nodeType }) => nodeType === 3);
  const written = tidy([...texts.map(({ textContent }) => textContent), componentWords(element)].join(' '));
  if (written) return written;
  const { type, value, ariaLabel, title, alt, currentSrc } = element as HTMLInputElement & HTMLImageElement;
  // Of other fields it is what the user has typed.
  const label = /^(submit|button|reset)$/.test(type) && value;
  // Where a picture lies says something only of one that is called nothing: many come later than their place.
  const face = tidy([label, ariaLabel, title, alt].filter(Boolean).join(' ') || currentSrc);
  return face || !isTappable ? face : picturesIn(element);
};

/** It says for itself what can be pressed in it. */
export const isFrame = (element: Element | null): element is HTMLIFrameElement =>
  Boolean((element as HTMLIFrameElement | null)?.contentWindow);

/** The keys of a keypad that is one picture have no place of their own: the picture counts. */
export const elementAt = (x: number, y: number): Element | null => {
  const there = document.elementFromPoint(x, y);
  return there?.matches('area') ? document.elementsFromPoint(x, y)[0]! : there;
};

/** Some elements have no place of their own, only what they hold. */
const hasPlace = (element: Element) => {
  const { width, height } = element.getBoundingClientRect();
  return width >= 4 && height >= 4;
};

/** An icon that only its shape tells, as a whole: all around it that holds nothing else. */
const iconAround = (there: Element) => {
  const isBlank = (one: Element) =>
    !one.matches('body, html') && !one.textContent.trim() && !one.querySelector(`img, iframe, ${TAPPABLE}`);
  let icon: Element | null = null;
  for (let at: Element | null = there; at && isBlank(at); at = at.parentElement) if (hasPlace(at)) icon = at;
  return icon;
};

/** What a finger would press that comes down on this element. */
export const thingOf = (there: Element): Element | null => {
  if (isFrame(there)) return there;
  const tappable = there.closest(TAPPABLE);
  if (tappable) return tappable;
  for (let at: Element | null = there; at && !at.matches('body, html'); at = at.parentElement)
    if (wordsOf(at) && hasPlace(at)) return at;
  return iconAround(there);
};

export const thingAt = (x: number, y: number): Element | null => {
  const there = elementAt(x, y);
  return there && thingOf(there);
};

/** All elements of its kind that say the same and lead to the same; `known` spares the next one the search. */
export const alikeTo = (element: Element, known: Map<string, Map<string, Element[]>>) => {
  const { localName } = element;
  const sense = (one: Element) => `${one.getAttribute('href')} ${one.textContent}`;
  const kind = known.get(localName) ?? Map.groupBy(document.getElementsByTagName(localName), sense);
  known.set(localName, kind);
  return kind.get(sense(element))!;
};

export const lineOf = (thing: Element, steps: number) => {
  let line = thing;
  for (let step = 0; step < steps; step++) line = line.parentElement ?? line;
  return steps ? tidy(line.textContent) || picturesIn(line) : '';
};

/** A text whatever its prices, counters and clocks show. */
export const withoutNumbers = (text: string) => text.replace(/\d[\d.,:]*/g, '0');

/**
 * How many steps up one sees in which line of a list it stands: what is there differs from the lines beside it.
 * `isNamed`: not in numbers alone, so those may run on.
 */
export const stepsToLine = (thing: Element, alike: Element[]) => {
  const at = alike.indexOf(thing);
  const others = [
    alike.slice(0, at).findLast(one => !one.contains(thing)),
    alike.slice(at + 1).find(one => !thing.contains(one)),
  ].filter(one => one !== undefined);
  let [steps, toNumbers] = [0, 0];
  for (let up = thing.parentElement; others.length && up; up = up.parentElement) {
    if (others.some(one => up!.contains(one))) break;
    steps++;
    const line = lineOf(thing, steps);
    const beside = others.map(one => lineOf(one, steps));
    if (beside.every(one => withoutNumbers(one) !== withoutNumbers(line))) return { steps, isNamed: true };
    if (beside.every(one => one !== line)) toNumbers ||= steps;
  }
  return { steps: toNumbers || steps, isNamed: false };
};

/** Whether both texts say the same, but for a clock that has run on meanwhile: by no more than that many seconds. */
export const saysSame = (before: string, now: string, passed: number) => {
  // Some put each figure into an element of its own, or the signs between them into a style.
  const CLOCK = /\d[\d\s]*((:|시간|분|초)[\d\s]*)+(\.\d+)?|\b\d\d \d\d \d\d\b/g;
  const secondsOf = (clock: string) => {
    const figures = /[:시분초]/.test(clock) ? clock.replace(/\s|\.\d+/g, '') : clock;
    return figures.match(/\d+/g)!.reduce((sum, figure) => sum * 60 + Number(figure), 0);
  };
  const [then, since] = [before, now].map(text => (text.match(CLOCK) ?? []).map(secondsOf));
  const isRunning = then!.every((time, at) => Math.abs(time - since![at]!) <= passed + 2);
  return before.replace(CLOCK, ':') === now.replace(CLOCK, ':') && isRunning;
};

export const THINGS = {
  TAPPABLE: JSON.stringify(TAPPABLE),
  MOST_WORDS: String(MOST_WORDS),
  tidy,
  picturesIn,
  componentWords,
  wordsOf,
  isFrame,
  elementAt,
  hasPlace,
  iconAround,
  thingOf,
  thingAt,
  alikeTo,
  lineOf,
  withoutNumbers,
  stepsToLine,
  saysSame,
};

/** What the parts of the page share. */

export interface Part {
  /** Its section's id, and the first step of what it asks for. */
  id: string;
  title: string;
  /** Fills its section and keeps it up to date. */
  open: (place: HTMLElement) => void;
}

/** Without a body it only looks. */
export const ask = async <T>(path: string, body?: object): Promise<T> => {
  const options = body && {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  };
  const response = await fetch(path, options);
  if (!response.ok) throw new Error(`${path}: ${response.status}`);
  return response.json();
};

export const el = <K extends keyof HTMLElementTagNameMap>(
  tag: K,
  given: Partial<HTMLElementTagNameMap[K]> = {},
  ...inside: (Node | string)[]
): HTMLElementTagNameMap[K] => {
  const made = Object.assign(document.createElement(tag), given);
  made.append(...inside);
  return made;
};

/** Again and again, the next time `ms` after the last one has ended. While the program rests, it waits for it. */
export const keepLooking = (look: () => Promise<unknown>, ms: number) => {
  const next = () =>
    void look()
      .catch(() => {})
      .then(() => setTimeout(next, ms));
  next();
};

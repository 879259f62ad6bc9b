/** What the page keeps for the next start. A browser that keeps nothing costs the user his choices, not the program. */

/** Holds what the browser refuses until the page is closed. */
const unkept = new Map<string, string>();

export function recall(key: string): string | null {
  const held = unkept.get(key);
  if (held !== undefined) return held;
  try {
    return localStorage.getItem(key);
  } catch {
    return null;
  }
}

/** Answers whether it lasts. */
export function remember(key: string, value: string): boolean {
  try {
    localStorage.setItem(key, value);
    unkept.delete(key);
    return true;
  } catch {
    unkept.set(key, value);
    return false;
  }
}

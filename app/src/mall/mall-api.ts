/** Runs in a page of a mall: asks the mall's interfaces as its own pages do. */

// biome-ignore lint/suspicious/noExplicitAny: what the mall sends is judged where it is used
export type Loose = any;

export interface Asked {
  json?: Loose;
  error?: string;
  status?: number;
  ms: number;
}

/** The answer, or why there is none; `steps` tells how each question went. */
export const askMall = async (
  steps: string[],
  name: string,
  url: string,
  body?: object,
  headers: Record<string, string> = {},
): Promise<Asked> => {
  const asked = performance.now();
  const took = () => Math.round(performance.now() - asked);
  const answer = await fetch(url, {
    credentials: 'include',
    headers: { Accept: 'application/json', ...(body && { 'Content-Type': 'application/json' }), ...headers },
    ...(body && { method: 'POST', body: JSON.stringify(body) }),
  }).catch(() => null);
  if (!answer) {
    steps.push(`${name}:network`);
    return { error: 'fetch_failed', ms: took() };
  }
  const { status } = answer;
  steps.push(`${name}:${status}`);
  if (status === 429 || status === 403) return { error: 'blocked', status, ms: took() };
  if (!answer.ok) return { error: 'fetch_failed', status, ms: took() };
  const json = await answer.json().catch(() => undefined);
  if (json === undefined) steps.push(`${name}:json`);
  return json === undefined ? { error: 'fetch_failed', status, ms: took() } : { json, status, ms: took() };
};

/** A count or an amount: whole, never below 0. */
export const whole = (value: unknown): number => {
  const number = Math.round(Number(value));
  return Number.isFinite(number) && number >= 0 ? number : 0;
};

export const textOf = (value: unknown, most: number): string =>
  typeof value === 'string' ? value.slice(0, most) : '';

export const API_KIT = { askMall, whole, textOf };

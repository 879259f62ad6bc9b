/** The practice world's time: the system's, unless a test hands over a clock that it can move. */
export interface Clock {
  now(): number;
  sleep(ms: number): Promise<unknown>;
}

export const realClock: Clock = {
  now: Date.now,
  sleep: ms => new Promise(done => setTimeout(done, ms).unref()),
};

/** `2026-03-02 14:05`, in Korea. */
export const koreanTime = (ms: number) =>
  new Date(ms).toLocaleString('sv-SE', { timeZone: 'Asia/Seoul' }).slice(0, 16);

/** What the task gives, or a failure when it takes too long. */
export const inTime = <T>(ms: number, task: Promise<T>, late: () => Error): Promise<T> =>
  new Promise((done, fail) => {
    const timer = setTimeout(() => fail(late()), ms);
    task.then(done, fail).finally(() => clearTimeout(timer));
  });

/** What goes wrong in a probe is what it was started for: it is told, not thrown. */
export const reasonOf = (error: unknown) => String(error instanceof Error ? error.message : error);

/** What came of it; a failure in the form in which the tools refuse. */
export const answerOf = <T>(job: Promise<T>): Promise<T | { ok: false; message: string }> =>
  job.catch(error => ({ ok: false, message: reasonOf(error) }));

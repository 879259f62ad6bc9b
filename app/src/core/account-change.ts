/**
 * Another user of this computer must find nothing of the last one. Whatever keeps something in memory that belongs to
 * whoever is logged in says here, beside it, how it goes or turns to the next account's.
 */
const steps: (() => unknown)[] = [];

/** Runs each time another account's files have come into use, or nobody's after a logout. */
export const onAccountChange = (step: () => unknown) => void steps.push(step);

/** All of it runs, also after a step that fails. */
export const accountChanged = () => {
  const complain = (error: unknown) => console.error('account change:', error);
  for (const step of steps) {
    try {
      Promise.resolve(step()).catch(complain);
    } catch (error) {
      complain(error);
    }
  }
};

/**
 * Another user of this computer must find nothing of the last one. Whatever keeps something in memory that belongs to
 * whoever is logged in says here, beside it, how it goes or turns to the next account's.
 */
const steps: (() => unknown)[] = [];

/** Runs each time another account's files have come into use, or nobody's after a logout. */
export const onAccountChange = (step: () => unknown) => void steps.push(step);

/** All of it runs, also after a step that fails. */
const runAll = (steps: (() => unknown)[]) => {
  const complain = (error: unknown) => console.error('account change:', error);
  for (const step of steps) {
    try {
      Promise.resolve(step()).catch(complain);
    } catch (error) {
      complain(error);
    }
  }
};
export const accountChanged = () => runAll(steps);

// ---- long runs ------------------------------------------------------------------------------------------

/**
 * Whoever was logged in last. A session that runs out by itself leaves him here: what he has set going goes on, and he
 * finds it when he logs in again. It ends as soon as he logs out, or somebody else logs in.
 */
let user = '';
let partings = 0;
const endings: (() => unknown)[] = [];

/** Runs each time a user has left: his long runs end, and nobody sees any more of them. */
export const onUserLeft = (step: () => unknown) => void endings.push(step);

/** From now on tells whether the user of this moment is still here. */
export const currentUser = () => {
  const before = partings;
  return () => partings === before;
};

/** By the name of his folder; nobody's is empty. */
export const userIs = (now: string) => {
  const hasLeft = user !== '' && user !== now;
  user = now;
  if (!hasLeft) return;
  partings++;
  runAll(endings);
};

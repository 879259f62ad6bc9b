/**
 * What fails in an outside page is expected to fail now and then, and passed over. That a script of ours uses a name which
 * nothing has given it is a fault of the program: while it is being developed, it ends with it, as with any other fault
 * that nobody has caught.
 */
export interface PageException {
  text: string;
  exception?: { description?: string };
  stackTrace?: { callFrames: { url: string }[] };
}

const LOST_NAME = /^ReferenceError: \S+ is not defined/;

let hear: ((error: Error) => void) | null = null;

export const endAtLostNames = () => {
  hear = error =>
    setImmediate(() => {
      throw error;
    });
};

/** The page's own scripts have addresses. */
const isOurs = ({ stackTrace }: PageException) => !stackTrace?.callFrames[0]?.url;

export const errorOf = (details: PageException) => {
  const error = new Error(details.exception?.description ?? details.text);
  if (hear && LOST_NAME.test(error.message) && isOurs(details)) hear(error);
  return error;
};

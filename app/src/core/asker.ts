/** In whose name something is done for a phone. */
import { publicState } from './server-client.ts';

/** From now on tells whether he is still the one who is logged in. */
export const currentAsker = () => {
  const asker = publicState();
  return () => {
    const { loggedIn, email } = publicState();
    return loggedIn && asker.loggedIn && email === asker.email;
  };
};

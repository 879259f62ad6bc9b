/** The words of the frame and of every screen, published for the translation. A new `words.ts` is added here. */
import { WORDS as frame } from '../frame/words.ts';
import { publishWords } from '../i18n/words.ts';
import { WORDS as legal } from './legal/words.ts';
import { WORDS as login } from './login/words.ts';

publishWords(frame, legal, login);

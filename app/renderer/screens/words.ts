/** The words of the frame and of every screen, published for the translation. A new `words.ts` is added here. */
import { WORDS as frame } from '../frame/words.ts';
import { publishWords } from '../i18n/words.ts';
import { WORDS as product } from '../product/words.ts';
import { WORDS as account } from './account/words.ts';
import { WORDS as auto } from './auto/words.ts';
import { WORDS as b2b } from './b2b/words.ts';
import { WORDS as banner } from './banner/words.ts';
import { WORDS as matching } from './erp/match-words.ts';
import { WORDS as erp } from './erp/words.ts';
import { WORDS as find } from './find/words.ts';
import { WORDS as finder } from './finder/words.ts';
import { WORDS as helper } from './helper/words.ts';
import { WORDS as home } from './home/words.ts';
import { WORDS as hometax } from './hometax/words.ts';
import { WORDS as kasks } from './kasks/words.ts';
import { WORDS as kbids } from './kbids/words.ts';
import { WORDS as centre } from './kprice/centre-words.ts';
import { WORDS as watch } from './kprice/watch-words.ts';
import { WORDS as kprice } from './kprice/words.ts';
import { WORDS as ksales } from './ksales/words.ts';
import { WORDS as kstore } from './kstore/words.ts';
import { WORDS as legal } from './legal/words.ts';
import { WORDS as link } from './link/words.ts';
import { WORDS as login } from './login/words.ts';
import { WORDS as notes } from './notes/words.ts';
import { WORDS as phone } from './phone/words.ts';
import { WORDS as report } from './report/words.ts';
import { WORDS as settings } from './settings/words.ts';
import { WORDS as signup } from './signup/words.ts';
import { WORDS as sourcing } from './sourcing/words.ts';
import { WORDS as stock } from './stock/words.ts';
import { WORDS as verify } from './verify/words.ts';

// Runs once, when this module is loaded. The module exports nothing, so it is imported for this
// effect alone. Each table is called WORDS where it is written and gets a name of its own in the
// imports above; some folders bring more than one, such as `erp` with two and `kprice` with three.
// A new table therefore needs two steps, the import and a place in this list: with the import
// alone, its texts would never reach publishWords.
publishWords(
  frame,
  product,
  legal,
  login,
  signup,
  find,
  verify,
  account,
  report,
  sourcing,
  link,
  notes,
  helper,
  settings,
  phone,
  erp,
  matching,
  home,
  banner,
  auto,
  finder,
  stock,
  ksales,
  hometax,
  kasks,
  kbids,
  kstore,
  kprice,
  watch,
  centre,
  b2b,
);

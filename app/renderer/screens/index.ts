/** Every screen that has a script, by the name of its folder. They are wired and started in this order. */
import type { Screen } from '../frame/screen.ts';
import { account } from './account/screen.ts';
import { auto } from './auto/screen.ts';
import { b2b } from './b2b/screen.ts';
import { banner } from './banner/screen.ts';
import { erp } from './erp/screen.ts';
import { find } from './find/screen.ts';
import { finder } from './finder/screen.ts';
import { helper } from './helper/screen.ts';
import { home } from './home/screen.ts';
import { hometax } from './hometax/screen.ts';
import { kasks } from './kasks/screen.ts';
import { kbids } from './kbids/screen.ts';
import { kprice } from './kprice/screen.ts';
import { ksales } from './ksales/screen.ts';
import { kstore } from './kstore/screen.ts';
import { legal } from './legal/screen.ts';
import { link } from './link/screen.ts';
import { login } from './login/screen.ts';
import { notes } from './notes/screen.ts';
import { phone } from './phone/screen.ts';
import { report } from './report/screen.ts';
import { settings } from './settings/screen.ts';
import { signup } from './signup/screen.ts';
import { sourcing } from './sourcing/screen.ts';
import { stock } from './stock/screen.ts';
import { verify } from './verify/screen.ts';

export const SCREENS: Record<string, Screen> = {
  legal,
  login,
  signup,
  verify,
  find,
  account,
  banner,
  home,
  sourcing,
  auto,
  stock,
  finder,
  erp,
  b2b,
  kbids,
  kasks,
  kprice,
  ksales,
  hometax,
  kstore,
  link,
  settings,
  phone,
  report,
  notes,
  helper,
};

/** The page of a developer's build: probes reach from outside what its modules keep to themselves. */
import './frame/start.ts';
import { closeDialogs } from './frame/dialog.ts';
import { go } from './frame/navigation.ts';
import { PAGES } from './frame/pages.ts';
import { $, S } from './frame/state.ts';
import { FD } from './screens/finder/search.ts';
import { KP, kpAll } from './screens/kprice/state.ts';
import { KSL } from './screens/ksales/state.ts';

Object.assign(globalThis, { $, closeDialogs, FD, go, KP, kpAll, KSL, PAGES, S });

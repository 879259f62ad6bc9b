/** Every screen that has a script, by the name of its folder. They are wired and started in this order. */
import type { Screen } from '../frame/screen.ts';
import { helper } from './helper/screen.ts';
import { legal } from './legal/screen.ts';
import { login } from './login/screen.ts';
import { notes } from './notes/screen.ts';
import { sourcing } from './sourcing/screen.ts';

export const SCREENS: Record<string, Screen> = { legal, login, sourcing, notes, helper };

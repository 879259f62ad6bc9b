/** Every screen that has a script, by the name of its folder. They are wired and started in this order. */
import type { Screen } from '../frame/screen.ts';
import { login } from './login/screen.ts';

export const SCREENS: Record<string, Screen> = { login };

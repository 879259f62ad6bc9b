// The program tests itself, on whatever sites it finds outside. Then it has a folder of its own, and much of it rests, so
// that nothing moves but what the test moves.
import { switches } from './hooks.js';

/** @param {string} name */
const isSaid = name => switches().includes(name);

export const SURVEY = isSaid('--survey');
export const SELFTEST = SURVEY || isSaid('--selftest');
export const SELFTEST_M8 = isSaid('--selftest-m8');
export const SELFTEST_M13 = isSaid('--selftest-m13');

export const testsItself = SELFTEST || SELFTEST_M8 || SELFTEST_M13;

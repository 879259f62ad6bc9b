/** What a group of figures gets to measure with, and what it answers. */
import type { PracticeWorld } from '../../practice/world.ts';

export interface Figure {
  what: string;
  value: number;
  most: number;
  unit: string;
}

/** With a display there is a real window. */
export type Env = { DISPLAY?: string };

export interface Bench {
  env: Env;
  practice: PracticeWorld;
}

/** What first has to be left alone for long answers how to go on then. */
export type Measure = (bench: Bench) => Promise<Figure[] | (() => Promise<Figure[]>)>;

export const wait = (ms: number) => new Promise(done => setTimeout(done, ms));

/** The value below which that share of all lies. */
export const quantile = (values: number[], share: number) =>
  values.toSorted((a, b) => a - b)[Math.floor((values.length - 1) * share)]!;
export const median = (values: number[]) => quantile(values, 0.5);

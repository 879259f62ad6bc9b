/** Orders are read from today backwards, one period after the other. No day falls between two of them. */
import { today } from '../../core/clock.ts';

export interface Period {
  /** Its place, from 0. */
  at: number;
  /** YYYY-MM-DD, both days included. */
  start: string;
  end: string;
  /** So many whole years ago. */
  year: number;
}

const written = (date: Date) => date.toLocaleDateString('sv-SE');

/** That many months ago; the last day of a month that is shorter. */
const monthsAgo = (months: number): Date => {
  const date = today();
  const day = date.getDate();
  date.setDate(1);
  date.setMonth(date.getMonth() - months);
  const last = new Date(date.getFullYear(), date.getMonth() + 1, 0).getDate();
  date.setDate(Math.min(day, last));
  return date;
};

const dayAfter = (date: Date) => {
  const next = new Date(date);
  next.setDate(next.getDate() + 1);
  return next;
};

/** So many periods of so many months, the latest first. */
export const periodsOf = (count: number, months: number): Period[] =>
  Array.from({ length: count }, (_, at) => ({
    at,
    start: written(dayAfter(monthsAgo((at + 1) * months))),
    end: written(monthsAgo(at * months)),
    year: Math.floor((at * months) / 12),
  }));
export const yearsBack = (count: number) => periodsOf(count, 12);

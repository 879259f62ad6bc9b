/** When receipts are prepared by themselves, by the clock of the user's computer. */
import type { HometaxFreq, HometaxSchedule } from '../../../contract/page.ts';

export const USUAL: HometaxSchedule = {
  on: false,
  freq: 'weekly',
  days: [1],
  dom: [1],
  time: '10:00',
  includeManual: false,
};

/** The tax site answers from the first of these hours until the second. */
const OPEN_HOURS = [8, 23] as const;
const LONGEST_WAIT_DAYS = 400;

const isServed = (hour: number) => hour >= OPEN_HOURS[0] && hour < OPEN_HOURS[1];
export const isOpenAt = (time: Date) => isServed(time.getHours());

const FREQS: HometaxFreq[] = ['daily', 'weekly', 'monthly'];
const within = (numbers: number[], least: number, most: number) =>
  numbers.filter(number => Number.isInteger(number) && number >= least && number <= most);

/** What the page has sent, as it can be kept. */
export const checked = (given: Omit<HometaxSchedule, 'freq'> & { freq: string }): HometaxSchedule => {
  const freq = FREQS.find(freq => freq === given.freq) ?? USUAL.freq;
  const [days, dom] = [within(given.days, 0, 6), within(given.dom, 1, 28)];
  const isTime = /^\d\d:[0-5]\d$/.test(given.time) && isServed(Number(given.time.slice(0, 2)));
  return {
    ...given,
    freq,
    days: freq === 'weekly' && !days.length ? USUAL.days : days,
    dom: freq === 'monthly' && !dom.length ? USUAL.dom : dom,
    time: isTime ? given.time : USUAL.time,
  };
};

/** The first run after that time; the time itself does not count. */
export const nextAt = ({ on, freq, days, dom, time }: HometaxSchedule, from: number): number | null => {
  if (!on) return null;
  const [hour = 0, minute = 0] = time.split(':').map(Number);
  const start = new Date(from);
  for (let ahead = 0; ahead < LONGEST_WAIT_DAYS; ahead++) {
    const at = new Date(start.getFullYear(), start.getMonth(), start.getDate() + ahead, hour, minute);
    const isDay = freq === 'weekly' ? days.includes(at.getDay()) : dom.includes(at.getDate());
    if (at.getTime() > from && (freq === 'daily' || isDay)) return at.getTime();
  }
  return null;
};

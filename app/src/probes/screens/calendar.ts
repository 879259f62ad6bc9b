/** Presses a day in the first month of an open calendar. */
export const pickDay = (calendar: string, day: number) =>
  `[...$('${calendar}').querySelector('.cal-days').querySelectorAll('button')]
    .find(({ textContent }) => textContent === '${day}').click()`;

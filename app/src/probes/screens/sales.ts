/**
 * `--ksalesui` times the screen of the sales. `JW_CAL` tries its calendar as well, `JW_RCPT` names a workbook for the
 * cash receipts of all of them, `JW_SHOT` a picture.
 */
import { sleep, uptime } from '../../core/clock.ts';
import { hook } from '../../core/hooks.js';
import { writeReceipts } from '../../erp/cash-receipt.ts';
import { query } from '../../kream/sales/index.ts';
import type { Tools } from '../tools.ts';
import { pickDay } from './calendar.ts';

const SINCE = '2000-01-01';
const UNTIL = '2026-09-30';
const RANGE = `$('kslRangeTxt').innerText`;

export const timeSales = async ({ page, picture, say }: Tools) => {
  // The clock starts from another page, so that opening the sales is part of what is timed.
  await page(`go('home')`);
  await sleep(800);
  const started = uptime();
  await page(`go('ksales'); $('kslForm').requestSubmit()`);
  // It stays null when no row ever comes, and is told as null, which keeps that apart from a quick
  // answer.
  let firstMs: number | null = null;
  for (let pass = 0; pass < 300; pass++) {
    await sleep(100);
    if (firstMs === null && (await page('KSL.rows.length > 0'))) firstMs = uptime() - started;
    // `KSL.queried` keeps the idle state before the first query from passing as the end. The loop
    // gives up after 300 passes, at least 30 seconds, and `doneMs` is then only the time waited.
    if (await page(`KSL.queried && !KSL.syncing && !$('kslLoad').disabled`)) break;
  }
  // This is read before the calendar and the receipts, so their work does not count.
  const doneMs = uptime() - started;

  if (hook('JW_CAL')) {
    await page(`$('kslRange').click()`);
    await sleep(300);
    await page(pickDay('kslCal', 3));
    say('1번 누름', await page(RANGE)); // noi18n
    await page(pickDay('kslCal', 20));
    say('2번 누름', await page(RANGE)); // noi18n
  }
  const book = hook('JW_RCPT');
  if (book) {
    // The sales are asked for here directly and not through the page, so the range picked in the
    // calendar has no effect on the workbook.
    const sales = query({ start: SINCE, end: UNTIL, kinds: ['normal', 'storage'] });
    say('receipts', writeReceipts(sales, book));
  }
  const texts = `{ msg: $('kslMsg').innerText, sum: $('kslCash').innerText, range: ${RANGE} }`;
  // The parentheses make the page read the braces as an object and not as a block.
  say({ firstMs, doneMs, ...(await page<object>(`(${texts})`)), rows: await page('KSL.rows.length') });
  if (hook('JW_SHOT')) await picture(hook('JW_SHOT'));
};

/*
 * Checks how fit widens or narrows the name column and pads the table's end, so that scrolling
 * rests where columns are whole as far as possible.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { type Column, fit } from '../../app/renderer/frame/whole-columns.ts';

const [key, name, acts] = [
  { width: 100, pinned: 'left' },
  { width: 120, isName: true },
  { width: 90, pinned: 'right' },
] as const satisfies Column[];
const amounts = [80, 80, 80, 80].map(width => ({ width }));
const uneven = [70, 90, 110, 60, 130, 80].map(width => ({ width }));

/**
 * After the room come the change of the name's width, the blank added at the end and the scroll
 * positions. In the first row 540 less 15 plus 25, in a room of 445, leaves 105 to scroll, which
 * is the last rest.
 */
const cases: [what: string, columns: Column[], room: number, name: number, last: number, rests: number[]][] =
  [
    ['the name gives way for an amount that nearly fits', [key, name, ...amounts], 445, -15, 25, [0, 105]],
    ['otherwise the amount goes out of sight as a whole', [key, name, ...amounts], 420, 40, 0, [0, 160]],
    ['nothing changes where the edge is between two', [key, name, ...amounts], 460, 0, 40, [0, 120]],
    ['a name that needs less room may spare the scrolling', [key, name, ...amounts], 520, -20, 0, [0]],
    ['the table rests nowhere with a column cut at the right', [key, name, ...uneven], 500, 10, 20, [0, 290]],
    ['but where one is whole nowhere else', [key, name, ...uneven], 340, 50, 30, [0, 240, 440, 500]],
    ['what stays at the right covers the others, too', [key, name, ...amounts, acts], 530, -20, 20, [0, 100]],
  ];
for (const [what, columns, room, ...expected] of cases) {
  test(what, () => {
    const found = fit(columns, room)!;
    assert.deepEqual([found.name, found.last, found.rests.map(({ at }) => at)], expected);
  });
}

// The widths add up to exactly 540, so a room of the same size is enough.
test('a table that fits stays as it is', () => assert.equal(fit([key, name, ...amounts], 540), null));

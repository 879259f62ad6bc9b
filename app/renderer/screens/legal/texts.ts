/** The terms of use and the privacy policy with the operator's particulars in their places. */
import operator from '../../../operator.json' with { type: 'json' };
import { linesOf, type Words } from '../../i18n/words.ts';
import * as en from './documents/en.ts';
import * as ja from './documents/ja.ts';
import * as ko from './documents/ko.ts';
import * as zh from './documents/zh.ts';

/** Where the documents have a button for a talk with the maker. */
export const CHAT_MARK = '{{KAKAO}}';

declare global {
  var JW_LEGAL: Partial<Record<'version' | 'terms' | 'privacy', string>> | undefined;
}

const [year, month, day] = operator.effective.split('-').map(Number);
const PARTICULARS: Record<string, unknown> = { ...operator, year, month, day };

const filled = (text: string) =>
  text.replace(/\{(\w+)\}/g, (mark, name) => String(PARTICULARS[name] ?? mark));

globalThis.JW_LEGAL = {
  version: operator.effective,
  terms: filled(ko.terms),
  privacy: filled(ko.privacy),
};

/** Line by line, since the documents run side by side in all languages. */
export const DOCUMENTS: Words = Object.fromEntries(
  (['terms', 'privacy'] as const).flatMap(name => {
    const [korean, chinese, english, japanese] = [ko, zh, en, ja].map(({ [name]: text }) =>
      runsOf(filled(text)),
    );
    return korean!.flatMap((run, at) => (run ? [[run, [chinese![at]!, english![at]!, japanese![at]!]]] : []));
  }),
);

/** A document as the page's single texts, which end at a line's end and at a button. */
function runsOf(text: string): string[] {
  return text
    .split(CHAT_MARK)
    .flatMap(linesOf)
    .map(run => run.trim());
}

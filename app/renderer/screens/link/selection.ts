/** The bar for doing the same with several sites. Which ones is what their boxes say. */
import type { LinkRow, Result } from '../../../contract/page.ts';
import { jwDialog } from '../../frame/dialog.ts';
import { between } from '../../frame/format.ts';
import { toast } from '../../frame/messages.ts';
import { $, api, S } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { openLogins } from './logins.ts';
import { isLoggingIn } from './rules.ts';

/**
 * Both lookups run anew at every call. The rows' boxes are cloned from a template by `SiteRow`, so
 * a list kept from module load would miss those made later.
 */
const all = () => $<HTMLInputElement>('linkAll');
const boxes = () => [...document.querySelectorAll<HTMLInputElement>('#page-link [data-part=pick]')];

/**
 * The ticks on the page are the only record of the selection. Each box carries its site's id as
 * `value`, set by `SiteRow`, and the rows are taken from `S.links`. They therefore hold what is
 * currently known of the site and come in the order of `S.links`, whatever the order of ticking.
 * With no box ticked the answer is an empty array.
 */
export function selLinks(): LinkRow[] {
  // `flatMap` filters and maps in one pass: a ticked box gives `[value]`, an unticked one `[]`,
  // which leaves nothing behind.
  const ids = new Set(boxes().flatMap(({ checked, value }) => (checked ? [value] : [])));
  return S.links.filter(({ id }) => ids.has(id));
}

/**
 * Ids that have no box on the page are passed over, and boxes whose ids are not named keep their
 * ticks.
 */
export function untick(ids: string[]): void {
  for (const box of boxes()) if (ids.includes(box.value)) box.checked = false;
  // Setting `checked` from code fires no `change` event, so the listeners of `initLinkBar` hear
  // nothing of it. Without this call the bar would go on naming the sites just unticked.
  paintLinkBar();
}

/**
 * The labels are handed over as pieces to be spread into a message, not joined into its sentence.
 * The table in words.ts has entries for the wording around them, which would no longer match if
 * site names were part of the same text.
 */
const labelsOf = (rows: LinkRow[]) =>
  between(
    rows.map(({ label }) => label),
    ', ',
  );

/**
 * Only attaches the listeners. The first painting of the bar comes from `renderLinks` in
 * screen.ts, or from the first tick.
 */
export function initLinkBar(): void {
  // `change` bubbles, so one listener on the page serves the boxes of all rows, also of those
  // added after this ran.
  $('page-link').addEventListener('change', ({ target }) => {
    // A row's other inputs, such as its switches and the fields for the account, send `change` up
    // here too. They do not alter the selection.
    if ((target as HTMLElement).matches('[data-part=pick]')) paintLinkBar();
  });
  // With 2 of 5 sites ticked this box is unchecked and indeterminate, so a click makes it checked
  // and ticks all 5. The next click unticks them all.
  all().addEventListener('change', () => {
    for (const box of boxes()) box.checked = all().checked;
    // The boxes were changed by code and sent no event, so one painting after the loop covers them
    // all.
    paintLinkBar();
  });
  $('linkLogin').addEventListener('click', logIn);
  $('linkForget').addEventListener('click', forget);
  $('linkUnlink').addEventListener('click', unlink);
}

/**
 * Works everything out again from the ticks and the rows, and keeps nothing between calls. It has
 * to run after either changes: the listeners and `untick` call it for the ticks, `renderLinks` for
 * news about the sites. A login that starts or ends can thus enable or disable buttons though no
 * tick has moved.
 */
export function paintLinkBar(): void {
  const rows = selLinks();
  // With 5 sites, 0 ticked gives neither mark, 2 give the indeterminate one and 5 the full tick.
  // The test for more than 0 matters while the list is empty: 0 === 0 alone would show the box as
  // ticked.
  all().checked = rows.length > 0 && rows.length === S.links.length;
  all().indeterminate = rows.length > 0 && rows.length < S.links.length;
  // `replaceChildren` turns each string into a text node of its own, so the count, the separator
  // and the labels stay separate texts. '{n}개 선택' is an entry in words.ts without any site names.
  $('linkPicked').replaceChildren(
    ...(rows.length ? [`${rows.length}개 선택`, ' · ', ...labelsOf(rows)] : ['플랫폼을 체크해 주세요']),
  );
  const offer = (id: string, offered: boolean) => ($<HTMLButtonElement>(id).disabled = !offered);
  // One site that is logging in holds back the login for the whole selection. A site that is
  // merely being checked does not, since `isLoggingIn` looks at `busy` and `auto` but not at
  // `checking`.
  offer('linkLogin', rows.length > 0 && !rows.some(isLoggingIn));
  // One saved account among the ticked sites is enough, as `forget` leaves out the others. This
  // condition and the filter there belong together: if only this one were loosened, `forget` could
  // run with no rows and report success with no names.
  offer(
    'linkForget',
    rows.some(({ saved }) => saved),
  );
  // Wider than the condition above: a site where the user logged in by himself is linked without a
  // saved account and can still be unlinked. `unlink` filters by the same test, so the two have to
  // change together.
  offer(
    'linkUnlink',
    rows.some(({ saved, state }) => saved || state === 'linked'),
  );
}

/**
 * Asks for all ticked sites in a single call of `openLogins`, then tells the user in which order
 * the windows come. That order is the one of `S.links`, since `selLinks` gives the rows that way.
 */
async function logIn(): Promise<void> {
  const [first, ...others] = selLinks();
  // `first!` relies on `paintLinkBar` keeping the button disabled while nothing is ticked. Called
  // with an empty selection, this line would throw on reading `id`.
  const ids = [first!, ...others].map(({ id }) => id);
  const opened = await whileBusy('linkLogin', openLogins(ids));
  // With a single site there is no next window to announce, and with a falsy answer no message
  // about a sequence is shown either.
  if (!opened || others.length === 0) return;
  // With sites A, B and C ticked, A opens the sentence and "B, C" stands between the brackets. The
  // opening bracket is in one fragment and the closing one in the other, in the translations as
  // well, so the two belong on either side of the labels.
  toast(
    [
      first!.label,
      '부터 차례로 로그인 창이 열려요. 로그인하고 창을 닫으면 다음(',
      ...labelsOf(others),
      ') 창이 열려요.',
    ],
    7000,
  );
}

/**
 * Deletes the saved accounts of the ticked sites without asking first, unlike `unlink`.
 */
async function forget(): Promise<void> {
  // Ticked sites without a saved account are dropped here, so they get no request and are not
  // named in the message. The rows are taken before the requests start, so the message names the
  // sites that were asked for even if ticks change meanwhile.
  const rows = selLinks().filter(({ saved }) => saved);
  // `oneByOne` is called to make the argument, so its first request is already under way when
  // `whileBusy` receives the promise.
  const failed = await whileBusy('linkForget', oneByOne(rows, api.clearCred));
  // If 1 of 3 fails, only that one is named and the two that worked go unmentioned. The message of
  // success appears only when none has failed.
  if (failed.length) toast([...labelsOf(failed), ' 저장된 계정을 지우지 못했어요.']);
  else toast([...labelsOf(rows), ' 저장된 계정을 지웠어요.']);
}

/**
 * Asks for consent, then removes login and saved account site by site.
 */
async function unlink(): Promise<void> {
  // Chosen before the question is put. The dialog, the requests and the closing message all use
  // this one array, so what the user agreed to is what gets deleted, even if ticks or rows change
  // while the dialog is open.
  const rows = selLinks().filter(({ saved, state }) => saved || state === 'linked');
  const question = [
    ...labelsOf(rows),
    '의 로그인 정보와 저장된 계정을 이 컴퓨터에서 지울까요?\n',
    '(선택하지 않은 사이트는 그대로예요.)',
  ];
  // Has to be awaited before `oneByOne` is called, because that call sends the first request at
  // once. A falsy answer leaves everything as it was.
  if (!(await jwDialog('연동 해제', question, { ok: '연동 해제', cancel: '취소' }))) return;
  const failed = await whileBusy('linkUnlink', oneByOne(rows, api.linkUnlink));
  if (failed.length) toast([...labelsOf(failed), ' 연동 해제에 실패했어요.']);
  else toast([...labelsOf(rows), ' 연동을 해제했어요.']);
}

/** Gives back those for which it did not work. */
async function oneByOne(rows: LinkRow[], request: (id: string) => Promise<Result>): Promise<LinkRow[]> {
  const failed: LinkRow[] = [];
  // Each request is awaited before the next is sent, so no two of them run at the same time. An
  // answer with `ok: false` is noted and the loop goes on, while a request that rejects ends it
  // and passes the error to the caller. The failures keep the order of `rows`, and an empty `rows`
  // gives an empty array without any request.
  for (const row of rows) if (!(await request(row.id)).ok) failed.push(row);
  return failed;
}

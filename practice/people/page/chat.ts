/** The user's chat with his own bot. */
import type { ChatShown } from '../chat.ts';
import { ask, el, keepLooking, type Part } from './part.ts';

type Entry = ChatShown['entries'][number];

/**
 * The pause runs from the end of one look to the start of the next, so a slow answer never piles
 * up requests.
 */
const LOOK_MS = 500;
const LINK = /(https:\/\/\S+)/;

/**
 * The entry's date counts seconds, while `Date` wants milliseconds.
 */
const timeOf = ({ date }: Entry) =>
  new Date(date * 1000).toLocaleTimeString('ko-KR', { hour: 'numeric', minute: '2-digit' });

/** Leads to the page as the practice world has it: the real one lies outside. */
const linked = (text: string) =>
  text
    .split(LINK)
    .map(part =>
      LINK.test(part)
        ? el('a', { href: `visit?url=${encodeURIComponent(part)}`, target: '_blank' }, part)
        : part,
    );

const copyLine = (label: string, text: string) => {
  const copy = el('button', { type: 'button', onclick: () => navigator.clipboard.writeText(text) }, '복사');
  return el('p', {}, `${label} `, el('code', {}, text), copy);
};

const open = (place: HTMLElement) => {
  const facts = el('details', { open: true }, el('summary', {}, '연결할 때 쓰는 값'));
  const list = el('ol');
  const notice = el('output');
  const replying = el('p', { className: 'replying', hidden: true });
  const typed = el('input', { placeholder: '메시지', autocomplete: 'off' });
  const form = el('form', {}, typed, el('button', {}, '보내기'));
  const begin = el('button', { type: 'button', className: 'begin', hidden: true }, '시작');
  place.append(facts, list, notice, replying, begin, form);

  // The id of the entry being answered. While it is undefined, `JSON.stringify` leaves it out of
  // the message that is sent.
  let replyTo: number | undefined;
  // With an entry it starts an answer and shows that entry's first line; without one it drops the
  // answer.
  const reply = (entry?: Entry) => {
    replyTo = entry?.id;
    replying.hidden = !entry;
    replying.textContent = entry ? `답장: ${entry.text.split('\n')[0]}` : '';
    typed.focus();
  };
  // Wrapped in a function, since the click event would otherwise be taken for the entry.
  replying.addEventListener('click', () => reply());

  const bubble = (entry: Entry, all: Entry[]) => {
    // An entry that answers nothing, or something no longer in the list, simply gets no quote.
    const quoted = all.find(({ id }) => id === entry.replyTo);
    const answer = el('button', { type: 'button', title: '답장', onclick: () => reply(entry) }, '↩');
    const rows = (entry.buttons ?? []).map(row =>
      el(
        'div',
        {},
        ...row.map(({ text: words }) => {
          // Looks at once after the press, without waiting for the next regular turn.
          const press = () => void ask('chat/press', { words, id: entry.id }).then(look);
          return el('button', { type: 'button', onclick: press }, words);
        }),
      ),
    );
    return el(
      'li',
      { className: entry.by },
      ...(quoted ? [el('blockquote', {}, quoted.text.split('\n')[0]!)] : []),
      el('p', {}, ...linked(entry.text)),
      el('small', {}, timeOf(entry), ...(entry.by === 'bot' ? [answer] : [])),
      ...rows,
    );
  };

  // The last state drawn, as JSON. An unchanged chat is left alone, so the list does not jump to
  // its end at each look; the empty string also marks the first look.
  let shown = '';
  const look = async () => {
    const chat = await ask<ChatShown>('chat');
    const state = JSON.stringify(chat);
    if (state === shown) return;
    // The facts are appended, not replaced, so this may run only once.
    if (!shown) {
      place.querySelector('h2')!.textContent = `텔레그램 · @${chat.bot}`;
      facts.append(copyLine('봇 토큰', chat.token), copyLine('내 텔레그램 ID', String(chat.id)));
    }
    shown = state;
    notice.textContent = chat.notice;
    begin.hidden = chat.isOpen;
    form.hidden = !chat.isOpen;
    list.replaceChildren(...chat.entries.map(entry => bubble(entry, chat.entries)));
    list.scrollTop = list.scrollHeight;
  };

  form.addEventListener('submit', event => {
    event.preventDefault();
    if (!typed.value.trim()) return;
    // `ask` puts the text and `replyTo` into the request before it first waits, so both can be
    // cleared right below.
    void ask('chat/write', { text: typed.value, replyTo }).then(look);
    typed.value = '';
    reply();
  });
  // The form stays hidden until the chat is open, so this button sends the first message in its
  // place.
  begin.addEventListener('click', () => void ask('chat/write', { text: '/start' }).then(look));
  keepLooking(look, LOOK_MS);
};

export const CHAT: Part = { id: 'chat', title: '텔레그램', open };

/** Sizes that a market writes otherwise than the ledger: the user tells which of them are the same. */
import { change } from '../../../contract/change.ts';
import { MOST_SIZE_ANSWERS, type SizeQuestion } from '../../../contract/ledger.ts';
import { showDialog } from '../../frame/dialog.ts';
import { showMsg } from '../../frame/messages.ts';
import { $, api, el } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';

interface Asked {
  questions: SizeQuestion[];
  /** Is it the same size? By the question's place. */
  answers: Map<number, boolean>;
  done: (answers: number) => void;
}
let asked: Asked;

export function bindSizes(): void {
  $('sizeLater').addEventListener('click', () => close(0));
  $('sizeSave').addEventListener('click', save);
  $('sizeRows').addEventListener('click', ({ target }) => {
    const button = (target as HTMLElement).closest('button');
    if (!button) return;
    const line = button.closest('li')!;
    asked.answers.set(Number(line.dataset.at), button.name === 'same');
    for (const one of line.querySelectorAll('button')) one.ariaPressed = String(one === button);
  });
}

/** How many answers were saved, if any of them says that two are the same; else 0. */
export function ebSizeAsk(questions: SizeQuestion[]): Promise<number> {
  const shown = questions.slice(0, MOST_SIZE_ANSWERS);
  $('sizeRows').replaceChildren(...shown.map(lineOf));
  showMsg('sizeMsg');
  showDialog('sizeAsk', true);
  $('sizeSave').focus();
  return new Promise(done => {
    asked = { questions: shown, answers: new Map(), done };
  });
}

function close(answers: number): void {
  showDialog('sizeAsk', false);
  asked.done(answers);
}

function lineOf({ brand, model, name, n, ...question }: SizeQuestion, at: number): HTMLElement {
  const { a, b, size_a, size_b, platform } = question;
  const [line, texts, choice] = [el('li'), el('div'), el('span', 'seg')];
  line.dataset.at = String(at);
  const size = size_b && !size_b.includes('|') ? size_b : b;
  const market = platform === 'poizon' ? 'POIZON' : 'KREAM';
  const sizes = el('span', '', `장부 ${size_a || a}  ↔  ${market} 판매 ${size}`);
  const title = [brand, `${model} ${name}`].filter(Boolean).join(' · ');
  texts.append(el('b', 'noi18n', title), sizes, ...(n > 1 ? [` (${n}건)`] : []));
  choice.append(button('same', '같아요'), button('other', '달라요'));
  line.append(texts, choice);
  return line;
}

function button(name: 'same' | 'other', text: string): HTMLElement {
  const made = el('button', '', text);
  change(made, { type: 'button', name, ariaPressed: 'false' });
  return made;
}

async function save(): Promise<void> {
  const own = asked;
  const answers = own.questions.flatMap(({ model, a, b }, at) => {
    const ok = own.answers.get(at);
    return ok === undefined ? [] : [{ model, a, b, ok }];
  });
  if (!answers.length) return showMsg('sizeMsg', '[같아요] 또는 [달라요]를 하나 이상 골라 주세요.', 'bad');
  showMsg('sizeMsg');
  const reply = await whileBusy('sizeSave', api.erpSizeAlias(answers));
  // He may have closed it meanwhile.
  if (own !== asked || $('sizeAsk').hidden) return;
  if (!reply.ok) return showMsg('sizeMsg', reply.message || '저장하지 못했어요.', 'bad');
  close(answers.some(({ ok }) => ok) ? answers.length : 0);
}

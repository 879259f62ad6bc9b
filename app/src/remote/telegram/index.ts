/** The user's own Telegram bot: it tells him of products that pay, and asks him which model one is. */
import type { AutoItem } from '../../../contract/page.ts';
import { onAccountChange } from '../../core/account-change.ts';
import { handle } from '../../core/requests.ts';
import { type AlertContext, alertText } from './alert-text.ts';
import * as link from './link.ts';
import * as outbox from './outbox.ts';
import * as questions from './questions.ts';

const forget = () => {
  outbox.forget();
  questions.forget();
};

const setEnabled = (on: boolean) => {
  const answer = link.setEnabled(on);
  if (on) void questions.listen();
  return answer;
};

/** Ends once he has the message, or won't get it. */
export const alert = async (item: AutoItem, about: AlertContext) =>
  outbox.send(`${item.platform ?? 'musinsa'}:${item.no}`, alertText(item, about));

export const askMatch = questions.ask;

export const init = () => {
  onAccountChange(forget);
  handle('tgStatus', link.status);
  handle('tgConnect', async (token, chat) => {
    const answer = await link.connect(token, chat);
    if (answer.ok) {
      outbox.handOver();
      questions.forget();
    }
    return answer;
  });
  handle('tgDisconnect', () => {
    forget();
    return link.disconnect();
  });
  handle('tgEnable', setEnabled);
  handle('tgTest', link.test);
};

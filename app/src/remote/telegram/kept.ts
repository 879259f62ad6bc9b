/** What the program keeps of the user's bot: whom it is and writes to, encrypted, and what he was told of lately. */
import { isRecord } from '../../../contract/page/convert.ts';
import { ago, now } from '../../core/clock.ts';
import * as store from '../../core/store.ts';
import type { Bot } from './bot-api.ts';

const SECRET = 'telegram.bin';
const STATE = 'telegram.json';
/** Nobody is told the same twice within this time. */
export const DAY_MS = 24 * 3_600_000;

export const TOKEN_RE = /^\d{5,12}:[A-Za-z0-9_-]{30,60}$/;

export interface KeptBot extends Bot {
  /** Its user name. */
  bot: string;
}

/** A number of more digits is read as another one. */
export const isChat = (id: unknown): id is number => Number.isSafeInteger(id) && id !== 0;

const botIn = (text: string): KeptBot | null => {
  const { token, chatId, bot } = JSON.parse(text) ?? {};
  if (!TOKEN_RE.test(token) || !isChat(chatId)) return null;
  return { token, chatId, bot: typeof bot === 'string' ? bot : '' };
};

/** Null: none is linked. */
export const readBot = () => store.readSealed(SECRET, botIn);
export const writeBot = ({ token, chatId, bot }: KeptBot) =>
  store.writeSealed(SECRET, JSON.stringify({ token, chatId, bot }));
export const removeBot = () => store.remove(SECRET);

interface State {
  enabled: boolean;
  /** When what was told, by the messages' keys. */
  sent: Record<string, number>;
}

const readState = (): State => {
  const { enabled, sent } = store.read<Record<string, unknown>>(STATE, {});
  return { enabled: enabled === true, sent: isRecord(sent) ? (sent as State['sent']) : {} };
};

const change = (more: (state: State) => Partial<State>) => {
  const state = readState();
  const { enabled, sent } = { ...state, ...more(state) };
  const recent = Object.entries(sent).filter(([, at]) => ago(at) < DAY_MS);
  store.write(STATE, { enabled, sent: Object.fromEntries(recent) });
};

export const isEnabled = () => readState().enabled;
export const enable = (enabled: boolean) => change(() => ({ enabled }));
export const noteSent = (key: string) => change(({ sent }) => ({ sent: { ...sent, [key]: now() } }));
export const wasSent = (key: string) => ago(readState().sent[key] ?? 0) < DAY_MS;

/** The bot through which the user wants to be told now. */
export const activeBot = () => (isEnabled() ? readBot() : null);

/** How the user links a bot of his own, and how he parts with it. What he is told in the chat: noi18n. */
import { type Result, refuse, type TelegramStatus } from '../../../contract/page.ts';
import { canSeal, owner } from '../../core/store.ts';
import { type Chat, call, type Failed, failText, updates, write } from './bot-api.ts';
import * as kept from './kept.ts';
import { cut } from './wording.ts';

const CHAT_RE = /^-?\d{5,20}$/;
const NAME = 64;

const SAID = {
  token: '봇 토큰을 다시 확인해 주세요. BotFather가 알려 준 토큰 전체를 붙여 넣어 주세요.',
  chat: '텔레그램 ID는 숫자로 입력해 주세요(예: 123456789).',
  noChat: '없는 텔레그램 ID예요. 숫자를 다시 확인해 주세요.',
  noVault: '이 PC에서는 토큰을 안전하게 저장할 수 없어요.',
  nobody: '봇에게 보낸 메시지가 없어요. 텔레그램에서 봇을 열고 [시작]을 누른 뒤 다시 눌러 주세요.',
  unsaved: '토큰을 이 PC에 저장하지 못했어요.',
  otherAccount: '로그인한 계정이 바뀌어 연결하지 않았어요.',
  notLinked: '연결된 텔레그램 봇이 없어요. 봇을 먼저 연결해 주세요.',
  stillThere: '저장된 토큰을 지우지 못했어요. 알림은 껐어요. 잠시 뒤 다시 눌러 주세요.',
};
const WELCOME = '✅ Pelvane과 연결했어요.\n수익이 나는 상품을 찾으면 여기로 알려 드려요.';
const TEST = '🔔 시험 메시지예요. 알림이 잘 와요.';

const failure = (answer: Failed) => refuse(failText(answer));

export const status = (): TelegramStatus => {
  const bot = kept.readBot();
  return {
    available: canSeal(),
    connected: bot !== null,
    bot: bot?.bot ?? '',
    enabled: bot !== null && kept.isEnabled(),
  };
};

// ---- linking --------------------------------------------------------------------------------------------

/** Whoever has written to the bot last. */
const lastVisitor = async (token: string) => {
  const answer = await updates(token, { limit: 50 });
  if (!answer.ok) return failure(answer);
  const chats = answer.result.flatMap(({ message }) => message?.chat ?? []);
  const chat = chats.findLast(({ type }) => type === 'private');
  return chat ? { ok: true as const, chatId: chat.id } : refuse(SAID.nobody);
};

/** A Korean name begins with that of the family, and has no blank. */
const personOf = (first = '', last = '') =>
  /^[가-힣]+$/.test(last + first) ? last + first : `${first} ${last}`.trim();

const nameOf = ({ title, first_name, last_name, username }: Chat) => {
  const name = title || personOf(first_name, last_name);
  return [name, username && `@${username}`].filter(Boolean).join(' ');
};

export const connect = async (
  typedToken: string,
  typedChat: string,
): Promise<Result<{ status: TelegramStatus }>> => {
  const token = typedToken.trim();
  const chat = typedChat.replace(/\s/g, '');
  if (!kept.TOKEN_RE.test(token)) return refuse(SAID.token);
  if (chat && !CHAT_RE.test(chat)) return refuse(SAID.chat);
  if (chat && !kept.isChat(Number(chat))) return refuse(SAID.noChat);
  if (!canSeal()) return refuse(SAID.noVault);

  const own = owner();
  const isLate = () => owner() !== own;
  const bot = await call<{ username?: string }>(token, 'getMe');
  if (!bot.ok) return failure(bot);
  const visitor = chat ? { ok: true as const, chatId: Number(chat) } : await lastVisitor(token);
  if (!visitor.ok) return visitor;
  const { chatId } = visitor;
  if (!kept.isChat(chatId)) return refuse(SAID.noChat);
  if (isLate()) return refuse(SAID.otherAccount);
  const welcome = await write({ token, chatId }, WELCOME);
  if (!welcome.ok) return failure(welcome);
  if (isLate()) return refuse(SAID.otherAccount);
  const name = (bot.result.username ?? '').slice(0, NAME);
  if (!kept.writeBot({ token, chatId, bot: name })) return refuse(SAID.unsaved);
  kept.enable(true);
  const receiver = cut(nameOf(welcome.result.chat), NAME);
  const message = receiver && `텔레그램에 연결 메시지를 보냈어요. 받는 사람: ${receiver}`;
  return { ok: true, status: status(), ...(message && { message }) };
};

// ---- afterwards -----------------------------------------------------------------------------------------

export const setEnabled = (on: boolean): Result<{ status: TelegramStatus }> => {
  if (on && !kept.readBot()) return { ...refuse(SAID.notLinked), status: status() };
  kept.enable(on);
  return { ok: true, status: status() };
};

/** Also while alerts are switched off. */
export const test = async (): Promise<Result> => {
  const bot = kept.readBot();
  if (!bot) return refuse(SAID.notLinked);
  const answer = await write(bot, TEST);
  return answer.ok ? { ok: true } : failure(answer);
};

export const disconnect = (): Result<{ status: TelegramStatus }> => {
  const isGone = kept.removeBot();
  kept.enable(false);
  return isGone ? { ok: true, status: status() } : { ...refuse(SAID.stillThere), status: status() };
};

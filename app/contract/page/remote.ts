/** What reaches the user or the program from outside: phone, Telegram, browser helper. */
import { flag, numberElse, optText } from './convert.ts';
import { ask, type Result } from './row.ts';

/** A code to scan with the phone. */
export interface Pairing {
  url: string;
  /** The QR picture as SVG text. */
  svg: string;
  expires: string;
}

/** A product scanned with the phone. */
export interface ScanEvent {
  id: number;
  at: string;
  mode: string;
  model: string;
  size: string;
  message: string;
  undone: boolean;
}

export interface TelegramStatus {
  /** A bot's secret can be kept safely on this computer. */
  available: boolean;
  connected: boolean;
  bot: string;
  enabled: boolean;
}

export interface HelperStatus {
  connected: boolean;
  /** A pairing window is open. */
  pairing: boolean;
  paired: boolean;
  /** The extension's store page is known. */
  storeReady: boolean;
  /** The program keeps a Chrome of its own for the helper. */
  dedicated: boolean;
}

export const REMOTE = {
  remotePair: ask<Result<Pairing>>('remote:pair')(),
  /** Puts the link of the last pairing on the clipboard. */
  remoteCopy: ask('remote:copy')(),
  wmsPair: ask<Result<Pairing>>('wms:pair')(),
  wmsUnpair: ask('wms:unpair')(),
  /** The events after the last one seen. */
  wmsEvents: ask<Result<{ events: ScanEvent[] }>>('wms:events')(numberElse(0)),

  tgStatus: ask<TelegramStatus | null>('tg:status', null)(),
  tgConnect: ask<Result<{ status: TelegramStatus }>>('tg:connect')(optText(120), optText(40)),
  tgDisconnect: ask<Result<{ status: TelegramStatus }>>('tg:disconnect')(),
  tgEnable: ask<Result<{ status: TelegramStatus }>>('tg:enable')(flag),
  tgTest: ask('tg:test')(),

  /** The maker's own notice bot. */
  tgoStatus: ask<Result<{ linked: boolean; ready: boolean }>>('tgo:status')(),
  tgoLink: ask('tgo:link')(),
  tgoUnlink: ask('tgo:unlink')(),

  helperStatus: ask<HelperStatus | null>('helper:status', null)(),
  /** `until` is the end of the pairing window. */
  helperConnect: ask<Result<{ until: number }>>('helper:connect')(),
  helperDisconnect: ask('helper:disconnect')(),
  helperInstall: ask<Result<{ dedicated?: true }>>('helper:install')(),
};

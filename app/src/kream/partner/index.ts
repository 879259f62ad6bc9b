/** The user's own selling at KREAM's partner centre. All of it works in one window, one job after the other. */
export { list, type PartnerAsk } from './asks.ts';
export { close, isBusy } from './centre.ts';
export { change, remove, setConversion } from './change.ts';
export { lookup } from './lookup.ts';
export { place } from './place.ts';
export { soldList } from './sold.ts';
export { type WaitingStock, waitList } from './stock.ts';

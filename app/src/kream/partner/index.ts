/** The user's own selling at KREAM's partner centre. All of it works in one window, one job after the other. */
export { list, type PartnerAsk, type PartnerAsks } from './asks.ts';
export { close, isBusy } from './centre.ts';
export { change, remove, setConversion } from './change.ts';
export { lookup, type PartnerProduct } from './lookup.ts';
export { type NewPartnerAsk, place } from './place.ts';
export { soldList } from './sold.ts';
export { type WaitingStock, waitList } from './stock.ts';

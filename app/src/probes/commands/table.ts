/** What a command file may say, in the order in which it is carried out. */
import { listCookies, loadPriceList, verifySite } from './account.ts';
import { type Command, list, record, text, yes } from './order.ts';
import { forgetLogin, read, readAny, readGs, readKolon, readMusinsa, readSsg } from './orders.ts';
import * as modules from './own-modules.ts';
import * as page from './own-page.ts';
import { openKream, openOrders, peekPartner, peekSeller, peekSite } from './peeks.ts';
import * as prices from './prices.ts';

export const COMMANDS: Record<string, Command> = {
  reload: yes(modules.renewPartnerModule),
  partnerPages: list(modules.probePartner),
  readMusinsa: yes(readMusinsa),
  siteJs: text(page.inSite),
  b2bFile: text(loadPriceList, /^(?=.{1,60}$)[\w.-]+\.(csv|xlsx)$/),
  autoJs: text(page.inAuto),
  uiJs: text(page.inUi),
  readLotteon: yes(read({ shop: 'lotteon', as: 'loRead' })),
  verifySite: text(verifySite, /^[a-z\d]+$/),
  cookieDomain: text(listCookies, /^[a-z\d.-]+$/),
  sellerPeek: text(peekSeller),
  kpPeek: text(peekPartner),
  sitePeek: text(peekSite),
  logoutShop: text(forgetLogin),

  c24Read: text(readAny),
  readCj: yes(read({ shop: 'cjonstyle', as: 'cjRead', paid: true })),
  readHmall: yes(read({ shop: 'hmall', as: 'hmRead' })),
  stRead: yes(read({ shop: 'st11', as: 'stRead', paid: true })),
  auRead: yes(read({ shop: 'auction', as: 'auRead', paid: true })),
  readGmarket: yes(read({ shop: 'gmarket', as: 'gmRead', paid: true })),
  lfRead: yes(read({ shop: 'lfmall', as: 'lfRead' })),
  readSsf: yes(read({ shop: 'ssf', as: 'ssfRead', paid: true })),
  readAbc: yes(read({ shop: 'abcmart', as: 'abRead' })),
  koRead: yes(readKolon),
  readWconcept: yes(read({ shop: 'wconcept', as: 'wcRead', paid: true })),
  cmRead: yes(read({ shop: '29cm', as: 'cmRead', paid: true })),
  readEland: yes(read({ shop: 'elandmall', as: 'elRead' })),
  gsRead: yes(readGs),
  readSsg: yes(readSsg),

  devMod: text(modules.runModule, /^dev-[a-z-]{2,30}$/),
  socialAudit: yes(modules.auditSocial),
  loginAudit: yes(modules.auditLogins),
  shopPages: list(modules.probeShops),

  go: text(page.go),
  reloadPage: yes(page.reload),
  applyErpMatch: yes(page.applyMatch),
  kreamPage: text(openKream),
  spage: text(openOrders),
  runErpMatch: yes(page.match),
  fill: record(page.fill),
  clickText: text(page.press),
  shot: text(page.shoot),

  kpRows: yes(prices.listRows),
  change: record(prices.changePrice),
  del: list(prices.remove),
  convert: record(prices.convert),
  lookup: text(prices.lookUp),
  placeReg: record(prices.place),
};

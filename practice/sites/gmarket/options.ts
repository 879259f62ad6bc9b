/** How Gmarket and Auction write what can be chosen: in lists to press, and in data that their scripts read. */
import { isSoldOut, type Listing, type Option, PLENTY } from '../../listings.ts';
import { withModel } from '../mall.ts';
import { won } from '../page.ts';
import { inScript, plain } from '../site.ts';
import { choose } from './choose.ts';

/**
 * Turns what can be chosen into list markup and a script with the same choices as data.
 * gmarketOptions and auctionOptions share the markup helpers here but shape their data separately,
 * and both return the two halves for the page to place. A listing with members lists those
 * products; otherwise its options are listed. Throughout, a left of null means no limit, 0 means
 * sold out, and a larger number is the count.
 */
const note = ({ left, extra }: Option) =>
  [extra ? ` (+${won(extra)})` : '', left === 0 ? ' (품절)' : '', left ? ` (${left}개 남음)` : ''].join('');

const list = (title: string, items: string[], kind = '') =>
  `<p>${title}</p><ul class="select-itemoption-list${kind}">${items.join('')}</ul>`;
const item = (soldOut: boolean, link: string) =>
  `<li class="list-item${soldOut ? ' soldout' : ''}" aria-disabled="${soldOut}">${link}</li>`;

/** Colours first where there are any; their sizes appear once one is chosen. */
const levels = (
  listing: Listing,
  sizeItem: (option: Option) => string,
  colourItem: (name: string) => string,
) => {
  // A Set keeps the order of first appearance, so the templates made from this list stand in the
  // same order as the colour items: the second template holds the sizes of the second colour.
  const colours = [...new Set(listing.options.map(({ colour }) => colour))];
  // One colour, or none, leaves nothing to choose between, so the sizes are listed at once and
  // neither templates nor script are written.
  if (colours.length < 2) return list('사이즈 선택', listing.options.map(sizeItem));
  const sizes = colours.map(
    colour =>
      `<template>${listing.options
        .filter(option => option.colour === colour)
        .map(sizeItem)
        .join('')}</template>`,
  );
  // The source text of choose goes into the page, so at run time it can use only its argument and
  // what the browser offers. It stands after the lists and templates, which are therefore already
  // parsed when it runs.
  return `${list('색상 선택', colours.map(colourItem))}${list('사이즈 선택', [])}${sizes.join('')}<script>(${choose})(document.currentScript)</script>`;
};

/** The deepest level of options names the inner value first, and counts; what is there without end has no count. */
const gmarketData = ({ options }: Listing) => {
  // One option with a colour is enough for two levels. This differs from the markup, where a
  // single colour still gives a plain list of sizes.
  const inner = options.some(({ colour }) => colour);
  // A stock of null gives a count of 0 with IsUnlimited true, while a sold-out option gives 0 with
  // false, so the count has to be read together with the flag. OptionNo runs from 1 over all
  // options, not afresh for each colour.
  const values = options.map(({ colour, size, left, extra }, index) => ({
    OptionValue3: '',
    OptionValue2: inner ? size : '',
    OptionValue1: inner ? colour : size,
    InventoryCount: left ?? 0,
    IsUnlimited: left === null,
    OptionPrice: extra,
    SellPriceText: extra ? `+${won(extra)}` : '',
    OptionNo: index + 1,
  }));
  // A listing without options has null here, and the script then carries null as its
  // combOptionObj.
  if (!options.length) return null;
  const colours = [...new Set(options.map(({ colour }) => colour))];
  const outer = colours.map(colour => ({ OptionValue1: colour }));
  return {
    OptionDepth: inner ? 2 : 1,
    CombinationalOptionData1: inner
      ? { OptionName: '색상', OptionValues: outer }
      : { OptionName: '사이즈', OptionValues: values },
    CombinationalOptionData2: inner ? { OptionName: '사이즈', OptionValues: values } : null,
    CombinationalOptionData3: null,
  };
};

export const gmarketOptions = (listing: Listing) => {
  // Made before the branch, because a page of members carries this script as well.
  const script = `<script>var GmktItem=window.GmktItem||{};GmktItem.OptionParamCoreAbove={"combOptionObj":${inScript(gmarketData(listing))}}</script>`;
  if (listing.members.length) {
    const members = listing.members.map((member, index) => {
      const link = `<a class="link" href="https://item.gmarket.co.kr/Item?goodscode=${member.no}" data-goodscode="${member.no}"><span class="item_tit">${index + 1}. ${plain(withModel(member))}</span> <span class="item_price">${won(member.price)}</span></a>`;
      return item(isSoldOut(member), link);
    });
    return {
      markup: `<div class="item_options">${list('상품 선택', members, ' type_minishop')}</div>`,
      data: script,
    };
  }
  const link = (value: string, option: Option) =>
    `<a class="link" href="#" data-optionvalue1="${plain(value)}" data-optionprice="${option.extra}">${plain(value)}${note(option)}</a>`;
  // Only sizes can be marked sold out. A colour stays open to choice even when all its sizes are
  // gone.
  const sizes = levels(
    listing,
    option => item(option.left === 0, link(option.size, option)),
    colour => item(false, `<a class="link" href="#" data-optionvalue1="${colour}">${colour}</a>`),
  );
  return { markup: listing.options.length ? `<div class="box__option">${sizes}</div>` : '', data: script };
};

export const auctionOptions = (listing: Listing) => {
  const { members, options, price } = listing;
  // A member's AddPrice is its distance from the listing's own price: 32,000 against 30,000 gives
  // 2,000. Stock without limit counts as PLENTY, since this data has no flag for it. An option
  // without a colour moves its size into OrderText and leaves OrderText2 null.
  const orders = members.length
    ? members.map(member => ({
        OrderText: withModel(member),
        OrderText2: null,
        StockQty: member.options.reduce((sum, { left }) => sum + (left ?? PLENTY), 0),
        AddPrice: member.price - price,
      }))
    : options.map(({ colour, size, left, extra }) => ({
        OrderText: colour || size,
        OrderText2: colour ? size : null,
        StockQty: left ?? PLENTY,
        AddPrice: extra,
      }));
  const data = `<script>var itemOrderInfo={"SellPrice":${price},"OrderList":${inScript(orders)}}</script>`;
  const link = (text: string, more = '') =>
    `<a class="option_info" href="#"><span class="item_tit">${plain(text)}</span>${more}</a>`;
  if (members.length) {
    // These links are built from the same orders as the data, so both keep one sequence. A
    // member's stock is the sum over its options, so one size still in stock keeps it open.
    const links = orders.map(({ OrderText, StockQty, AddPrice }) =>
      item(
        StockQty === 0,
        link(OrderText, AddPrice ? ` <span class="item_price">(+${won(AddPrice)})</span>` : ''),
      ),
    );
    return { markup: list('상품 선택', links), data };
  }
  const sizes = levels(
    listing,
    option => item(option.left === 0, link(option.size, note(option))),
    colour => item(false, link(colour)),
  );
  return { markup: options.length ? sizes : '', data };
};

/** The bid page of a product: a row for each size that is selected. */
import type { Kit, Money } from './kit.ts';

interface Spu {
  articleNumber: string;
  spuTitle: string;
  logoUrl: string;
  sizeKey: string;
  allSelected: boolean;
  pricesOnDemand?: boolean;
  uncaptioned?: boolean;
  searchOnly?: boolean;
  skuInventoryInfoList: {
    skuId: string;
    spuPropNew: string;
    skuPropAllSpecification: { sizeKey: string; skuProp: string }[];
  }[];
}
interface Price {
  skuId: string;
  averagePrice: Money | null;
  saleInfo: { last30GlobalSaleNum: string };
  salesVolumeGroups: { salesVolumeInfos: { areaId: string; price: Money | null }[] }[];
}

export const bidPage = async (kit: Kit) => {
  const { root, el, mark, notice, call, button, empty, emptyRow, row, table, won } = kit;
  const HEADS = ['사이즈', '중국 구매자 페이지 노출', '입찰가', '수량', '최근 30일 판매량', '작업'];
  const FEE = 0.1;
  const spu = location.pathname.split('/').at(-1)!;
  const fromSearch = new URLSearchParams(location.search).has('scene');

  const asked = {
    biddingType: -1,
    globalSpuIds: [spu],
    needShowSizeKey: true,
    autoFillFulfillmentBiddingType: true,
  };
  const found = await call<Spu[]>('adapter/pc/bidding/query/batchQueryNewBidding', asked);
  const good = found?.[0];
  root.append(el('h1', {}, '입찰하기'));
  if (!good || (good.searchOnly && !fromSearch)) {
    root.append(
      el('div.card', {}, empty('상품 정보를 불러올 수 없습니다. 상품 검색에서 다시 선택해 주세요.')),
    );
    return;
  }
  const skus = good.skuInventoryInfoList;
  const selected = new Set(good.allSelected ? skus.map(({ skuId }) => skuId) : []);
  const prices = new Map<string, Price>();
  let system = good.sizeKey;
  let allShown = !good.pricesOnDemand;

  const sizeOf = ({ skuPropAllSpecification, spuPropNew }: Spu['skuInventoryInfoList'][number]) => {
    if (system === good.sizeKey) return spuPropNew;
    const size = skuPropAllSpecification.find(({ sizeKey }) => sizeKey === system)?.skuProp ?? spuPropNew;
    const eu = skuPropAllSpecification.find(({ sizeKey }) => sizeKey === 'EU')?.skuProp;
    return system === 'KR' ? `KR ${size} (EU ${eu})` : size;
  };

  const number = (value: number, label: string) =>
    el(
      'div.ant-input-number',
      {},
      el('input.ant-input-number-input', {
        role: 'spinbutton',
        ariaLabel: label,
        ariaValueNow: String(value),
        autocomplete: 'off',
        value: value ? value.toLocaleString('ko-KR') : '',
      }),
    );

  const exposure = (price: Money | null | undefined, hidden: boolean, apply: () => void) => {
    const caption = !good.uncaptioned && el('div.exposeCaption__5tRe2', {}, '중국 구매자 페이지 노출');
    const revenue = price && !hidden && Math.round((price.money.amount * (1 - FEE)) / 100) * 100;
    return el(
      'div.exposure__0oPm3',
      {},
      caption,
      !hidden && el('div.exposePrice__9uJm4', {}, won(price)),
      revenue && caption && el('div.revenue__2wKx6', {}, '예상 수익:'),
      revenue && caption && el('div.revenue__2wKx6', {}, `₩${revenue.toLocaleString('ko-KR')}`),
      button('적용', apply, 'ant-btn-link'),
    );
  };

  const sizeRow = (sku: Spu['skuInventoryInfoList'][number], place: number) => {
    const price = prices.get(sku.skuId);
    const exposed = price?.salesVolumeGroups
      .flatMap(({ salesVolumeInfos }) => salesVolumeInfos)
      .find(({ areaId }) => areaId === 'CN_LEAK')?.price;
    let bid = number((exposed ?? price?.averagePrice)?.money.amount ?? 0, '입찰가');
    const apply = () => {
      if (!exposed) return;
      const applied = number(exposed.money.amount, '입찰가');
      bid.replaceWith(applied);
      bid = applied;
    };
    return row(sku.skuId, [
      el(
        'div',
        {},
        el('div.sizeName__1xQz7', {}, sizeOf(sku)),
        el('div.skuId__6gFd3', {}, `SKU_ID ${sku.skuId}`),
      ),
      exposure(exposed, !price || (!allShown && place % 3 === 1), apply),
      bid,
      number(1, '수량'),
      price?.saleInfo.last30GlobalSaleNum ?? '',
      button('입찰하기', () => notice('연습용 포털에서는 입찰이 등록되지 않습니다.'), 'ant-btn-primary'),
    ]);
  };

  // ---- what stands above the table ----
  const { node, body } = table(HEADS, '.bidTable__8yNm2');
  const chips = el('div.sizes__4hGt9');
  const all = button('', () => {
    const every = selected.size === skus.length;
    for (const { skuId } of skus) every ? selected.delete(skuId) : selected.add(skuId);
    draw();
  });
  const systems = [
    ...new Set([good.sizeKey, ...skus[0]!.skuPropAllSpecification.map(({ sizeKey }) => sizeKey)]),
  ].filter(name => skus[0]!.skuPropAllSpecification.some(({ sizeKey }) => sizeKey === name));
  const tabs = systems.map(name =>
    el(
      'div.ant-tabs-tab',
      {
        onclick: () => {
          system = name;
          draw();
        },
      },
      el('div.ant-tabs-tab-btn', { role: 'tab' }, name),
    ),
  );
  const draw = () => {
    for (const [index, tab] of tabs.entries()) mark(tab, 'ant-tabs-tab-active', systems[index] === system);
    all.firstElementChild!.textContent = selected.size === skus.length ? '전체선택취소' : '전체선택';
    chips.replaceChildren(
      ...skus.map(sku => {
        const on = selected.has(sku.skuId);
        const turn = () => {
          on ? selected.delete(sku.skuId) : selected.add(sku.skuId);
          draw();
        };
        return el(
          `button.sizeChip__7jKl1${on ? '.sizeChipActive__3dSa5' : ''}`,
          { type: 'button', onclick: turn },
          sizeOf(sku),
        );
      }),
    );
    const rows = skus.flatMap((sku, place) => (selected.has(sku.skuId) ? sizeRow(sku, place) : []));
    body.replaceChildren(...(rows.length ? rows : [emptyRow(HEADS.length, '사이즈를 선택해 주세요')]));
  };
  const showAll = button('노출가 전체 조회', async () => {
    allShown = true;
    await readPrices();
  });
  const readPrices = async () => {
    const asked = { source: 'PC', spuId: spu };
    const answer = await call<{ skuInfos: Price[] }>('adapter/pc/bidding/query/querySaleNowInfo', asked);
    for (const price of answer?.skuInfos ?? []) prices.set(price.skuId, price);
    draw();
  };

  root.append(
    el(
      'div.card.bidGoods__2qWe8',
      {},
      el('img', { src: good.logoUrl, alt: '', width: 72, height: 72 }),
      el('div', {}, el('b', {}, good.spuTitle), el('div', {}, `품번: ${good.articleNumber || '-'}`)),
    ),
    el(
      'div.card',
      {},
      el('div.ant-tabs-nav', { role: 'tablist' }, ...tabs),
      el('div.sizeBar__5zXc6', {}, all, showAll),
      chips,
      node,
    ),
  );
  draw();
  readPrices();
};

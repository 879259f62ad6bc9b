/** 판매 랭킹: what sells, by brand and by product. */
import type { Kit } from './kit.ts';

/**
 * Draws a ranking page whose two rows of switches share one `shown` object. A click writes the new
 * choice there, moves the mark and starts a read. A read asks for part 1, draws it, then does the
 * same with part 2. `reads` numbers the reads, so one that a newer read has overtaken stops at its
 * next answer without drawing.
 */
interface Board {
  brands: { rank: number; brandName: string; biddingCount: number }[];
  products: {
    rank: number;
    articleNumber: string;
    title: string;
    logoUrl: string;
    searchPv: number;
    averagePrice: number | null;
    lowestPrice: number | null;
  }[];
}

export const boardPage = (kit: Kit) => {
  const { root, el, mark, call, row, table } = kit;
  const PERIODS = { DAY: '하루 전', WEEK: '일주일 전', MONTH: '한 달 전' };
  const BOARDS = { TRADE: '거래 랭킹', SEARCH: '검색 랭킹' };
  // The keys are spread into the request as they stand, so their names are part of what is asked.
  const shown = { period: 'WEEK', board: 'TRADE' };

  // Null and 0 both become a dash, while 12000 becomes ₩12,000.
  const won = (amount: number | null) => (amount ? `₩${amount.toLocaleString('ko-KR')}` : '-');
  const count = (amount: number) => amount.toLocaleString('ko-KR');
  const content = el('div.boards__3rTy7');

  const brandTable = ({ brands }: Board) => {
    const { node, body } = table(['순위', '브랜드', '입찰 수'], '.brandRank__6uYt2');
    body.replaceChildren(
      ...brands.map(({ rank, brandName, biddingCount }) =>
        row(brandName, [rank, brandName, count(biddingCount)]),
      ),
    );
    return el('section.card', {}, el('h2', {}, '브랜드 랭킹'), node);
  };

  const productTable = ({ products }: Board) => {
    // The heads come from `shown`, not from the answer. The two agree because an overtaken read
    // returns before it draws.
    const searched = shown.board === 'SEARCH';
    const heads = searched ? ['순위', '상품', '검색 수', '평균가'] : ['순위', '상품', '평균가', '최저가'];
    const { node, body } = table(heads, '.goodsRank__1pOi8');
    body.replaceChildren(
      ...products.map(({ rank, logoUrl, title, articleNumber, searchPv, averagePrice, lowestPrice }) => {
        const names = el(
          'div',
          {},
          el('div.rankTitle__4mNb3', {}, title),
          el('div.rankNo__8vCx5', {}, articleNumber),
        );
        const about = el(
          'div.rankGoods__2lKj9',
          {},
          el('img', { src: logoUrl, alt: '', width: 48, height: 48 }),
          names,
        );
        const average = won(averagePrice);
        // The last two cells must keep the order of `heads`: searches and average, or average and
        // lowest.
        return row(`${rank}`, [
          rank,
          about,
          ...(searched ? [count(searchPv), average] : [average, won(lowestPrice)]),
        ]);
      }),
    );
    return el('section.card', {}, el('h2', {}, searched ? '검색 상품 랭킹' : '상품 랭킹'), node);
  };

  /** The top first, then all of it. */
  let reads = 0;
  const read = async () => {
    const turn = ++reads;
    // The parts go one after the other, and the second replaces the first on the page instead of
    // adding to it.
    for (const part of [1, 2]) {
      const board = await call<Board>('intl-merchant-platform/oversea/merchantRankBoard/query', {
        ...shown,
        part,
      });
      // A failed call ends the read and leaves the page as it was: if part 2 fails, part 1 stays.
      if (!board || turn !== reads) return;
      content.replaceChildren(...(board.brands.length ? [brandTable(board)] : []), productTable(board));
    }
  };

  const choice = (names: Record<string, string>, key: keyof typeof shown, tag: string, active: string) => {
    const nodes = Object.entries(names).map(([value, name]) => {
      // `nodes` and `own` are assigned after this function is made, which works because it runs
      // only on a click.
      const turn = () => {
        shown[key] = value;
        for (const node of nodes) mark(node, active, node === own);
        read();
      };
      const own = el(tag, { onclick: turn }, el('span', {}, name));
      mark(own, active, shown[key] === value);
      return own;
    });
    return nodes;
  };
  root.append(
    el('h1', {}, '판매 랭킹'),
    el(
      'div.card',
      {},
      el(
        'div.ant-tabs-nav',
        { role: 'tablist' },
        ...choice(BOARDS, 'board', 'div.ant-tabs-tab', 'ant-tabs-tab-active'),
      ),
      el(
        'div.ant-radio-group',
        {},
        ...choice(PERIODS, 'period', 'label.ant-radio-button-wrapper', 'ant-radio-button-wrapper-checked'),
      ),
    ),
    content,
  );
  read();
};

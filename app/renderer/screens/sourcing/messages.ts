/** What the panel tells in words: why something is missing, and what to do. */
import { isUnpriced } from '../../../contract/page.ts';
import { showMsg } from '../../frame/messages.ts';
import { $, el } from '../../frame/state.ts';
import { type Item, isBundle, keyOf, ownPrice, shopName, shownItem } from './item.ts';

type Said = [text: string, tone?: 'warn' | 'bad' | 'run'];

/** What the user's last search or choice has led to. */
let news: { of: string; said: Said } | null = null;

/** Stands until the next thing is said, or until the product is another one or has another model. */
export function say(...said: Said): void {
  const item = shownItem();
  news = { of: keyOf(item), said };
  paintMessages(item);
}

function messageOf(item: Item | null): Said {
  if (news?.of === keyOf(item) && news.said[0]) return news.said;
  if (!item) return ['시세 비교 아이콘을 누르면 여기에 보여요. 품번을 못 찾으면 직접 입력해 조회하세요.'];
  if (item.benefit_status === 'ended') {
    return [
      '판매가 끝난 상품이에요(쇼핑몰 화면에 "판매 종료" 안내가 나와요). 판매 중인 상품 주소로 다시 조회해 주세요.',
      'warn',
    ];
  }
  if (!item.model_no) return withoutModel(item);
  if (isUnpriced(item) && ownPrice(item) === null) {
    return ['이 상품 가격을 못 읽었어요 — 화면에서 가격을 보고 가격 칸에 넣어 주세요.', 'warn'];
  }
  const mall = shopName(item);
  const said: Record<string, Said> = {
    not_logged_in: [
      `${mall}에 로그인되어 있지 않아 예상할인가를 계산하지 못했어요. 쇼핑몰 화면에서 로그인해 주세요.`,
      'warn',
    ],
    blocked: [`${mall}가 접근을 제한해 예상할인가를 읽지 못했어요. 잠시 뒤 다시 눌러 주세요.`, 'bad'],
    fetch_failed: [
      '예상할인가를 읽지 못했어요. 다시 눌러 보세요. 계속되면 알려 주세요(lookup-diag.json).',
      'bad',
    ],
    invalid: ['읽은 혜택 값이 이상해서 예상할인가를 표시하지 않았어요.', 'warn'],
  };
  return said[item.benefit_status] ?? (item.unread ? [item.unread, 'bad'] : ['']);
}

function withoutModel(item: Item): Said {
  if (isBundle(item)) {
    return [`묶음 상품이에요(${item.deal_items!.length}개). 아래 목록에서 확인할 상품을 골라 주세요.`];
  }
  if (item.reading) return ['상품 페이지에서 품번을 찾는 중이에요…', 'run'];
  if (item.unread) return [item.unread, 'bad'];
  const { model_choices: models = [] } = item;
  if (models.length >= 2) {
    const names = models.join(', ');
    return [`모델 ${models.length}개를 고르는 묶음 상품이에요(${names}). 확인할 모델번호를 입력해 주세요.`];
  }
  return [
    '품번을 찾지 못했어요. 위 칸에 모델번호를 입력하거나, 상품명을 넣고 조회를 눌러 KREAM에서 찾아 보세요.',
    'warn',
  ];
}

/** What a login would change was said when the product came. */
const ABOUT_LOGIN = /로그인/;

export function paintMessages(item: Item | null): void {
  const [text, tone] = messageOf(item);
  $('itemMsg').className = 'msg';
  showMsg('itemMsg', text, tone);

  const warnings = new Set(item?.warnings.filter(warning => !ABOUT_LOGIN.test(warning)));
  $('itemAlert').replaceChildren(...[...warnings].map(warning => el('span', '', warning)));
  $('itemAlert').hidden = warnings.size === 0;
}

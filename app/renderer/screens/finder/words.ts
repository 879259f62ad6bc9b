/*
 * Holds the Chinese, English and Japanese texts for the Korean sentences of the lowest-price
 * search, with the Korean itself as the key. The screen composes finished Korean text, and a key
 * is that text with its changing parts replaced: {s} for a piece of text, {n} for a number. The
 * entries follow the course of a search, from choosing malls through progress and outcome to the
 * offers and their authenticity notes. It is plain data with no logic, so a Korean sentence and
 * its key have to be changed together.
 */
import type { Words } from '../../i18n/words.ts';

/**
 * Each value is in the order Chinese, English, Japanese. Looking for 나이키 in 3 malls, screen.ts
 * says "나이키"을(를) 3개 소싱 플랫폼에서 찾는 중이에요(한 번에 5곳씩). In its key 나이키 is {s} and 3 is {n}, but the 5 is
 * fixed wording and stands as a digit. Where a marker occurs twice, as in {n}/{n} for done and
 * total, only the order tells the two apart, so a translation keeps it. Some sentences differ only
 * in their opening, like the two that ask for at least one mall, and need an entry each.
 */
export const WORDS: Words = {
  // Where to look
  '찾을 소싱 플랫폼 고르기': ['选择要查找的商城', 'Choose the malls to search', '検索するモールを選ぶ'],
  검색어: ['关键词', 'Search term', '検索語'],
  '모델번호(예: CW2288-111) 또는 브랜드·상품명(예: 나이키 덩크 로우)': [
    '货号（如：CW2288-111）或品牌、商品名（如：Nike Dunk Low）',
    'Model no. (CW2288-111) or brand and name (Nike Dunk Low)',
    '品番(例: CW2288-111)またはブランド・商品名(例: Nike Dunk Low)',
  ],
  '선택한 플랫폼 접기': ['收起所选商城', 'Hide selected malls', '選んだモールを閉じる'],
  '선택한 플랫폼 펴기': ['展开所选商城', 'Show selected malls', '選んだモールを開く'],
  '고른 조회 플랫폼과 찾는 상황': [
    '所选商城及查找进度',
    'Selected malls and search progress',
    '選んだモールと検索の状況',
  ],
  '{n}곳 고름': ['已选{n}家商城', 'selected {n}', '{n}か所を選択'],
  '{n}곳 찾음': ['{n}家商城有货源', 'found at {n}', '{n}か所で発見'],
  '가격이 낮은 상위 6개(‘주의’ 상품 제외)는 상세 화면을 열어 판매가·예상할인가(내 쿠폰·카드 혜택 반영)도 자동으로 확인':
    [
      '自动打开价格最低的前6件（不含“注意”商品）的详情页，确认售价和预计到手价（含我的优惠券和银行卡优惠）',
      'Automatically open the product pages of the 6 cheapest results (except those marked "Caution") to check the sale price and expected price, with your coupons and card discounts',
      '安い順に6件(「注意」の商品を除く)は商品ページを開き、販売価格と割引後価格(自分のクーポン・カード特典込み)も自動で確認',
    ],

  'N+스토어': ['N+ Store', 'N+ Store', 'N+ストア'],

  // How it goes
  '찾는 중…': ['查找中…', 'searching…', '検索中…'],
  없음: ['没有', 'none', 'なし'],
  '못 읽음': ['无法读取', "couldn't read", '読めません'],
  '잠시 쉼': ['暂时休息', 'on break', '休止中'],
  '접근 제한·보안 확인 화면이 보여 멈췄어요(우회하지 않아요). 그 소싱 플랫폼 화면에서 직접 확인해 주세요.': [
    '出现访问限制或安全验证页面，已停止（不会绕过）。请在该商城页面上自行确认。',
    "Stopped at an access limit or security check (we don't bypass this). Please check the mall's page yourself.",
    'アクセス制限・セキュリティ確認の画面が出たため止めました(回避しません)。そのモールの画面で直接確認してください。',
  ],
  '검색 결과 화면을 읽지 못했어요. 잠시 뒤 다시 찾아 주세요.': [
    '未能读取搜索结果页面。请稍后再查。',
    "Couldn't read the search results. Please try again in a moment.",
    '検索結果の画面を読み取れませんでした。しばらくしてから検索してください。',
  ],
  '이 소싱 플랫폼은 최근 10분 동안 여러 번 열어서 이번에는 쉬어요(계정·접속 보호). 잠시 뒤 다시 찾아 주세요.':
    [
      '最近10分钟内已多次打开该商城，本次跳过（保护账号和访问）。请稍后再查。',
      "This mall was opened several times in the last 10 minutes, so it's skipped this time to protect your account. Please try again in a moment.",
      'このモールは直近10分に何度も開いたため、今回は休みます(アカウント・接続の保護)。しばらくしてから検索してください。',
    ],
  '"{s}"을(를) {n}개 소싱 플랫폼에서 찾는 중이에요(한 번에 5곳씩).': [
    '正在查找“{s}”，共{n}家商城（每次5家）。',
    'Searching for "{s}". Malls: {n} (5 at a time).',
    '「{s}」を{n}か所のモールで検索しています(一度に5か所ずつ)。',
  ],
  '상위 상품 예상할인가 확인 중이에요({n}/{n}). 상세 화면을 소싱 플랫폼마다 차례로 열어요.': [
    '正在确认前几件商品的预计到手价（{n}/{n}）。将依次打开各商城的详情页。',
    'Checking expected prices of the top results ({n}/{n}). Product pages are opened one mall at a time.',
    '上位商品の割引後価格を確認しています({n}/{n})。詳細ページをモールごとに順に開きます。',
  ],
  '지금 읽는 소싱 플랫폼까지만 보고 멈춰요…': [
    '读完当前商城后停止…',
    'Stopping after the current malls…',
    '今読んでいるモールまでで止めます…',
  ],
  '[조회 플랫폼]을 눌러 찾을 소싱 플랫폼을 하나 이상 골라 주세요.': [
    '请点击[查询商城]，至少选择一家商城。',
    'Click [Malls] and choose at least one mall to search.',
    '[検索するモール]を押して、モールを1つ以上選んでください。',
  ],

  // What came of it
  '중지했어요.': ['已停止。', 'Stopped.', '止めました。'],
  '찾지 못했어요.': ['未能找到。', "Couldn't search.", '検索できませんでした。'],
  '{n}개 찾음': ['找到{n}件', 'found {n}', '{n}件見つかりました'],
  '맞는 상품이 없어요': ['没有符合的商品', 'no matching products', '合う商品がありません'],
  '최저가 {s} {n}원': ['最低价 {s} ₩{n}', 'lowest: {s} ₩{n}', '最安値 {s} ₩{n}'],
  '(예상할인가)': ['（预计到手价）', '(expected price)', '(割引後価格)'],
  '(더 싼 주의 표시 상품은 빼고)': [
    '（不含更便宜的“注意”商品）',
    '(excluding cheaper products marked "Caution")',
    '(より安い「注意」の商品を除く)',
  ],
  '품절 {n}개 제외': ['已排除{n}件售罄', 'sold out, excluded: {n}', '売り切れ{n}件を除外'],
  '같은 모델보다 지나치게 싼 다른 상품 {n}개 제외': [
    '已排除{n}件价格过低的其他商品',
    'far too cheap for this model, excluded: {n}',
    '同じモデルより極端に安い別商品{n}件を除外',
  ],
  '예상할인가 {n}/{n}개 확인': [
    '已确认预计到手价 {n}/{n}件',
    'expected price checked {n}/{n}',
    '割引後価格 {n}/{n}件を確認',
  ],
  '(자동 소싱 중이라 일부 건너뜀)': [
    '（自动选品进行中，部分已跳过）',
    ' (some skipped while auto sourcing is running)',
    '（自動リサーチ中のため一部を省略）',
  ],
  '{n}초': ['{n}秒', '{n} sec', '{n}秒'],
  '확인 필요: {s}': ['需确认：{s}', 'please check: {s}', '要確認: {s}'],
  '잠시 쉼(10분에 6번까지): {s}': [
    '暂时休息（10分钟内最多6次）：{s}',
    'on break (up to 6 visits in 10 minutes): {s}',
    '休止中(10分に6回まで): {s}',
  ],

  // The offers
  '소싱 플랫폼별 최저가': ['各商城最低价', 'Lowest price by mall', 'モール別の最安値'],
  '찾은 상품': ['找到的商品', 'Products found', '見つかった商品'],
  '모델번호로 찾음(같은 모델 먼저, 그다음 싼 순)': [
    '按货号查找（同款优先，其次按价格从低到高）',
    'by model no. (same model first, then lowest price)',
    '品番で検索(同じモデルを先に、次に安い順)',
  ],
  '브랜드·상품명으로 찾음(싼 순)': [
    '按品牌和商品名查找（价格从低到高）',
    'by brand and name (lowest price first)',
    'ブランド・商品名で検索(安い順)',
  ],
  '같은 스타일 다른 색상': ['同款不同色', 'other color', '色違い'],
  '다른 색상': ['其他颜色', 'other color', '別の色'],
  순위: ['排名', 'Rank', '順位'],
  목록: ['列表', 'list', '一覧'],
  '이 소싱 플랫폼 목록에는 쿠폰 적용가만 보여요. 상위 상품은 상세 화면에서 판매가를 확인해 채워요(열기 → 개별 상품 소싱에서도 확인).':
    [
      '该商城列表只显示用券后价格。排名靠前的商品会在详情页确认售价（也可点击打开，在单件选品中确认）。',
      "This mall's list only shows the price with coupons. For the top results, the sale price is read from the product page (or click Open to check it in Manual sourcing).",
      'このモールの一覧にはクーポン適用価格しか出ません。上位の商品は詳細ページで販売価格を確認します(「開く」から個別リサーチでも確認できます)。',
    ],
  '{s} · 목록 쿠폰가(상세 판매가 확인 전)': [
    '{s} · 列表券后价（售价待确认）',
    '{s} · coupon price from the list (sale price not checked)',
    '{s} · 一覧のクーポン価格(販売価格は未確認)',
  ],
  '목록 카드에 보이는 쿠폰·혜택가예요(상세 화면 확인 전).': [
    '这是列表上显示的优惠价（详情页待确认）。',
    'Price with coupons and discounts as shown in the list (product page not checked).',
    '一覧に表示されたクーポン・特典価格です(詳細ページは未確認)。',
  ],
  '상세 화면에서 확인한 예상할인가예요.': [
    '这是在详情页确认的预计到手价。',
    'Expected price from the product page.',
    '詳細ページで確認した割引後価格です。',
  ],
  '이 상품은 주소를 만들지 못했어요.': [
    '无法生成该商品的网址。',
    "The address of this product isn't available.",
    'この商品のURLを作れませんでした。',
  ],
  '상품 상세 화면을 여는 중이에요…': [
    '正在打开商品详情页…',
    'Opening the product page…',
    '商品の詳細ページを開いています…',
  ],

  // Whether it is genuine
  '정가품 확인': ['正品确认', 'Authenticity', '真贋の確認'],
  '백화점·종합몰(SSG·롯데ON·H몰·CJ온스타일·이랜드몰·갤러리아·더현대Hi), 오픈마켓(11번가·G마켓·옥션), N+스토어는 일반 사업자 판매자도 입점해 팔 수 있어요. 구매 전에 판매자 정보와 정품 보증(공식 판매처 여부)을 꼭 확인해 주세요.':
    [
      '百货及综合商城（SSG、LOTTE ON、Hmall、CJ OnStyle、E-Land Mall、Galleria、The Hyundai Hi）、电商平台（11st、Gmarket、Auction）和N+ Store也有普通商家入驻。购买前请务必确认卖家信息和正品保证（是否官方销售）。',
      'On department stores and general malls (SSG, LOTTE ON, Hmall, CJ OnStyle, E-Land Mall, Galleria, The Hyundai Hi), marketplaces (11st, Gmarket, Auction) and N+ Store, independent sellers can also sell. Before you buy, always check the seller and the authenticity guarantee.',
      '百貨店・総合モール(SSG、LOTTE ON、Hmall、CJ OnStyle、E-Land Mall、ギャラリア、The Hyundai Hi)、ECモール(11番街、Gmarket、Auction)、N+ストアには一般の事業者も出店しています。購入前に販売者情報と正規品保証(公式販売店かどうか)を必ず確認してください。',
    ],
  "'정품'은 백화점·대형몰·공식 판매자·브랜드 직영으로 확인된 상품이에요. 표시는 확인을 돕는 참고용이며, 정품·가품을 최종 판정하지 않아요.":
    [
      '“正品”表示已确认由百货、大型商城、官方卖家或品牌直营销售。该标记仅供参考，不是对真伪的最终判定。',
      '"Genuine" means the product is sold by a department store, a large mall, an official seller or the brand itself. These labels are for reference only and don\'t verify authenticity.',
      '「正規品」は百貨店・大型モール・公式販売者・ブランド直営と確認された商品です。表示は確認の参考であり、真贋を最終判定するものではありません。',
    ],
  '{s} / (참고용 표시예요. 정품·가품을 판정하지 않아요.)': [
    '{s} /（仅供参考，不判定真伪。）',
    "{s} / (For reference only. This doesn't verify authenticity.)",
    '{s} / (参考表示です。真贋は判定しません。)',
  ],
  '구매 전 확인': ['购买前确认', 'Before you buy', '購入前の確認'],
  '{s} / 판매자: {s}': ['{s} / 卖家：{s}', '{s} / Seller: {s}', '{s} / 販売者: {s}'],
  '공식 판매자': ['官方卖家', 'official seller', '公式販売者'],
  '일반 판매자일 수 있어요': ['可能是普通卖家', 'may be an independent seller', '一般の販売者の可能性'],
  '같은 모델보다 많이 싸요': [
    '比同款便宜很多',
    'much cheaper than the same model elsewhere',
    '同じモデルよりかなり安い',
  ],

  // What the search answers
  '이미 찾는 중이에요. 끝난 뒤 다시 눌러 주세요.': [
    '正在查找中。请在结束后再试。',
    "A search is already running. Please try again when it's done.",
    'すでに検索中です。終わってからもう一度押してください。',
  ],
  '검색어를 2글자 이상 넣어 주세요.': [
    '请输入至少2个字符。',
    'Please enter at least 2 characters.',
    '検索語を2文字以上入力してください。',
  ],
  '찾을 소싱 플랫폼을 하나 이상 골라 주세요.': [
    '请至少选择一家商城。',
    'Please choose at least one mall to search.',
    '検索するモールを1つ以上選んでください。',
  ],
  '찾을 수 없는 소싱 플랫폼이에요.': [
    '找不到该商城。',
    "This mall can't be searched.",
    'そのモールは検索できません。',
  ],
  '이 소싱 플랫폼에는 없는 목록이에요.': [
    '该商城没有这个列表。',
    'This mall has no such list.',
    'このモールにその一覧はありません。',
  ],
  '{s}: 접근 제한·보안 확인 화면이 나와 멈췄어요.': [
    '{s}：出现访问限制或安全验证页面，已停止。',
    '{s}: stopped at an access limit or security check.',
    '{s}: アクセス制限・セキュリティ確認の画面が出たため止めました。',
  ],
  '{s}: 여러 번 열어서 잠시 쉬고 있어요.': [
    '{s}：打开次数较多，暂时休息。',
    "{s}: opened several times, so it's on break.",
    '{s}: 何度も開いたため、しばらく休んでいます。',
  ],
  '{s}: 목록을 읽지 못했어요.': [
    '{s}：无法读取列表。',
    "{s}: couldn't read the list.",
    '{s}: 一覧を読み取れませんでした。',
  ],
};

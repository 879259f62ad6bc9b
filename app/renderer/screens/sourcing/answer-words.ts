import type { Words } from '../../i18n/words.ts';

/** What the program answers when it looks a product up, reads more of it or puts its match right. */
export const ANSWER_WORDS: Words = {
  // Not now
  '로그인한 뒤 이용할 수 있어요.': [
    '登录后才能使用。',
    'Please log in to use this.',
    'ログインすると使えます。',
  ],
  '먼저 로그인해 주세요.': ['请先登录。', 'Please log in first.', '先にログインしてください。'],
  '로그인이 필요해요.': ['需要登录。', 'Login required.', 'ログインが必要です。'],
  '{s} 로그인이 필요해요.': ['需要登录{s}。', 'Please log in to {s}.', '{s}へのログインが必要です。'],
  '다른 상품을 조회 중이에요. 한 번에 한 상품만 조회할 수 있어요.': [
    '正在查询其他商品。一次只能查询一件。',
    'Another product is being looked up. You can only look up one product at a time.',
    '別の商品を検索中です。一度に検索できるのは1点だけです。',
  ],
  '잠시 후 다시 눌러 주세요.': [
    '请稍后再试。',
    'Please try again in a moment.',
    'しばらくしてからもう一度お試しください。',
  ],
  '잘못된 요청이에요.': ['请求有误。', 'Invalid request.', '正しくないリクエストです。'],
  '먼저 상품을 하나 조회해 주세요.': [
    '请先查询一件商品。',
    'Please look up a product first.',
    '先に商品を1つ検索してください。',
  ],
  '상품 주소를 확인해 주세요.': [
    '请检查商品网址。',
    'Please check the product address.',
    '商品のURLを確認してください。',
  ],
  '한 번에 80개까지 확인할 수 있어요.': [
    '一次最多可确认80件。',
    'You can check up to 80 at a time.',
    '一度に確認できるのは80点までです。',
  ],

  // The product's page
  '선택한 상품 상세에 표시했어요.': [
    '已显示在所选商品详情中。',
    'Shown under Selected product.',
    '選んだ商品の詳細に表示しました。',
  ],
  '모델번호가 없어 ‘{s}’(으)로 찾고 있어요.': [
    '没有货号，正在按“{s}”查找。',
    "No model no., so searching for '{s}'.",
    '品番がないため、「{s}」で探しています。',
  ],
  '모델번호를 찾지 못했어요. 상세에서 직접 입력할 수 있어요.': [
    '没有找到货号。可以在详情中手动输入。',
    "Couldn't find a model no. You can enter it in the details.",
    '品番が見つかりませんでした。詳細で直接入力できます。',
  ],
  '모델 {n}개를 고르는 묶음 상품이에요({s}). 확인할 모델번호를 입력해 주세요.': [
    '这是可选{n}个货号的组合商品（{s}）。请输入要查看的货号。',
    'This page offers several models: {n} ({s}). Please enter the model no. to check.',
    '{n}種類から選ぶセット商品です({s})。確認する品番を入力してください。',
  ],
  '상품 페이지를 읽지 못했어요.': [
    '无法读取商品页面。',
    "Couldn't read the product page.",
    '商品ページを読み取れませんでした。',
  ],
  '무신사 상품 정보를 읽지 못했어요.': [
    '无法读取MUSINSA的商品信息。',
    "Couldn't read the product data from MUSINSA.",
    'MUSINSAの商品情報を読み取れませんでした。',
  ],
  '29CM 상품 정보를 읽지 못했어요.': [
    '无法读取29CM的商品信息。',
    "Couldn't read the product data from 29CM.",
    '29CMの商品情報を読み取れませんでした。',
  ],
  '판매가 끝난 상품이에요. 다른 상품을 골라 주세요.': [
    '该商品已停售。请选择其他商品。',
    'This product is no longer sold. Please choose another one.',
    '販売が終了した商品です。別の商品を選んでください。',
  ],
  '무신사에 로그인되어 있지 않아요. 로그인하면 내 쿠폰과 등급 할인까지 계산해요.': [
    '未登录MUSINSA。登录后会计入您的优惠券和等级折扣。',
    "You aren't logged in to MUSINSA. Log in to include your coupons and member discount.",
    'MUSINSAにログインしていません。ログインすると、クーポンと会員ランク割引まで計算します。',
  ],
  '{s} 로그인이 풀렸어요. 다시 로그인하면 내 혜택가로 계산해요.': [
    '{s}的登录已失效。重新登录后会按您的优惠价计算。',
    'You were logged out of {s}. Log in again to include your own discounts.',
    '{s}のログインが切れました。再ログインすると、あなたの特典価格で計算します。',
  ],
  '{s}에 로그인하면 쿠폰과 회원 할인까지 계산해요.': [
    '登录{s}后会计入优惠券和会员折扣。',
    'Log in to {s} to include coupons and member discounts.',
    '{s}にログインすると、クーポンと会員割引まで計算します。',
  ],

  // Access is limited
  '쇼핑몰이 접근을 제한했어요. 우회하지 않고 멈췄어요.': [
    '商城限制了访问。没有绕过，已停止。',
    'The mall is limiting access, so we stopped.',
    'モールがアクセスを制限しました。回避せずに停止しました。',
  ],
  '쇼핑몰이 접근을 제한했어요. 우회하지 않고 멈췄어요. 잠시 뒤 다시 시도해 주세요.': [
    '商城限制了访问。没有绕过，已停止。请稍后再试。',
    'The mall is limiting access, so we stopped. Please try again in a moment.',
    'モールがアクセスを制限しました。回避せずに停止しました。しばらくしてからもう一度お試しください。',
  ],
  '쇼핑몰이 접근을 제한했어요. 우회하지 않고 멈췄어요. 모델번호를 직접 입력해 주세요.': [
    '商城限制了访问。没有绕过，已停止。请手动输入货号。',
    'The mall is limiting access, so we stopped. Please enter the model no. yourself.',
    'モールがアクセスを制限しました。回避せずに停止しました。品番を直接入力してください。',
  ],
  '무신사가 접근을 제한했어요. 우회하지 않고 멈췄어요. 잠시 뒤 다시 시도해 주세요.': [
    'MUSINSA限制了访问。没有绕过，已停止。请稍后再试。',
    'MUSINSA is limiting access, so we stopped. Please try again in a moment.',
    'MUSINSAがアクセスを制限しました。回避せずに停止しました。しばらくしてからもう一度お試しください。',
  ],
  '29CM가 접근을 제한했어요. 우회하지 않고 멈췄어요. 잠시 뒤 다시 시도해 주세요.': [
    '29CM限制了访问。没有绕过，已停止。请稍后再试。',
    '29CM is limiting access, so we stopped. Please try again in a moment.',
    '29CMがアクセスを制限しました。回避せずに停止しました。しばらくしてからもう一度お試しください。',
  ],
  'KREAM이 접근을 제한했어요. 우회하지 않고 멈췄어요.': [
    'KREAM限制了访问。没有绕过，已停止。',
    'KREAM is limiting access, so we stopped.',
    'KREAMがアクセスを制限しました。回避せずに停止しました。',
  ],
  '{s}이 접근을 제한했어요. 잠시 뒤 다시 눌러 주세요.': [
    '{s}限制了访问。请稍后再试。',
    '{s} is limiting access. Please try again in a moment.',
    '{s}がアクセスを制限しました。しばらくしてからもう一度お試しください。',
  ],
  '{s}이 접근을 제한했어요 ({s}). 잠시 뒤 다시 눌러 주세요.': [
    '{s}限制了访问（{s}）。请稍后再试。',
    '{s} is limiting access ({s}). Please try again in a moment.',
    '{s}がアクセスを制限しました ({s})。しばらくしてからもう一度お試しください。',
  ],
  'POIZON 접근 제한이 감지되어 멈췄어요.': [
    '检测到POIZON访问受限，已停止。',
    'POIZON is limiting access, so we stopped.',
    'POIZONのアクセス制限を検知したため停止しました。',
  ],

  // Sizes and trades on demand
  '재고를 읽지 못했어요. 상품 페이지를 새로고침한 뒤 다시 눌러 주세요.': [
    '无法读取库存。请刷新商品页面后再点。',
    "Couldn't read the stock. Reload the product page, then try again.",
    '在庫を読み取れませんでした。商品ページを再読み込みしてから、もう一度押してください。',
  ],
  '이 쇼핑몰은 아직 사이즈별 재고를 읽지 못해요.': [
    '该商城暂不支持读取各尺码库存。',
    "Stock by size isn't available for this mall yet.",
    'このモールのサイズ別在庫はまだ読み取れません。',
  ],
  'KREAM에서 이 상품을 찾지 못했어요.': [
    '在KREAM没有找到该商品。',
    "Couldn't find this product on KREAM.",
    'KREAMでこの商品が見つかりませんでした。',
  ],
  '{s} 시세를 먼저 조회해 주세요.': [
    '请先查询{s}行情。',
    'Please look up the {s} price first.',
    '先に{s}の相場を検索してください。',
  ],
  '사이즈별 최저가를 읽지 못했어요. 잠시 뒤 다시 눌러 주세요.': [
    '无法读取各尺码最低价。请稍后再试。',
    "Couldn't read the lowest asks by size. Please try again in a moment.",
    'サイズ別の最安値を読み取れませんでした。しばらくしてからもう一度お試しください。',
  ],
  '사이즈별 중국 노출가를 읽지 못했어요. 잠시 뒤 다시 눌러 주세요.': [
    '无法读取各尺码中国展示价。请稍后再试。',
    "Couldn't read the China prices by size. Please try again in a moment.",
    'サイズ別の中国表示価格を読み取れませんでした。しばらくしてからもう一度お試しください。',
  ],
  'POIZON 상품 상세 창이 열리지 않았어요. [POIZON 확인하기]로 직접 확인해 주세요.': [
    'POIZON商品详情没有打开。请用[查看POIZON]自行确认。',
    "POIZON's product window didn't open. Please check it yourself with [See it on POIZON].",
    'POIZONの商品詳細が開きませんでした。[POIZONで見る]から直接確認してください。',
  ],
  '{s} 최근 거래를 읽지 못했어요. 잠시 뒤 다시 눌러 주세요.': [
    '无法读取{s}最近成交。请稍后再试。',
    "Couldn't read the recent trades on {s}. Please try again in a moment.",
    '{s}の最近の取引を読み取れませんでした。しばらくしてからもう一度お試しください。',
  ],
  '열 주소를 만들지 못했어요.': [
    '无法生成要打开的网址。',
    "Couldn't create the address to open.",
    '開くURLを作れませんでした。',
  ],
  '매입가는 1,000원부터 1억 원까지 입력할 수 있어요.': [
    '进货价可输入₩1,000至₩100,000,000。',
    'The buy price must be from ₩1,000 to ₩100,000,000.',
    '仕入れ値は₩1,000から₩100,000,000まで入力できます。',
  ],

  // Another model, another listing
  '모델번호를 반영했어요.': ['已应用货号。', 'Model no. applied.', '品番を反映しました。'],
  '최근 시세를 먼저 보여 드려요.': [
    '先显示最近的行情。',
    'Showing the most recent prices first.',
    '直近の相場を先に表示します。',
  ],
  '모델번호를 확인해 주세요. 영문·숫자 4~25자예요.': [
    '请检查货号。应为4~25位字母和数字。',
    'Please check the model no. It has 4 to 25 letters and digits.',
    '品番を確認してください。英数字4~25文字です。',
  ],
  '이 상품은 주소로 구분할 수 없어 모델번호를 바꿔 기억하지 못해요.': [
    '无法通过网址识别该商品，因此不能记住更正的货号。',
    "This product can't be identified by its address, so a corrected model no. can't be saved.",
    'この商品はURLで区別できないため、修正した品番を記憶できません。',
  ],
  '후보를 찾지 못했어요. 다시 검색해 주세요.': [
    '没有找到候选商品。请重新搜索。',
    "Couldn't find this result. Please search again.",
    '候補が見つかりませんでした。もう一度検索してください。',
  ],
  '그 사이 다른 상품으로 바뀌었어요. 후보를 다시 불러와 주세요.': [
    '期间已换成其他商品。请重新加载候选。',
    'The product has changed in the meantime. Please load the results again.',
    'その間に別の商品に変わりました。候補をもう一度読み込んでください。',
  ],
  '검색할 상품명을 2글자 이상 입력해 주세요.': [
    '商品名请至少输入两个字。',
    'Please enter at least 2 characters of the product name.',
    '商品名を2文字以上入力してください。',
  ],
  'POIZON 검색 결과를 읽지 못했어요. 잠시 뒤 다시 시도해 주세요.': [
    '无法读取POIZON搜索结果。请稍后再试。',
    "Couldn't read the POIZON results. Please try again in a moment.",
    'POIZONの検索結果を読み取れませんでした。しばらくしてからもう一度お試しください。',
  ],
  'KREAM 검색 결과를 읽지 못했어요. 잠시 뒤 다시 시도해 주세요.': [
    '无法读取KREAM搜索结果。请稍后再试。',
    "Couldn't read the KREAM results. Please try again in a moment.",
    'KREAMの検索結果を読み取れませんでした。しばらくしてからもう一度お試しください。',
  ],
  '이 상품의 모델번호를 읽지 못했어요. 직접 입력해 주세요.': [
    '无法读取该商品的货号。请手动输入。',
    "Couldn't read this product's model no. Please enter it yourself.",
    'この商品の品番を読み取れませんでした。直接入力してください。',
  ],
  'KREAM 상품에 모델번호가 없어요. POIZON에서 같은 상품을 골라 주세요.': [
    'KREAM商品没有货号。请在POIZON选择相同商品。',
    'The KREAM product has no model no. Please choose the same product on POIZON.',
    'KREAMの商品に品番がありません。POIZONで同じ商品を選んでください。',
  ],
  'KREAM 상품에 모델번호가 없어 고른 상품으로 바로 매칭해요. POIZON 에서는 같은 이름의 상품을 찾지 못했어요. [POIZON 에 없음]을 누르면 KREAM 만 확인해요.':
    [
      'KREAM商品没有货号，直接按所选商品匹配。在POIZON没有找到同名商品。点击[POIZON没有]则只查看KREAM。',
      'The KREAM product has no model no., so your choice is matched directly. POIZON has no product with this name. Click [Not on POIZON] to check KREAM only.',
      'KREAMの商品に品番がないため、選んだ商品でそのままマッチングします。POIZONでは同じ名前の商品が見つかりませんでした。[POIZONになし]を押すとKREAMだけ確認します。',
    ],
  'KREAM 상품에 모델번호가 없는데 POIZON 검색 결과를 읽지 못했어요. 잠시 뒤 다시 검색해 주세요. [POIZON 에 없음]을 누르면 KREAM 만 확인해요.':
    [
      'KREAM商品没有货号，且无法读取POIZON搜索结果。请稍后重新搜索。点击[POIZON没有]则只查看KREAM。',
      "The KREAM product has no model no., and the POIZON results couldn't be read. Please search again in a moment. Click [Not on POIZON] to check KREAM only.",
      'KREAMの商品に品番がなく、POIZONの検索結果も読み取れませんでした。しばらくしてからもう一度検索してください。[POIZONになし]を押すとKREAMだけ確認します。',
    ],
  '{s} 모델로 시세를 찾아요.': [
    '按货号{s}查找行情。',
    'Looking up prices for {s}.',
    '品番{s}で相場を探します。',
  ],
  '고른 상품으로 시세를 찾아요.': [
    '按所选商品查找行情。',
    'Looking up prices for your choice.',
    '選んだ商品で相場を探します。',
  ],
  '브라우저를 열지 못했어요. 주소를 복사했으니 브라우저에 붙여 넣어 주세요.': [
    '无法打开浏览器。网址已复制，请粘贴到浏览器中。',
    "Couldn't open your browser. The address has been copied, so you can paste it there.",
    'ブラウザを開けませんでした。URLをコピーしたので、ブラウザに貼り付けてください。',
  ],
  '브라우저를 열지 못했어요. 이 주소로 들어가 주세요: {s}': [
    '无法打开浏览器。请打开此网址：{s}',
    "Couldn't open your browser. Please go to this address: {s}",
    'ブラウザを開けませんでした。このURLを開いてください: {s}',
  ],
  '모델번호가 있어야 고를 수 있어요.': [
    '有货号才能选择。',
    'A model no. is required.',
    '品番がないと選べません。',
  ],
  '이 후보는 고를 수 없어요. 다시 조회해 주세요.': [
    '无法选择该候选。请重新查询。',
    "This result can't be selected. Please look up the product again.",
    'この候補は選べません。もう一度検索してください。',
  ],
  '이미 이 모델번호로 매칭되어 있어요. 마켓의 상품이 다르면 [상품 바꾸기]로 골라 주세요.': [
    '已按该货号匹配。如果转卖平台上的商品不对，请点击[更换商品]选择。',
    'Already matched with this model no. If the market shows a different product, click [Change product].',
    'すでにこの品番でマッチングしています。マーケットの商品が違うときは[商品を変える]で選んでください。',
  ],
  '모델번호를 저장하지 못했어요.': [
    '无法保存货号。',
    "Couldn't save the model no.",
    '品番を保存できませんでした。',
  ],
  '{s}(으)로 바꿨어요. {s}': ['已改为{s}。{s}', 'Changed to {s}. {s}', '{s}に変えました。{s}'],
  '모두에게 확인된 매칭이에요.': [
    '这是大家都确认过的匹配。',
    'This match is confirmed for all users.',
    'みんなが確認済みのマッチングです。',
  ],
  '다음에도 이 번호로 찾아요.': [
    '以后也按该货号查找。',
    'This model no. will be used next time, too.',
    '次回もこの品番で探します。',
  ],
  '모델번호를 지웠어요. 다시 입력하거나 이름으로 찾을 수 있어요.': [
    '已删除货号。可以重新输入或按名称查找。',
    'Model no. cleared. You can enter it again or search by name.',
    '品番を消しました。入力し直すか、名前で探せます。',
  ],
  '저장했어요. 그 상품을 다시 조회하면 반영돼요.': [
    '已保存。再次查询该商品时生效。',
    'Saved. It applies the next time you look up that product.',
    '保存しました。その商品をもう一度検索すると反映されます。',
  ],
  '되돌리지 못했어요.': ['无法恢复。', "Couldn't undo.", '元に戻せませんでした。'],
  '{s}(으)로 찾아요.': ['按{s}查找。', 'Using {s}.', '{s}で探します。'],
  '페이지에서 찾은 모델번호로 되돌렸어요.': [
    '已恢复为页面上的货号。',
    'Changed back to the model no. from the page.',
    'ページで見つけた品番に戻しました。',
  ],
};

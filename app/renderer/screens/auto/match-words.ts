import type { Words } from '../../i18n/words.ts';

/** Which model a product is: what was found by its name, and what became of the user's choice. */
export const MATCH_WORDS: Words = {
  // By name
  '"{s}"(으)로 KREAM에서 찾고 있어요.': [
    '正在KREAM搜索“{s}”。',
    'Searching KREAM for "{s}".',
    '「{s}」をKREAMで探しています。',
  ],
  '"{s}"(으)로도 찾지 못했어요. 모델번호를 직접 입력해 주세요.': [
    '用“{s}”也没有找到。请直接输入货号。',
    'No results for "{s}" either. Please enter the model no.',
    '「{s}」でも見つかりませんでした。品番を直接入力してください。',
  ],
  '이름이 비슷한 상품 {n}개를 찾았어요. 맞는 상품을 골라 주세요.': [
    '找到{n}个名称相似的商品。请选择正确的商品。',
    'Products with a similar name: {n}. Please choose the right one.',
    '名前の似た商品が{n}件見つかりました。正しい商品を選んでください。',
  ],
  '이름이 비슷한 상품 {n}개(POIZON {n}개 포함)를 찾았어요. 맞는 상품을 골라 주세요.': [
    '找到{n}个名称相似的商品（含POIZON {n}个）。请选择正确的商品。',
    'Products with a similar name: {n} ({n} on POIZON). Please choose the right one.',
    '名前の似た商品が{n}件(うちPOIZON {n}件)見つかりました。正しい商品を選んでください。',
  ],
  'KREAM이 접근을 제한해 이름으로 찾지 못했어요. 모델번호를 직접 입력해 주세요.': [
    'KREAM限制了访问，无法按名称搜索。请直接输入货号。',
    "KREAM is limiting access, so we couldn't search by name. Please enter the model no.",
    'KREAMがアクセスを制限したため、名前で探せませんでした。品番を直接入力してください。',
  ],
  'KREAM이 다루지 않는 브랜드라 이름으로 찾지 않아요. 모델번호를 직접 입력해 주세요.': [
    'KREAM不经营该品牌，因此不按名称搜索。请直接输入货号。',
    "KREAM doesn't carry this brand, so we don't search by name. Please enter the model no.",
    'KREAMが扱わないブランドのため、名前では探しません。品番を直接入力してください。',
  ],
  '이름이 비슷한 상품은 가격이 너무 달라요.': [
    '名称相似的商品价格相差太大。',
    'Products with a similar name differ too much in price.',
    '名前の似た商品は価格が違いすぎます。',
  ],
  '모델번호를 직접 입력해 주세요.': [
    '请直接输入货号。',
    'Please enter the model no.',
    '品番を直接入力してください。',
  ],
  '찾을 이름이 없어요. 모델번호를 직접 입력해 주세요.': [
    '没有可搜索的名称。请直接输入货号。',
    'There is no name to search for. Please enter the model no.',
    '探す名前がありません。品番を直接入力してください。',
  ],
  '이 모델번호는 KREAM과 POIZON 어디에도 없어요. 모델번호를 다시 확인해 주세요.': [
    'KREAM和POIZON都没有该货号。请再次确认货号。',
    'Neither KREAM nor POIZON has this model no. Please check it again.',
    'この品番はKREAMにもPOIZONにもありません。品番をもう一度確認してください。',
  ],

  // What the user has chosen
  '{n}번({s})으로 매칭했어요. {s}': [
    '已匹配为{n}号（{s}）。{s}',
    'Matched with no. {n} ({s}). {s}',
    '{n}番({s})でマッチングしました。{s}',
  ],
  '이미 {s}(으)로 매칭했어요.': [
    '已匹配为{s}。',
    'Already matched with {s}.',
    'すでに{s}でマッチングしています。',
  ],
  '이미 다른 선택을 확인하고 있어요.': [
    '正在确认另一个选择。',
    'Another choice is already being checked.',
    'すでに別の選択を確認しています。',
  ],
  '맞는 상품이 없다고 표시했어요.': [
    '已标记为没有匹配的商品。',
    'Marked as having no match.',
    '合う商品がないと記録しました。',
  ],
  '맞는 매칭 상품이 없다고 표시했어요. 모델번호를 직접 입력하면 다시 확인해요.': [
    '已标记为没有匹配的商品。直接输入货号后会重新查看。',
    'Marked as having no match. Enter the model no. to check again.',
    '合う商品がないと記録しました。品番を直接入力すると、もう一度確認します。',
  ],
  '1~{n} 가운데 하나를 골라 주세요.': [
    '请在1~{n}中选择一个。',
    'Please choose a number from 1 to {n}.',
    '1~{n}の中から一つ選んでください。',
  ],
  '고른 상품을 저장했어요.': [
    '已保存所选商品。',
    'Your choice has been saved.',
    '選んだ商品を保存しました。',
  ],
  '모델번호를 저장했어요.': ['已保存货号。', 'Model no. saved.', '品番を保存しました。'],
  '모두에게 확인된 모델번호예요.': [
    '该货号已得到大家确认。',
    'This model no. is confirmed for all users.',
    '他の利用者も確認した品番です。',
  ],
  '모델번호를 확인해 주세요. 영문·숫자로 시작하는 4~29자예요.': [
    '请确认货号。以字母或数字开头，共4~29个字符。',
    'Please check the model no. It has 4 to 29 characters and starts with a letter or digit.',
    '品番を確認してください。英数字で始まる4~29文字です。',
  ],
  '모델번호가 있는 상품만 마켓에서 열 수 있어요.': [
    '只有带货号的商品才能在转卖平台中打开。',
    'Only products with a model no. can be opened on a market.',
    '品番のある商品だけマーケットで開けます。',
  ],

  // Why not
  '상품을 찾지 못했어요. 리스트에서 지워졌을 수 있어요.': [
    '未找到商品。可能已从列表中删除。',
    "Couldn't find the product. It may have been removed from the list.",
    '商品が見つかりません。リストから消えた可能性があります。',
  ],
  '서버에 연결하지 못해 저장하지 못했어요. 잠시 뒤 다시 시도해 주세요.': [
    '无法连接服务器，未能保存。请稍后再试。',
    "Can't reach the server, so nothing was saved. Please try again in a moment.",
    'サーバーに接続できず、保存できませんでした。しばらくしてからもう一度お試しください。',
  ],
  'KREAM 접근 제한이 감지되어 멈췄어요. 잠시 뒤 다시 골라 주세요.': [
    '检测到KREAM限制访问，已停止。请稍后重新选择。',
    'Stopped: KREAM is limiting access. Please choose again in a moment.',
    'KREAMのアクセス制限を検知して止まりました。しばらくしてからもう一度選んでください。',
  ],
  '다른 상품을 조회 중이에요.': [
    '正在查询其他商品。',
    'Another product is being looked up.',
    '別の商品を検索中です。',
  ],
  'POIZON을 먼저 연동해 주세요.': [
    '请先连接POIZON。',
    'Please link POIZON first.',
    '先にPOIZONを連携してください。',
  ],
  'POIZON 에서는 같은 이름의 상품을 찾지 못했어요.': [
    '在POIZON没有找到同名商品。',
    'POIZON has no product with this name.',
    'POIZONでは同じ名前の商品が見つかりませんでした。',
  ],
  'POIZON 검색을 읽지 못했어요.': [
    '无法读取POIZON搜索结果。',
    "Couldn't read the POIZON results.",
    'POIZONの検索を読み取れませんでした。',
  ],
  'KREAM 상품에 모델번호가 없어 고른 상품으로 확인해요. {s} [POIZON 에 없음]을 누르면 KREAM 만 확인해요.': [
    'KREAM商品没有货号，将按所选商品查看。{s}点击[POIZON没有]则只查看KREAM。',
    'The KREAM product has no model no., so your choice is used. {s} Click [Not on POIZON] to check KREAM only.',
    'KREAMの商品に品番がないため、選んだ商品で確認します。{s}[POIZONになし]を押すとKREAMだけを確認します。',
  ],
};

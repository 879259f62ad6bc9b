import type { Words } from '../../i18n/words.ts';

/** Which model, which listing: what the user searches, chooses and puts right. */
export const TOOL_WORDS: Words = {
  // A model number or a name
  '모델번호 또는 상품명을 입력해 주세요.': [
    '请输入货号或商品名。',
    'Please enter a model no. or name.',
    '品番か商品名を入力してください。',
  ],
  '조회했어요.': ['已查询。', 'Done.', '検索しました。'],
  '조회하지 못했어요.': ['无法查询。', "Couldn't look it up.", '検索できませんでした。'],
  '검색하지 못했어요.': ['无法搜索。', "Couldn't search.", '検索できませんでした。'],
  'KREAM에서 "{s}" 검색 중…': [
    '正在KREAM搜索“{s}”…',
    'Searching KREAM for "{s}"…',
    'KREAMで「{s}」を検索中…',
  ],
  '모델번호가 없어 상품명으로 찾는 중이에요: "{s}"': [
    '没有货号，正在按商品名查找：“{s}”',
    'No model no., so searching by name: "{s}"',
    '品番がないため、商品名で探しています: 「{s}」',
  ],
  '모델번호가 없어 "{s}"(으)로 KREAM에서 찾았어요. 같은 상품(색상까지)을 골라 주세요. 없으면 위 칸의 검색어를 고쳐 [조회]를 눌러 주세요.':
    [
      '没有货号，已按“{s}”在KREAM找到。请选择相同商品（颜色也要一致）。没有的话，请修改上方的搜索词，再点击[查询]。',
      'No model no., so these are the KREAM results for "{s}". Please choose the same product (and color). If it isn\'t listed, change the search term above and click [Look up].',
      '品番がないため、「{s}」でKREAMから探しました。同じ商品(色も)を選んでください。ないときは上の検索語を直して[検索]を押してください。',
    ],
  '"{s}"(으)로 KREAM에서 찾지 못했어요. 위 칸의 검색어를 줄이거나 고쳐 [조회]를 눌러 주세요.': [
    '按“{s}”在KREAM没有找到。请缩短或修改上方的搜索词，再点击[查询]。',
    'No KREAM results for "{s}". Shorten or change the search term above, then click [Look up].',
    '「{s}」ではKREAMで見つかりませんでした。上の検索語を短くするか直して[検索]を押してください。',
  ],
  '상품 없음 — KREAM에서 같은 이름의 상품을 찾지 못했어요. 이름을 줄이거나 모델번호를 직접 입력해 주세요.': [
    '没有商品 — 在KREAM没有找到同名商品。请缩短名称，或手动输入货号。',
    'Not found — KREAM has no product with this name. Shorten the name or enter the model no.',
    '商品なし — KREAMで同じ名前の商品が見つかりませんでした。名前を短くするか、品番を直接入力してください。',
  ],
  '상품 없음 — KREAM에서 같은 이름의 상품을 찾지 못했어요. 이름을 줄이거나 모델번호를 직접 입력해 주세요. 아래 시세는 {s}의 시세예요.':
    [
      '没有商品 — 在KREAM没有找到同名商品。请缩短名称，或手动输入货号。下面的行情属于{s}。',
      'Not found — KREAM has no product with this name. Shorten the name or enter the model no. The prices below are for {s}.',
      '商品なし — KREAMで同じ名前の商品が見つかりませんでした。名前を短くするか、品番を直接入力してください。下の相場は{s}のものです。',
    ],
  'KREAM 검색 결과가 없어요(추천 상품만 떠요). 위 칸에 상품명을 넣고 조회해 보세요. 아래 시세는 {s}의 시세예요.':
    [
      'KREAM没有搜索结果（只有推荐商品）。请在上方输入商品名后查询。下面的行情属于{s}。',
      'No results on KREAM (only suggestions). Enter the product name above and look it up. The prices below are for {s}.',
      'KREAMの検索結果がありません(おすすめ商品だけです)。上の欄に商品名を入れて検索してみてください。下の相場は{s}のものです。',
    ],
  '아래 시세는 {s}의 시세예요.': [
    '下面的行情属于{s}。',
    'The prices below are for {s}.',
    '下の相場は{s}のものです。',
  ],
  '맞는 상품을 골라 주세요. 고른 상품의 모델번호로 조회해요.': [
    '请选择对应的商品。将按所选商品的货号查询。',
    'Please choose the right product. Its model no. will be looked up.',
    '合う商品を選んでください。選んだ商品の品番で検索します。',
  ],

  // Listings
  '직접 고른 상품': ['手动选择的商品', 'Your choice', '自分で選んだ商品'],
  '직접 고른 상품 · 품번이 달라요({s})': [
    '手动选择的商品 · 货号不同（{s}）',
    'Your choice · different model no. ({s})',
    '自分で選んだ商品 · 品番が違います({s})',
  ],
  '품번이 달라요({s})': ['货号不同（{s}）', 'Different model no. ({s})', '品番が違います({s})'],
  '선택 취소': ['取消选择', 'Undo choice', '選択を取り消す'],
  '고른 상품을 지우고 모델번호로 다시 찾아요.': [
    '清除所选商品，重新按货号查找。',
    'Clears your choice and searches by model no. again.',
    '選んだ商品を取り消し、品番でもう一度探します。',
  ],
  '이 상품의 품번은 {s}이에요. 다른 모델과 비교 중이에요.': [
    '该商品的货号是{s}。正在与其他型号比较。',
    'This product is {s}. You are comparing it with another model.',
    'この商品の品番は{s}です。別のモデルと比べています。',
  ],
  'KREAM 검색 결과예요. 같은 상품(색상)을 고르면 이 상품에 매칭해요.': [
    '这是KREAM的搜索结果。选择相同商品（颜色）即可匹配。',
    'KREAM results. Choose the same product (and color) to match it.',
    'KREAMの検索結果です。同じ商品(色)を選ぶと、この商品にマッチングします。',
  ],
  'KREAM 검색 결과가 없어요(추천 상품만 떠요). 위 칸에 상품명을 넣고 조회해 보세요.': [
    'KREAM没有搜索结果（只有推荐商品）。请在上方输入商品名后查询。',
    'No results on KREAM (only suggestions). Enter the product name above and look it up.',
    'KREAMの検索結果がありません(おすすめ商品だけです)。上の欄に商品名を入れて検索してみてください。',
  ],
  'POIZON 에서 같은 품번 상품을 찾는 중…': [
    '正在POIZON查找相同货号的商品…',
    'Searching POIZON for the same model no.…',
    'POIZONで同じ品番の商品を探しています…',
  ],
  'POIZON 검색 결과예요. 같은 상품(색상)을 고르면 이 상품에 매칭해요.': [
    '这是POIZON的搜索结果。选择相同商品（颜色）即可匹配。',
    'POIZON results. Choose the same product (and color) to match it.',
    'POIZONの検索結果です。同じ商品(色)を選ぶと、この商品にマッチングします。',
  ],
  'POIZON 검색 결과가 없어요.': [
    'POIZON没有搜索结果。',
    'No results on POIZON.',
    'POIZONの検索結果がありません。',
  ],
  'POIZON 후보 — 같은 상품을 골라 주세요': [
    'POIZON候选 — 请选择相同商品',
    'POIZON results — choose the same product',
    'POIZONの候補 — 同じ商品を選んでください',
  ],
  'POIZON 에 없음 — KREAM 만 확인': [
    'POIZON没有 — 只查看KREAM',
    'Not on POIZON — check KREAM only',
    'POIZONになし — KREAMだけ確認',
  ],
  '선택한 상품의 모델번호를 읽는 중…': [
    '正在读取所选商品的货号…',
    'Reading the model no. of your choice…',
    '選んだ商品の品番を読み取っています…',
  ],
  '고른 상품으로 조회해요…': [
    '正在按所选商品查询…',
    'Looking up your choice…',
    '選んだ商品で検索しています…',
  ],
  '모델번호를 읽지 못했어요.': [
    '无法读取货号。',
    "Couldn't read the model no.",
    '品番を読み取れませんでした。',
  ],

  // A page that sells several
  '묶음 상품 {n}개 — 확인할 상품을 골라 주세요': [
    '组合商品{n}件 — 请选择要查看的商品',
    'Products on this page: {n} — choose one to check',
    'セット商品{n}点 — 確認する商品を選んでください',
  ],
  '{s}({s})로 조회해요.': ['按{s}（{s}）查询。', 'Looking up {s} ({s}).', '{s}({s})で検索します。'],
  '{s}로 조회해요.': ['按{s}查询。', 'Looking up {s}.', '{s}で検索します。'],
  '이 상품 가격을 못 읽었어요 — 화면에서 가격을 보고 가격 칸에 넣어 주세요.': [
    '无法读取该商品的价格 — 请查看页面上的价格，并填入价格栏。',
    "Couldn't read the price of this product — please check it on the page and enter it in the price field.",
    'この商品の価格を読み取れませんでした — 画面で価格を見て、価格欄に入れてください。',
  ],

  // Another model number, remembered
  '재매칭된 품번': ['已更正的货号', 'Corrected model no.', '修正した品番'],
  확정: ['已确认', 'confirmed', '確定'],
  '내 제안': ['我的建议', 'your suggestion', '自分の提案'],
  '(소싱 플랫폼 품번 {s})': ['（商城货号{s}）', "(mall's model no.: {s})", '(モールの品番 {s})'],
  'KREAM에서 "{s}" 확인 중…': ['正在KREAM确认“{s}”…', 'Checking "{s}" on KREAM…', 'KREAMで「{s}」を確認中…'],
  'KREAM에서 {s}(으)로 찾은 상품이에요. 같은 상품(색상까지)이 맞으면 재매칭해 주세요.': [
    '这是在KREAM按{s}找到的商品。如果是相同商品（颜色也一致），请重新匹配。',
    "KREAM product found for {s}. If it's the same product (and color), use this model no.",
    'KREAMで{s}から見つかった商品です。同じ商品(色も)なら、この品番に修正してください。',
  ],
  'KREAM에서 {s} 상품을 찾지 못했어요. 오타가 없는지 확인해 주세요. POIZON에만 있는 상품이면 그래도 재매칭할 수 있어요.':
    [
      '在KREAM没有找到{s}。请检查是否输错。如果商品只在POIZON有，仍可重新匹配。',
      "Couldn't find {s} on KREAM. Please check for typos. If the product is only on POIZON, you can still use it.",
      'KREAMで{s}の商品が見つかりませんでした。入力ミスがないか確認してください。POIZONだけにある商品なら、そのまま修正できます。',
    ],
  '이 품번으로 재매칭': ['用该货号重新匹配', 'Use this model no.', 'この品番に修正'],
  '그래도 재매칭': ['仍然重新匹配', 'Use it anyway', 'それでも修正'],
  '재매칭하지 못했어요.': ['无法重新匹配。', "Couldn't correct it.", '修正できませんでした。'],
  '원래대로 돌렸어요.': ['已恢复原样。', 'Changed back.', '元に戻しました。'],
};

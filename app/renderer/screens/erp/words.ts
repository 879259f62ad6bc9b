import type { Words } from '../../i18n/words.ts';

export const WORDS: Words = {
  '매입 전표 양식 저장': ['保存进货单模板', 'Save the purchase form', '仕入れ伝票の様式を保存'],
  '매입 전표 파일 선택': ['选择进货单文件', 'Choose a purchase file', '仕入れ伝票ファイルを選択'],

  // Purchase slips
  '매입 내역이 없어요. 첫 줄 아래에 한 줄씩 적어 주세요.': [
    '没有进货记录。请在第一行下面逐行填写。',
    'There are no purchases. Write one a line, below the first line.',
    '仕入れの記録がありません。1行目の下に1行ずつ書いてください。',
  ],
  '칸 이름을 찾지 못했어요. [양식 내려받기]의 첫 줄(총결제액·모델번호 등)을 그대로 써 주세요.': [
    '找不到列名。请原样保留[下载模板]的第一行。',
    "Couldn't find the column names. Please keep the first line of [Download form] as it is.",
    '列の名前が見つかりません。[テンプレートをダウンロード]の1行目をそのまま使ってください。',
  ],
  '구매일 칸을 확인해 주세요.': [
    '请检查购买日期栏。',
    'Please check the date.',
    '購入日の欄を確認してください。',
  ],
  '총결제액 칸을 확인해 주세요.': [
    '请检查实付总额栏。',
    'Please check the total.',
    '支払総額の欄を確認してください。',
  ],
  '모델번호나 상품명 칸을 확인해 주세요.': [
    '请检查货号或商品名栏。',
    'Please check the model no. or the name.',
    '品番か商品名の欄を確認してください。',
  ],
  '수량({n}개까지) 칸을 확인해 주세요.': [
    '请检查数量栏（最多{n}件）。',
    'Please check the quantity (up to {n}).',
    '数量({n}個まで)の欄を確認してください。',
  ],
  '양식을 저장하지 못했어요. 다른 폴더를 골라 다시 저장해 주세요.': [
    '无法保存模板。请选择其他文件夹重新保存。',
    "Couldn't save the form. Please choose another folder.",
    'テンプレートを保存できませんでした。別のフォルダーを選んで保存し直してください。',
  ],

  // The ledger
  '등록할 매입 내역을 다시 확인해 주세요. 한 번에 {n}줄까지 넣을 수 있어요.': [
    '请检查要登记的进货记录。一次最多{n}行。',
    'Please check the purchases to add. Up to {n} lines go in at once.',
    '登録する仕入れをもう一度確認してください。一度に{n}行まで入れられます。',
  ],
  '바꿀 내용이 없어요.': ['没有要修改的内容。', 'There is nothing to change.', '変更する内容がありません。'],
  '지울 줄을 먼저 골라 주세요.': [
    '请先选择要删除的行。',
    'First choose the lines to delete.',
    '削除する行を先に選んでください。',
  ],
  '저장할 사이즈 답이 없어요.': [
    '没有要保存的尺码答案。',
    'There is no size answer to save.',
    '保存するサイズの回答がありません。',
  ],
  // Collecting orders
  '이미 주문내역을 읽고 있어요.': [
    '正在读取订单记录。',
    'Your orders are being read already.',
    'すでに注文履歴を読み込んでいます。',
  ],
  '{s} 주문 내역을 읽지 못했어요. 잠시 뒤 다시 눌러 주세요.': [
    '未能读取{s}的订单记录，请稍后再试。',
    'Your orders at {s} could not be read. Please try again in a while.',
    '{s}の注文履歴を読み込めませんでした。しばらくしてからもう一度お試しください。',
  ],
  '{s} 로그인이 풀려 있어요. [플랫폼 로그인]에서 {s}에 다시 로그인해 주세요.': [
    '{s}的登录已失效，请在[平台登录]中重新登录{s}。',
    'You are logged out of {s}. Please log in to {s} again under [Platform logins].',
    '{s}のログインが切れています。[プラットフォームログイン]で{s}に再度ログインしてください。',
  ],
  '{s} 접속을 잠시 제한했어요. 우회하지 않고 수집을 멈췄어요. 30분쯤 뒤에 다시 해 주세요.': [
    '{s}暂时限制了访问，已停止采集且不会绕过。请约30分钟后再试。',
    '{s} limits access for a while. Collecting has stopped and gets round nothing. Please try again in half an hour.',
    '{s}アクセスを一時制限しました。回避せずに収集を止めました。30分ほど後にもう一度お試しください。',
  ],
  '[플랫폼 로그인]에서 [계정 저장]을 해 두면 다음부터 앱이 대신 다시 로그인해요.': [
    '在[平台登录]中[保存账号]后，下次由应用代为登录。',
    'With your account saved under [Platform logins] the app logs in again for you.',
    '[プラットフォームログイン]で[アカウント保存]しておくと、次回からアプリが代わりにログインします。',
  ],
  '[플랫폼 로그인]에서 Chrome 창을 열어 직접 로그인해 주세요.': [
    '请在[平台登录]中打开Chrome窗口自行登录。',
    'Please open the Chrome window under [Platform logins] and log in yourself.',
    '[プラットフォームログイン]でChromeウィンドウを開き、直接ログインしてください。',
  ],
  '(저장된 계정으로 다시 로그인하지 못했어요: {s})': [
    '（未能用已保存的账号重新登录：{s}）',
    '(Logging in again with the saved account failed: {s})',
    '(保存されたアカウントで再ログインできませんでした: {s})',
  ],
  '쇼핑몰에서 직접 한 번 로그인해 주세요': [
    '请在商城自行登录一次',
    'please log in at the mall once yourself',
    'ショップで一度直接ログインしてください',
  ],
  '아이디·비밀번호를 확인해 주세요': [
    '请确认账号和密码',
    'please check id and password',
    'ID・パスワードをご確認ください',
  ],
  '오늘 시도 횟수를 넘었어요': ['已超过今日尝试次数', 'no more attempts today', '本日の試行回数を超えました'],
  '다른 로그인이 진행 중이었어요': [
    '当时有其他登录正在进行',
    'another login was under way',
    '別のログインが進行中でした',
  ],
  '자동 로그인에 실패했어요': ['自动登录失败', 'the automatic login failed', '自動ログインに失敗しました'],
  '주문을 확인하지 못했어요.': [
    '未能核对订单。',
    'Your orders could not be checked.',
    '注文を確認できませんでした。',
  ],
  '아직 못 읽은 주문이 있어요. 한 번 더 눌러 주세요.': [
    '还有未读取的订单，请再按一次。',
    'Some orders are still to be read. Please press once more.',
    'まだ読み込めていない注文があります。もう一度押してください。',
  ],
  '주문 내역을 읽다가 멈췄어요. 잠시 뒤 다시 눌러 주세요.': [
    '读取订单时中断，请稍后再试。',
    'Reading your orders broke off. Please try again in a while.',
    '注文履歴の読み込みが中断しました。しばらくしてからもう一度お試しください。',
  ],
  '바뀐 내용을 장부에 넣지 못했어요. 한 번 더 눌러 주세요.': [
    '未能将变更写入账簿，请再按一次。',
    'What has changed could not be put into your books. Please press once more.',
    '変更内容を帳簿に反映できませんでした。もう一度押してください。',
  ],
  '갤러리아몰에 지금 장애가 있어 주문 내역을 볼 수 없어요. 잠시 뒤 다시 눌러 주세요.': [
    'Galleria Mall目前发生故障，无法查看订单记录，请稍后再试。',
    'Galleria Mall is out of order and shows no orders now. Please try again in a while.',
    'ギャラリアモールに障害が発生しており、注文履歴を表示できません。しばらくしてからもう一度お試しください。',
  ],
  '나이키 주문은 브라우저 도우미(크롬 확장)가 연결돼 있어야 읽을 수 있어요. 맨 위 [브라우저 도우미]에서 연결한 뒤 다시 눌러 주세요.':
    [
      '读取耐克订单需要先连接浏览器助手（Chrome扩展）。请在顶部[浏览器助手]连接后再试。',
      'Your orders at Nike can be read only while the browser helper (a Chrome extension) is connected. Please connect it under [Browser helper] at the top and try again.',
      'ナイキの注文を読み込むには、ブラウザヘルパー（Chrome拡張機能）の接続が必要です。上部の[ブラウザヘルパー]で接続してからもう一度お試しください。',
    ],
  '나이키 주문을 읽지 못했어요. 브라우저 도우미 연결과 나이키 로그인(내 크롬)을 확인해 주세요.': [
    '未能读取耐克订单。请确认浏览器助手的连接和耐克的登录（我的Chrome）。',
    'Your orders at Nike could not be read. Please check the browser helper and your login at Nike (in your Chrome).',
    'ナイキの注文を読み込めませんでした。ブラウザヘルパーの接続とナイキのログイン（自分のChrome）をご確認ください。',
  ],
  '나이키가 접속을 제한했어요. 잠시 뒤 다시 해 주세요.': [
    '耐克限制了访问，请稍后再试。',
    'Nike limits access. Please try again in a while.',
    'ナイキがアクセスを制限しました。しばらくしてからもう一度お試しください。',
  ],
  '이미 POIZON 주문을 읽고 있어요.': [
    '正在读取POIZON订单。',
    'Your POIZON orders are being read already.',
    'すでにPOIZONの注文を読み込んでいます。',
  ],
  '이미 POIZON 입찰 목록을 읽고 있어요.': [
    '正在读取POIZON出价列表。',
    'Your asks at POIZON are being read already.',
    'すでにPOIZONの入札一覧を読み込んでいます。',
  ],
  'POIZON 판매자센터 로그인이 풀려 있어요.': [
    'POIZON卖家中心的登录已失效。',
    "You are logged out of POIZON's seller centre.",
    'POIZON販売者センターのログインが切れています。',
  ],
  'POIZON 주문 목록을 읽지 못했어요. 잠시 뒤 다시 눌러 주세요.': [
    '未能读取POIZON订单列表，请稍后再试。',
    'Your POIZON orders could not be read. Please try again in a while.',
    'POIZONの注文一覧を読み込めませんでした。しばらくしてからもう一度お試しください。',
  ],
  '등록할 주문이 없어요.': [
    '没有可登记的订单。',
    'There are no orders to save.',
    '登録する注文がありません。',
  ],
  '먼저 로그인해 주세요.': ['请先登录。', 'Please log in first.', '先にログインしてください。'],
  'SSF가 접속을 잠시 제한했어요. 우회하지 않고 멈췄어요. 잠시 뒤 다시 눌러 주세요.': [
    'SSF暂时限制了访问，已停止且不会绕过，请稍后再试。',
    'SSF limits access for a while. Collecting has stopped and gets round nothing. Please try again later.',
    'SSFがアクセスを一時制限しました。回避せずに止めました。しばらくしてからもう一度お試しください。',
  ],
  'SSF 주문 기간을 고르지 못했어요. 잠시 뒤 다시 눌러 주세요.': [
    '未能选择SSF的订单期间，请稍后再试。',
    "The period of your orders at SSF couldn't be chosen. Please try again in a while.",
    'SSFの注文期間を選べませんでした。しばらくしてからもう一度お試しください。',
  ],
  'SSG가 접속을 잠시 제한했어요(자동화 감지 화면). 우회하지 않고 멈췄어요. 몇 시간 뒤 다시 눌러 주세요.': [
    'SSG暂时限制了访问（自动化检测页面），已停止且不会绕过，请数小时后再试。',
    'SSG limits access for a while (it has noticed a program). Collecting has stopped and gets round nothing. Please try again in a few hours.',
    'SSGがアクセスを一時制限しました(自動化検知画面)。回避せずに止めました。数時間後にもう一度お試しください。',
  ],

  // The table of purchases, and collecting orders
  '쇼핑몰 주문내역 자동 수집': [
    '自动采集商城订单',
    'Collects your orders from the malls',
    'ショップの注文履歴を自動収集',
  ],
  주문수집: ['采集订单', 'Collect orders', '注文収集'],
  '휴대폰 카메라로 상자 바코드를 찍어 입고·출고': [
    '用手机相机扫描箱子条码进行入库和出库',
    'Scan box barcodes with your phone to log stock in and out',
    'スマホのカメラで箱のバーコードを読み取り入庫・出庫',
  ],
  '주문내역을 모을 쇼핑몰 고르기': [
    '选择要采集订单的商城',
    'Choose the malls to collect from',
    '注文履歴を集めるショップを選ぶ',
  ],
  '수집 플랫폼': ['采集平台', 'Malls', '収集プラットフォーム'],
  '보통은 최근 주문부터 읽다가 이미 읽은 주문이 나오면 멈춰요. 켜면 1년씩 최대 3년 전까지 끝까지 다시 읽어요(시간이 더 걸려요).':
    [
      '通常从最近的订单开始读取，遇到已读订单即停止。开启后会逐年重新读取至最多3年前（耗时更长）。',
      'Reading normally begins with the latest order and ends at the first known one. Tick this to read everything again, up to three years back (takes longer).',
      '通常は最新の注文から読み、既読の注文で止まります。オンにすると1年ずつ最大3年前まで読み直します(時間がかかります)。',
    ],
  '처음부터 다시 읽기': ['从头重新读取', 'Read everything again', '最初から読み直す'],
  '매입 전표': ['进货单', 'Purchases', '仕入れ伝票'],
  '줄 추가': ['添加行', 'Add a line', '行を追加'],
  '전표 등록': ['登记', 'Save to ledger', '伝票登録'],
  '전표 등록 ({n}줄)': ['登记（{n}行）', 'Save to ledger ({n})', '伝票登録({n}行)'],
  '한 줄 = 주문 1건(같은 상품·사이즈). 수량이 2개 이상이면 총 결제액을 개수만큼 나눠 장부에 1개씩 올라가요.':
    [
      '一行=一笔订单（同一商品和尺码）。数量为2件以上时，实付总额按件数平分后逐件记账。',
      'One line is one product in one size. With two or more pieces the total is divided among them, and each gets a line of its own in the ledger.',
      '1行=注文1件(同じ商品・サイズ)。数量が2個以上なら支払総額を個数で割り、1個ずつ帳簿に載ります。',
    ],
  구매일: ['购买日期', 'Bought on', '購入日'],
  구매처: ['购买渠道', 'Bought at', '購入先'],
  주문번호: ['订单号', 'Order no.', '注文番号'],
  '비우면 임시 번호': ['留空则自动编号', 'empty: made for you', '空欄なら仮番号'],
  수량: ['数量', 'Qty', '数量'],
  '총 결제액': ['实付总额', 'Total paid', '支払総額'],
  '매입 수수료': ['进货手续费', 'Fee', '仕入れ手数料'],
  배송비: ['运费', 'Shipping', '送料'],
  메모: ['备注', 'Note', 'メモ'],
  '체크한 줄만 [전표 등록] 때 장부에 올려요': [
    '仅勾选的行会在[登记]时记账',
    'Only ticked lines are saved',
    'チェックした行だけが[伝票登録]で帳簿に載ります',
  ],
  '이 줄 등록': ['登记此行', 'Save this line', 'この行を登録'],
  '모델번호가 없어 기본으로 뺐어요. 등록하려면 체크하세요.': [
    '因无货号默认排除，如需登记请勾选。',
    'Left out because it has no model number. Tick it to save it all the same.',
    '品番がないため除外しています。登録するにはチェックしてください。',
  ],
  '기타(직접 입력)': ['其他（手动输入）', 'Other (type it in)', 'その他(直接入力)'],
  '구매처 선택': ['选择购买渠道', 'Choose', '購入先を選択'],
  '구매처 직접 입력': ['输入购买渠道', 'Where was it?', '購入先を直接入力'],
  '목록에서 고르기': ['从列表选择', 'Choose from the list', 'リストから選ぶ'],
  '이 줄 지우기': ['删除此行', 'Remove this line', 'この行を削除'],
  '…외 {n}줄': ['……另有{n}行', '…and {n} more', '…ほか{n}行'],
  '가져오지 못했어요.': ['未能获取。', 'They could not be read.', '取得できませんでした。'],
  '로그인 필요 — [플랫폼 로그인]에서 로그인해 주세요': [
    '需要登录 — 请在[平台登录]中登录',
    'Please log in there first, under [Platform logins]',
    'ログインが必要です — [プラットフォームログイン]でログインしてください',
  ],
  '수집 중…': ['采集中…', 'Collecting…', '収集中…'],
  '약 {n}분 {n}초 남음': ['约剩{n}分{n}秒', 'about {n} min {n} s left', '残り約{n}分{n}秒'],
  '약 {n}초 남음': ['约剩{n}秒', 'about {n} s left', '残り約{n}秒'],
  '{n}줄': ['{n}行', '{n} lines', '{n}行'],
  '{n}~{n}년 전 주문': ['{n}~{n}年前的订单', 'orders of {n} to {n} years ago', '{n}~{n}年前の注文'],
  '{s} 주문 내역 읽는 중…': [
    '正在读取{s}的订单…',
    'Reading your orders at {s}…',
    '{s}の注文履歴を読み込み中…',
  ],
  '결제 {n}%': ['支付 {n}%', 'paid {n}%', '支払い{n}%'],
  '{n}/{n}건, 한 건씩 간격을 두고 열어요': [
    '{n}/{n}笔，间隔逐一打开',
    '{n} of {n}, opened one by one with pauses',
    '{n}/{n}件、間隔をあけて1件ずつ開きます',
  ],
  '{s} 주문 상세에서 실제 결제액 확인 중…': [
    '正在从{s}订单详情确认实付金额…',
    'Looking up what you really paid at {s}…',
    '{s}の注文詳細で実際の支払額を確認中…',
  ],
  '{s} 로그인이 풀려 있어 저장된 계정으로 다시 로그인하는 중… (캡차·추가 인증이 나오면 멈춰요)': [
    '{s}登录已失效，正在用已保存的账号重新登录…（出现验证码或额外认证时停止）',
    'You were logged out of {s}. Logging in again with the saved account… (stops at a captcha or an extra check)',
    '{s}のログインが切れているため、保存されたアカウントで再ログイン中…(キャプチャ・追加認証が出たら止まります)',
  ],
  '{n}줄 중 장부에 없는 주문을 고르는 중…': [
    '正在从{n}行中挑选账簿里没有的订单…',
    'Finding out which of {n} lines are new to your ledger…',
    '{n}行から帳簿にない注文を選んでいます…',
  ],
  '결제액 고침 {n}': ['修正金额{n}', '{n} prices corrected', '支払額修正{n}'],
  '도착 {n}': ['到货{n}', '{n} arrived', '到着{n}'],
  '모델번호 채움 {n}': ['补全货号{n}', '{n} model numbers filled in', '品番補完{n}'],
  '결제 정보 못 읽음 {n}': ['未读取支付信息{n}', '{n} payments not read', '支払い情報未読{n}'],
  '읽은 주문': ['已读订单', 'Orders read', '読んだ注文'],
  '새 매입': ['新进货', 'New', '新規仕入れ'],
  '이미 장부': ['已在账簿', 'In the ledger', '帳簿に登録済み'],
  '제외(취소·반품·0원)': [
    '排除（取消·退货·0元）',
    'Left out (cancelled, returned, free)',
    '除外(キャンセル・返品・0ウォン)',
  ],
  ABC마트·GRAND: ['ABC-Mart·GRAND', 'ABC-Mart · GRAND', 'ABCマート・GRAND'],
  '다시 로그인 후 완료': ['重新登录后完成', 'done after logging in again', '再ログイン後に完了'],
  '실패 {n}곳': ['失败{n}处', '{n} failed', '失敗{n}か所'],
  '새 매입 {n}줄을 아래 매입 표에 올렸어요. 확인·수정한 뒤 [전표 등록]을 눌러야 장부에 들어가요.': [
    '已将{n}行新进货放入下方表格。确认或修改后按[登记]才会记账。',
    '{n} new lines stand in the table below. They enter your ledger when you have looked them through and pressed [Save to ledger].',
    '新規仕入れ{n}行を下の表に載せました。確認・修正して[伝票登録]を押すと帳簿に入ります。',
  ],
  '새로 넣을 주문이 없어요.': [
    '没有新的订单。',
    'There is nothing new to add.',
    '新しく入れる注文はありません。',
  ],
  '[수집 플랫폼]에서 쇼핑몰을 먼저 골라 주세요.': [
    '请先在[采集平台]中选择商城。',
    'Please choose a mall under [Malls] first.',
    '先に[収集プラットフォーム]でショップを選んでください。',
  ],
  '주문수집 중…': ['正在采集订单…', 'Collecting orders…', '注文収集中…'],
  '{s} 주문 내역 화면을 여는 중…': [
    '正在打开{s}的订单页面…',
    'Opening your orders at {s}…',
    '{s}の注文履歴画面を開いています…',
  ],
  '새 {n}개': ['新{n}件', '{n} new', '新規{n}個'],
  '수집 완료': ['采集完成', 'collected', '収集完了'],
  '주문수집이 끝났어요. 매입 표에 새 주문 {n}줄을 올렸어요.': [
    '订单采集完成。已将{n}行新订单放入进货表。',
    'Your orders are collected: {n} new lines stand in the table of purchases.',
    '注文収集が終わりました。仕入れ表に新しい注文{n}行を載せました。',
  ],
  '모델번호 없는 {n}줄은 [등록] 체크를 뺐어요.': [
    '无货号的{n}行已取消勾选。',
    '{n} lines without a model number are not ticked.',
    '品番のない{n}行は[登録]のチェックを外しました。',
  ],
  '주문수집: 매입 표를 확인하고 [전표 등록]을 눌러 주세요.': [
    '订单采集：请确认进货表后按[登记]。',
    'Orders collected: please look through the table and press [Save to ledger].',
    '注文収集: 仕入れ表を確認して[伝票登録]を押してください。',
  ],
  '수집 확인': ['请确认采集', 'please check', '収集を確認'],
  '주문수집에 문제가 있어요. {s}': [
    '订单采集出现问题。{s}',
    'Collecting your orders had a problem. {s}',
    '注文収集に問題があります。{s}',
  ],
  '새 주문이 없어요.': ['没有新订单。', 'There are no new orders.', '新しい注文はありません。'],
  '실패한 쇼핑몰은 표 아래를 봐 주세요': [
    '失败的商城请看表格下方',
    'malls that failed stand below the table',
    '失敗したショップは表の下をご覧ください',
  ],
  '매입 {n}줄을 장부에 올리는 중…': [
    '正在登记{n}行进货…',
    'Saving {n} purchases…',
    '仕入れ{n}行を帳簿に登録中…',
  ],
  '장부에 {n}개를 올렸어요': ['已记账{n}件', '{n} pieces are in your ledger', '帳簿に{n}個を登録しました'],
  '이미 있는 주문 {n}개는 건너뛰었어요': [
    '已跳过{n}个已有订单',
    '{n} orders were there already',
    '登録済みの注文{n}個はスキップしました',
  ],
  '{n}줄은 확인이 필요해요(표 아래)': [
    '{n}行需要确认（表格下方）',
    '{n} lines need a look (below the table)',
    '{n}行は確認が必要です(表の下)',
  ],
  '남은 {n}줄은 [전표 등록]을 한 번 더 눌러 주세요': [
    '剩余{n}行请再按一次[登记]',
    'press [Save to ledger] once more for the other {n} lines',
    '残り{n}行は[伝票登録]をもう一度押してください',
  ],
  '매입 {n}개를 등록했어요.': ['已登记{n}件进货。', '{n} purchases saved.', '仕入れ{n}個を登録しました。'],
  '주문수집한 매입 {n}줄을 장부에 올리는 중…': [
    '正在登记采集到的{n}行进货…',
    'Saving {n} collected purchases…',
    '収集した仕入れ{n}行を帳簿に登録中…',
  ],
  '주문수집 매입 {n}개를 등록했어요.': [
    '已登记{n}件采集到的进货。',
    '{n} collected purchases saved.',
    '収集した仕入れ{n}個を登録しました。',
  ],
  '표를 비웠어요.': ['已清空表格。', 'The table is empty.', '表を空にしました。'],
  '양식을 저장했어요. 둘째 줄부터 채워서 [파일 올리기]로 올려 주세요.': [
    '模板已保存。请从第二行开始填写，再用[上传文件]上传。',
    'The form is saved. Fill it in from the second line on, then choose it with [Open file].',
    'テンプレートを保存しました。2行目から記入し、[ファイルを開く]で読み込んでください。',
  ],
  '{n}번째 줄: {s}': ['第{n}行：{s}', 'Line {n}: {s}', '{n}行目: {s}'],
  '{s}: {n}줄을 읽었어요': ['{s}：已读取{n}行', '{s}: {n} lines read', '{s}: {n}行を読み込みました'],
  '{n}줄은 빠졌어요(표 아래)': [
    '{n}行被排除（表格下方）',
    '{n} lines were left out (below the table)',
    '{n}行は除外しました(表の下)',
  ],
  '한 번에 500줄까지만': ['一次最多500行', 'no more than 500 lines at a time', '一度に500行まで'],
  '{s}. 확인한 뒤 [전표 등록]을 눌러 주세요.': [
    '{s}。确认后请按[登记]。',
    '{s}. Please look them through, then press [Save to ledger].',
    '{s}。確認して[伝票登録]を押してください。',
  ],
  'GS SHOP 주문 기간을 정하지 못했어요. 잠시 뒤 다시 눌러 주세요.': [
    '未能设定GS SHOP的订单期间，请稍后再试。',
    "The period of your orders at GS SHOP couldn't be set. Please try again in a while.",
    'GS SHOPの注文期間を設定できませんでした。しばらくしてからもう一度お試しください。',
  ],
  'GS SHOP 주문 {n}건 가운데 {n}건만 읽었어요. 잠시 뒤 다시 눌러 주세요.': [
    'GS SHOP的{n}笔订单中仅读取了{n}笔，请稍后再试。',
    'Of your {n} orders at GS SHOP only {n} were read. Please try again in a while.',
    'GS SHOPの注文{n}件のうち{n}件だけ読み込みました。しばらくしてからもう一度お試しください。',
  ],
};

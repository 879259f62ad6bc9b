import type { Words } from '../../i18n/words.ts';

export const WORDS: Words = {
  '수수료는 개별·자동 소싱, B2B 도매 마진 분석에 모두 적용돼요': [
    '手续费适用于单件/自动选品和B2B批发利润分析',
    'Fees apply to manual and auto sourcing and to B2B wholesale profit',
    '手数料は個別・自動リサーチとB2B卸売の利益分析のすべてに適用されます',
  ],
  '아직 저장한 수수료가 없어요. 아래 값을 확인하고 [저장]을 누르면 순수익을 계산해 드려요.': [
    '还没有保存手续费。请检查下面的数值并点击[保存]，之后即可计算净利润。',
    'No fees saved yet. Check the values below and click [Save] to see your net profit.',
    '保存した手数料がまだありません。下の値を確認して[保存]を押すと、純利益を計算します。',
  ],
  저장: ['保存', 'Save', '保存'],
  '저장하지 않은 변경이 있어요': [
    '有未保存的更改',
    'You have unsaved changes',
    '保存していない変更があります',
  ],
  '설정을 저장했어요.': ['已保存设置。', 'Settings saved.', '設定を保存しました。'],
  '저장하지 못했어요.': ['无法保存。', "Couldn't save.", '保存できませんでした。'],
  '설정을 불러오지 못했어요.': [
    '无法读取设置。',
    "Couldn't load the settings.",
    '設定を読み込めませんでした。',
  ],

  // Fees
  '시세비교 사용': ['比较行情', 'Compare prices', '相場を比較'],
  '수수료 (개별·자동 소싱 모두 적용)': [
    '手续费（单件/自动选品均适用）',
    'Fees (manual and auto sourcing)',
    '手数料 (個別・自動リサーチ共通)',
  ],
  '수수료 등급': ['手续费等级', 'Fee level', '手数料ランク'],
  'LV.1(기본)': ['LV.1（基本）', 'LV.1 (default)', 'LV.1(基本)'],
  '직접 입력': ['自定义', 'Custom', '手動入力'],
  '기본 수수료': ['基本手续费', 'Base fee', '基本手数料'],
  '등급 수수료': ['等级手续费', 'Level fee', 'ランク手数料'],
  '원 +': ['韩元 +', 'won +', 'ウォン +'],
  '% (VAT 포함)': ['%（含增值税）', '% (incl. VAT)', '% (税込み)'],
  '금액을 직접 고치면 등급이 "직접 입력"으로 바뀌어요.': [
    '修改金额后，等级会变为“自定义”。',
    'If you change an amount, the level switches to "Custom".',
    '金額を変えると、ランクが「手動入力」になります。',
  ],
  '고정 수수료': ['固定手续费', 'Fixed fee', '固定手数料'],
  '원 (': ['韩元（', 'won (up to', 'ウォン ('],
  '원 이하)': ['韩元以下）', 'won)', 'ウォン以下)'],
  '기준 금액': ['基准金额', 'Threshold', '基準金額'],
  '고정 수수료 ÷ 수수료율로 자동 계산돼요': [
    '按固定手续费 ÷ 费率自动计算',
    'Calculated as fixed fee ÷ fee rate',
    '固定手数料 ÷ 手数料率で自動計算します',
  ],
  '초과 판매금의': ['超出部分的', 'Above that', '超過分の'],
  '%, 최대': ['%，最多', '%, up to', '%、最大'],
  '최대 수수료': ['最高手续费', 'Max. fee', '最大手数料'],
  원: ['韩元', 'won', 'ウォン'],
  회: ['次', 'sold', '回'],
  '카테고리별 수수료가 다를 수 있어요.': [
    '不同类别的手续费可能不同。',
    'Fees may differ by category.',
    'カテゴリーによって手数料が異なることがあります。',
  ],
  '수익 계산 기준': ['利润按此计算', 'Profit based on', '計算に使う価格'],
  '최근 30일 평균 거래가': ['近30天平均成交价', 'Average sale price, last 30 days', '直近30日の平均取引価格'],
  '중국 구매자 페이지 노출가': [
    '中国买家页面展示价',
    'Price shown to buyers in China',
    '中国の購入者ページの価格',
  ],
  '부가세 환급 포함': ['含增值税退税', 'VAT refund', '付加価値税の還付'],

  // Limits for messages
  '[자동 소싱] 메세지 전송 설정': [
    '[自动选品] 什么时候发消息',
    '[Auto sourcing] When to send messages',
    '[自動リサーチ] メッセージを送る条件',
  ],
  '판매량(이상)': ['最低销量', 'Min. sales', '最低販売数'],
  '순수익(이상)': ['最低净利润', 'Min. net profit', '最低純利益'],
  미설정: ['未设置', 'Not set', '未設定'],
  글로벌: ['全球', 'Worldwide', 'グローバル'],
  한국: ['韩国', 'Korea', '韓国'],

  // What is wrong with them
  '입력한 값을 다시 확인해 주세요.': [
    '请检查输入的值。',
    'Please check the values you entered.',
    '入力した値をもう一度確認してください。',
  ],
  'POIZON 수수료 칸에는 숫자만 넣어 주세요. (수수료율은 0~100)': [
    'POIZON手续费栏只能输入数字。（费率为0~100）',
    'POIZON fees must be numbers. (Fee rate: 0 to 100)',
    'POIZONの手数料欄には数字だけを入れてください。(手数料率は0~100)',
  ],
  'KREAM 수수료 칸에는 숫자만 넣어 주세요. (수수료율은 0~100)': [
    'KREAM手续费栏只能输入数字。（费率为0~100）',
    'KREAM fees must be numbers. (Fee rate: 0 to 100)',
    'KREAMの手数料欄には数字だけを入れてください。(手数料率は0~100)',
  ],
  'KREAM 수수료 칸에는 숫자만 넣어 주세요.': [
    'KREAM手续费栏只能输入数字。',
    'KREAM fees must be numbers.',
    'KREAMの手数料欄には数字だけを入れてください。',
  ],
  '고정 수수료가 최대 수수료보다 클 수 없어요.': [
    '固定手续费不能高于最高手续费。',
    "The fixed fee can't be higher than the maximum fee.",
    '固定手数料を最大手数料より大きくすることはできません。',
  ],
  'KREAM·POIZON 중 하나는 시세비교를 켜 두어야 해요.': [
    'KREAM、POIZON中至少要开启一个行情比较。',
    'Keep price comparison on for KREAM or POIZON.',
    'KREAM・POIZONのどちらかは相場比較をオンにしてください。',
  ],
  '통과 기준 칸에는 숫자만 넣어 주세요. (비워 두면 미설정)': [
    '标准栏只能输入数字。（留空则不设置）',
    'Minimums must be numbers. (Empty: not set)',
    '基準の欄には数字だけを入れてください。(空欄なら未設定)',
  ],
  '통과 기준 칸에는 숫자만 넣어 주세요.': [
    '标准栏只能输入数字。',
    'Minimums must be numbers.',
    '基準の欄には数字だけを入れてください。',
  ],
  '브랜드 칸을 다시 확인해 주세요.': [
    '请检查品牌栏。',
    'Please check the brands.',
    'ブランドの欄をもう一度確認してください。',
  ],
  '알 수 없는 수수료 등급이에요.': ['未知的手续费等级。', 'Unknown fee level.', '不明な手数料ランクです。'],
  '매입가를 아직 몰라 순수익을 계산할 수 없어요.': [
    '尚无进货价，无法计算净利润。',
    "The buy price isn't known yet, so net profit can't be calculated.",
    '仕入れ値がまだ分からないため、純利益を計算できません。',
  ],
  '비교할 KREAM·POIZON 시세가 아직 없어요.': [
    '还没有可比较的KREAM、POIZON行情。',
    'No KREAM or POIZON prices to compare with yet.',
    '比較するKREAM・POIZONの相場がまだありません。',
  ],

  // Tax
  '리셀 ERP 부가세': ['转卖ERP增值税', 'Resale ERP: VAT', 'リセールERPの付加価値税'],
  '확인 중…': ['检查中…', 'Checking…', '確認中…'],
  '과세 유형': ['纳税类型', 'Taxpayer type', '課税タイプ'],
  일반과세자: ['一般纳税人', 'General', '一般課税者'],
  간이과세자: ['简易纳税人', 'Simplified', '簡易課税者'],
  '일반과세자로 저장했어요.': [
    '已保存为一般纳税人。',
    'Saved: general taxpayer.',
    '一般課税者として保存しました。',
  ],
  '간이과세자로 저장했어요.': [
    '已保存为简易纳税人。',
    'Saved: simplified taxpayer.',
    '簡易課税者として保存しました。',
  ],
  '업종 부가가치율': ['行业附加值率', 'Value-added rate', '業種別付加価値率'],
  '미설정 — 부가세 0원으로 계산해요': [
    '未设置 — 增值税按₩0计算',
    'Not set — VAT counts as ₩0',
    '未設定 — 付加価値税は₩0で計算します',
  ],
  '부가가치율은 숫자(0~100)만 넣어 주세요': [
    '附加值率只能输入数字（0~100）',
    'The value-added rate must be a number from 0 to 100',
    '付加価値率には数字(0~100)だけを入れてください',
  ],
  '불러오지 못했어요': ['无法读取', "Couldn't load", '読み込めませんでした'],
  '저장하지 못했어요': ['无法保存', "Couldn't save", '保存できませんでした'],

  // Telegram
  '텔레그램 알림': ['Telegram提醒', 'Telegram alerts', 'Telegram通知'],
  'KREAM·POIZON 통과 상품 메세지 전송 알림': [
    '发送符合KREAM、POIZON标准的商品消息',
    'Get messages about products that meet your KREAM and POIZON minimums',
    'KREAM・POIZONの基準を満たした商品をメッセージで通知',
  ],
  '봇 토큰': ['Bot Token', 'Bot token', 'ボットトークン'],
  '봇 토큰 보기': ['显示Bot Token', 'Show bot token', 'ボットトークンを表示'],
  '봇 토큰 숨기기': ['隐藏Bot Token', 'Hide bot token', 'ボットトークンを隠す'],
  'BotFather 가 알려 준 토큰 붙여넣기': [
    '粘贴BotFather给的Token',
    'Paste the token from BotFather',
    'BotFatherがくれたトークンを貼り付け',
  ],
  '텔레그램 ID': ['Telegram ID', 'Telegram ID', 'Telegram ID'],
  '텔레그램 ID 보기': ['显示Telegram ID', 'Show Telegram ID', 'Telegram IDを表示'],
  '텔레그램 ID 숨기기': ['隐藏Telegram ID', 'Hide Telegram ID', 'Telegram IDを隠す'],
  '숫자 ID (예: 123456789)': [
    '数字ID（例：123456789）',
    'Number (example: 123456789)',
    '数字のID (例: 123456789)',
  ],
  '연결 확인': ['确认连接', 'Connect', '接続を確認'],
  '알림 보내기': ['发送提醒', 'Send alerts', '通知を送る'],
  '시험 메시지': ['测试消息', 'Test message', 'テストメッセージ'],
  '연결 해제': ['断开连接', 'Disconnect', '接続を解除'],
  '연결 안 됨': ['未连接', 'Not connected', '未接続'],
  '연결됨 @{s}': ['已连接 @{s}', 'Connected @{s}', '接続済み @{s}'],
  '연결됨 @{s} · 꺼짐': ['已连接 @{s} · 已关闭', 'Connected @{s} · off', '接続済み @{s} · オフ'],
  '이 PC에서 보안 저장소를 쓸 수 없어요': [
    '此电脑无法使用安全存储',
    "Secure storage isn't available on this PC",
    'このPCでは安全な保存領域を使えません',
  ],
  '텔레그램 연동 방법 링크 :': ['Telegram连接方法：', 'How to connect Telegram:', 'Telegramの連携方法:'],
  '봇 만들기·연결 영상 보기(음성·자막)': [
    '观看创建和连接机器人的视频（语音、字幕）',
    'Watch how to create and connect a bot (audio, subtitles)',
    'ボットの作り方・つなぎ方の動画を見る(音声・字幕)',
  ],
  '텔레그램에 연결 메시지를 보냈어요.': [
    '已向Telegram发送连接消息。',
    'A connection message has been sent to your Telegram.',
    'Telegramに接続メッセージを送りました。',
  ],
  '텔레그램에 연결 메시지를 보냈어요. 받는 사람: {s}': [
    '已向Telegram发送连接消息。接收人：{s}',
    'A connection message has been sent to your Telegram. Recipient: {s}',
    'Telegramに接続メッセージを送りました。受け取る人: {s}',
  ],
  '봇 토큰을 다시 확인해 주세요. BotFather가 알려 준 토큰 전체를 붙여 넣어 주세요.': [
    '请检查Bot Token。请粘贴BotFather给的完整Token。',
    'Please check the bot token. Paste the whole token from BotFather.',
    'ボットトークンを確認してください。BotFatherがくれたトークンをすべて貼り付けてください。',
  ],
  '텔레그램 ID는 숫자로 입력해 주세요(예: 123456789).': [
    'Telegram ID请输入数字（例：123456789）。',
    'Your Telegram ID must be a number (example: 123456789).',
    'Telegram IDは数字で入力してください(例: 123456789)。',
  ],
  '없는 텔레그램 ID예요. 숫자를 다시 확인해 주세요.': [
    '没有这个Telegram ID。请检查数字。',
    "This Telegram ID doesn't exist. Please check the number.",
    'そのTelegram IDはありません。数字を確認してください。',
  ],
  '이 PC에서는 토큰을 안전하게 저장할 수 없어요.': [
    '此电脑无法安全保存Token。',
    "The token can't be stored safely on this PC.",
    'このPCではトークンを安全に保存できません。',
  ],
  '봇에게 보낸 메시지가 없어요. 텔레그램에서 봇을 열고 [시작]을 누른 뒤 다시 눌러 주세요.': [
    '还没有给机器人发过消息。请在Telegram打开机器人，点击[开始]后再试。',
    "You haven't messaged the bot yet. Open it in Telegram, click [Start], then try again.",
    'ボットへのメッセージがありません。Telegramでボットを開いて[開始]を押してから、もう一度押してください。',
  ],
  '토큰을 이 PC에 저장하지 못했어요.': [
    '无法把Token保存到此电脑。',
    "Couldn't save the token on this PC.",
    'トークンをこのPCに保存できませんでした。',
  ],
  '로그인한 계정이 바뀌어 연결하지 않았어요.': [
    '登录的账号已变更，没有连接。',
    'Not connected, because a different account is now logged in.',
    'ログイン中のアカウントが変わったため、接続しませんでした。',
  ],
  '연결된 텔레그램 봇이 없어요. 봇을 먼저 연결해 주세요.': [
    '没有已连接的Telegram机器人。请先连接机器人。',
    'No Telegram bot is connected. Please connect one first.',
    '接続されたTelegramボットがありません。先にボットを接続してください。',
  ],
  '저장된 토큰을 지우지 못했어요. 알림은 껐어요. 잠시 뒤 다시 눌러 주세요.': [
    '无法删除保存的Token。提醒已关闭。请稍后再试。',
    "Couldn't delete the saved token. Alerts are off. Please try again in a moment.",
    '保存したトークンを削除できませんでした。通知はオフにしました。しばらくしてからもう一度お試しください。',
  ],
  '텔레그램에 연결하지 못했어요. 인터넷 연결을 확인해 주세요.': [
    '无法连接Telegram。请检查网络连接。',
    "Couldn't reach Telegram. Please check your internet connection.",
    'Telegramに接続できませんでした。インターネット接続を確認してください。',
  ],
  '텔레그램이 메시지를 받지 않았어요. 텔레그램 ID를 확인해 주세요.': [
    'Telegram没有接受消息。请检查Telegram ID。',
    "Telegram didn't accept the message. Please check your Telegram ID.",
    'Telegramがメッセージを受け付けませんでした。Telegram IDを確認してください。',
  ],
  '봇 토큰이 맞지 않아요. BotFather에서 토큰을 다시 확인해 주세요.': [
    'Bot Token不正确。请在BotFather重新确认Token。',
    'The bot token is wrong. Please check it again at BotFather.',
    'ボットトークンが違います。BotFatherでもう一度確認してください。',
  ],
  '봇이 메시지를 보낼 수 없어요. 텔레그램에서 봇을 열고 [시작]을 눌러 주세요.': [
    '机器人无法发送消息。请在Telegram打开机器人，点击[开始]。',
    "The bot can't message you. Open it in Telegram and click [Start].",
    'ボットがメッセージを送れません。Telegramでボットを開いて[開始]を押してください。',
  ],
  '다른 프로그램이 이 봇을 쓰고 있어요. 그 프로그램을 끄고 다시 시도해 주세요.': [
    '其他程序正在使用这个机器人。请关闭那个程序后再试。',
    'Another program is using this bot. Please close it and try again.',
    '別のプログラムがこのボットを使っています。そのプログラムを閉じて、もう一度お試しください。',
  ],
  '텔레그램이 잠시 쉬라고 해요. {n}분 뒤 다시 시도해 주세요.': [
    'Telegram要求暂停一下。请{n}分钟后再试。',
    'Telegram asks us to wait. Please try again in {n} min.',
    'Telegramが少し待つよう求めています。{n}分後にもう一度お試しください。',
  ],
  '텔레그램 요청이 실패했어요. 잠시 뒤 다시 시도해 주세요.': [
    'Telegram请求失败。请稍后再试。',
    'The Telegram request failed. Please try again in a moment.',
    'Telegramへのリクエストに失敗しました。しばらくしてからもう一度お試しください。',
  ],
  '연결하지 못했어요.': ['无法连接。', "Couldn't connect.", '接続できませんでした。'],
  '시험 메시지를 보냈어요.': ['已发送测试消息。', 'Test message sent.', 'テストメッセージを送りました。'],
  '보내지 못했어요.': ['发送失败。', "Couldn't send it.", '送信できませんでした。'],
  '텔레그램 연결을 해제했어요. 저장된 토큰도 지웠어요.': [
    '已断开Telegram连接，并删除了保存的Token。',
    'Telegram disconnected. The saved token was deleted too.',
    'Telegramの接続を解除し、保存したトークンも削除しました。',
  ],
  '텔레그램 연결을 해제하지 못했어요. 잠시 뒤 다시 눌러 주세요.': [
    '无法断开Telegram连接。请稍后再试。',
    "Couldn't disconnect Telegram. Please try again in a moment.",
    'Telegramの接続を解除できませんでした。しばらくしてからもう一度お試しください。',
  ],

  // In the background
  '실시간 수익 탐지': ['实时扫描', 'Live scan', 'リアルタイム検知'],
  '세일·신상품 실시간 탐지': [
    '实时扫描促销和新品',
    'Live scan of sales and new arrivals',
    'セール・新商品をリアルタイム検知',
  ],
  '설정한 KREAM,POIZON 값으로 탐지': [
    '按设置的KREAM、POIZON标准扫描',
    'Use my KREAM and POIZON minimums',
    '設定したKREAM・POIZONの値で検知',
  ],
  '실시간 수익 탐지를 켰어요. 잠시 뒤 시작해요.': [
    '已开启实时扫描，稍后开始。',
    'Live scan turned on. It starts in a moment.',
    'リアルタイム検知をオンにしました。まもなく始まります。',
  ],
  '자동 소싱이나 휴대폰을 쓰는 동안은 쉬어요.': [
    '使用自动选品或手机时会休息。',
    'Pauses while you use auto sourcing or your phone.',
    '自動リサーチやスマホを使っている間は休みます。',
  ],
  '진행이 없어 이번 탐지를 멈췄어요. 곧 다시 해요.': [
    '没有进展，已停止本次扫描，稍后重试。',
    'This scan got stuck and was stopped. It will start again soon.',
    '進まないため今回の検知を止めました。まもなくやり直します。',
  ],
  '쇼핑몰 목록을 열지 못했어요. 다음에 다시 해요.': [
    '无法打开商城列表。下次再试。',
    "Couldn't open the mall lists. Trying again next time.",
    'モールの一覧を開けませんでした。次回もう一度試します。',
  ],
  '탐지할 목록을 받지 못했어요. 조금 뒤 다시 해요.': [
    '未能获取要扫描的列表，稍后重试。',
    "Couldn't get the lists to scan. Trying again in a moment.",
    '検知するリストを受け取れませんでした。少し後でやり直します。',
  ],
  '쇼핑몰에 로그인해 두면 세일·신상품을 찾아 드려요.': [
    '登录商城后，将为您查找促销和新品。',
    "Log in to your malls, and we'll look for sales and new arrivals.",
    'モールにログインしておくと、セール・新商品を探します。',
  ],
  '탐지를 시작하지 못했어요. 조금 뒤 다시 해요.': [
    '未能开始扫描，稍后重试。',
    "Couldn't start the scan. Trying again in a moment.",
    '検知を始められませんでした。少し後でやり直します。',
  ],
  '잠시 문제가 생겨 조금 뒤 다시 해요.': [
    '出了点问题，稍后重试。',
    'Something went wrong. Trying again in a moment.',
    '問題が起きたため、少し後でやり直します。',
  ],
  '실시간 수익 탐지를 껐어요.': [
    '已关闭实时扫描。',
    'Live scan turned off.',
    'リアルタイム検知をオフにしました。',
  ],
  '설정한 판매량·수익 기준으로 탐지해요.': [
    '按设置的销量和利润标准扫描。',
    'Scans with your minimum sales and profit.',
    '設定した販売数・利益の基準で検知します。',
  ],
  '기준 없이 수익이 나는 상품을 무작위로 탐지해요.': [
    '不设标准，只要有利润就会找出来。',
    'Scans for any profitable product, without minimums.',
    '基準なしで、利益の出る商品を何でも探します。',
  ],
  '자동 소싱 수집 방식': ['自动选品的采集方式', 'How auto sourcing collects', '自動リサーチの収集方法'],
  '1차 기준 통과 상품만 자세히 수집': [
    '只详细采集通过初筛的商品',
    'Read details only for products that pass the first check',
    '1次通過した商品だけ詳しく収集',
  ],
  '1차 기준 통과 상품만 자세히 수집해요.': [
    '只详细采集通过初筛的商品。',
    'Reads details only for products that pass the first check.',
    '1次通過した商品だけ詳しく収集します。',
  ],
  '모든 상품의 데이터를 다 수집해요.': [
    '详细采集所有商品。',
    'Reads details of all products.',
    'すべての商品を詳しく収集します。',
  ],
};

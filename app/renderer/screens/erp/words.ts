import type { Words } from '../../i18n/words.ts';

export const WORDS: Words = {
  '매입 전표 양식 저장': ['保存进货单模板', 'Save the purchase form', '仕入れ伝票の様式を保存'],
  '매입 전표 파일 선택': ['选择进货单文件', 'Choose a purchase file', '仕入れ伝票ファイルを選択'],
  '매입과 판매를 한 장부에 모아 실제로 남은 돈을 보여 드려요.': [
    '把进货和销售汇总到一个账本，看清真正赚了多少。',
    'Purchases and sales in one ledger show what you really earned.',
    '仕入れと販売を1つの帳簿にまとめ、実際に残った額を表示します。',
  ],
  '장부 화면은 아직 준비 중이에요. 입고와 출고는 지금도 휴대폰으로 기록할 수 있어요.': [
    '账本页面还在准备中。入库和出库现在就能用手机记录。',
    "The ledger page isn't ready yet. You can already log stock in and out with your phone.",
    '帳簿の画面はただいま準備中です。入庫と出庫は今でもスマホで記録できます。',
  ],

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
};

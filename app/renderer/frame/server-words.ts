import type { Words } from '../i18n/words.ts';

/** What the maker's server says: why it refuses something, and how it judges prices, products and sellers. */
export const SERVER_WORDS: Words = {
  '다른 기기에서 로그인해 이 기기의 로그인이 끝났어요.': [
    '账号已在其他设备登录，本机登录已结束。',
    'You logged in on another device, so you were logged out here.',
    '別の端末でログインしたため、この端末ではログアウトしました。',
  ],
  '로그인 시간이 지났어요. 다시 로그인해 주세요.': [
    '登录已过期。请重新登录。',
    'Your login has expired. Please log in again.',
    'ログインの期限が切れました。もう一度ログインしてください。',
  ],
  '이용약관에 동의해 주세요.': [
    '请同意使用条款。',
    'Please agree to the Terms of Use.',
    '利用規約に同意してください。',
  ],
  '이미 가입한 이메일이에요.': [
    '该邮箱已注册。',
    'There is already an account with this email.',
    'すでに登録されているメールアドレスです。',
  ],
  '탈퇴한 뒤 30일 동안은 다시 가입할 수 없어요.': [
    '注销后30天内无法重新注册。',
    'You can sign up again 30 days after deleting your account.',
    '退会後30日間は再登録できません。',
  ],
  '이메일 인증을 먼저 해 주세요.': [
    '请先验证邮箱。',
    'Please verify your email first.',
    '先にメール認証をしてください。',
  ],
  '가입한 계정이 없어요. 회원가입을 먼저 해 주세요.': [
    '没有该账号。请先注册。',
    'No such account. Please sign up first.',
    'アカウントがありません。先に会員登録をしてください。',
  ],
  '이미 가입에 쓴 휴대폰 번호예요.': [
    '该手机号已用于注册。',
    'There is already an account with this phone number.',
    'すでに登録に使われた携帯電話番号です。',
  ],
  '제보는 하루 5건까지 보낼 수 있어요. 내일 다시 보내 주세요.': [
    '每天最多可提交5条反馈。请明天再提交。',
    'You can send up to 5 reports a day. Please send it tomorrow.',
    '報告は1日5件までです。明日もう一度送ってください。',
  ],
  '관리자만 바꿀 수 있어요.': [
    '只有管理员可以更改。',
    'Only an administrator can change this.',
    '管理者だけが変更できます。',
  ],
  '이미지 파일이 아니에요. png, jpg, webp 파일을 골라 주세요.': [
    '这不是图片文件。请选择png、jpg或webp文件。',
    'This is not a picture. Choose a png, jpg or webp file.',
    '画像ファイルではありません。png・jpg・webpを選んでください。',
  ],
  '없는 이미지예요.': ['该图片不存在。', 'There is no such picture.', 'その画像はありません。'],
  '없는 주소예요.': ['该地址不存在。', 'There is no such address.', 'そのアドレスはありません。'],
  '추가 할인': ['额外优惠', 'Extra discount', '追加割引'],
  '등급 할인 ({n}%)': ['等级优惠（{n}%）', 'Member discount ({n}%)', '会員ランク割引 ({n}%)'],
  '적립금 사용': ['使用积分', 'Points used', 'ポイント利用'],
  '결제 혜택 없이': ['不含支付优惠', 'Without payment discounts', '決済特典なし'],
  '카드·간편결제 할인을 받지 않을 때': [
    '不享受银行卡、快捷支付优惠时',
    'if you get no card or easy-pay discount',
    'カード・簡単決済の割引を受けないとき',
  ],
  '결제 혜택 포함': ['含支付优惠', 'With payment discounts', '決済特典込み'],
  '카드·간편결제 할인까지 받을 때': [
    '享受银行卡、快捷支付优惠时',
    'if you also get the card or easy-pay discount',
    'カード・簡単決済の割引も受けるとき',
  ],
  '29CM 할인': ['29CM优惠', '29CM discount', '29CM割引'],
  '첫 구매': ['首次购买', 'First purchase', '初回購入'],
  '첫 구매 쿠폰까지 쓸 수 있을 때': [
    '还能使用首购优惠券时',
    'if you can also use the first-purchase coupon',
    '初回購入クーポンも使えるとき',
  ],
  '일주일 전': ['一周前', 'a week ago', '1週間前'],
  '보관신청이 완료됐어요.': [
    '寄售申请已完成。',
    'The storage request is complete.',
    '保管申請が完了しました。',
  ],
  '상품 정보가 등록되지 않았어요.': [
    '商品信息尚未登记。',
    'The product details are not registered.',
    '商品情報が登録されていません。',
  ],
  'KREAM에 다시 로그인해 주세요.': [
    '请重新登录KREAM。',
    'Please log in to KREAM again.',
    'KREAMにもう一度ログインしてください。',
  ],
  'KREAM이 보관신청을 제한했어요.': [
    'KREAM限制了寄售申请。',
    'KREAM has restricted storage requests.',
    'KREAMが保管申請を制限しました。',
  ],
  'KREAM에서 오류가 났어요.': ['KREAM出现错误。', 'KREAM reported an error.', 'KREAMでエラーが起きました。'],
  'KREAM이 답하지 못했어요.': ['KREAM未能应答。', 'KREAM could not answer.', 'KREAMが応答できませんでした。'],
  '상품 카드를 다시 보내 주세요.': [
    '请重新发送商品卡片。',
    'Please send the product cards again.',
    '商品カードをもう一度送ってください。',
  ],
  '주문은 한 번에 {n}줄까지 보낼 수 있어요.': [
    '一次最多可发送{n}行订单。',
    'Order lines that can be sent at a time: {n}.',
    '注文は一度に{n}行まで送れます。',
  ],
  '고른 값을 확인해 주세요.': [
    '请检查所选的值。',
    'Please check what you selected.',
    '選んだ値を確認してください。',
  ],
  '시세 없음': ['无行情', 'No market price', '相場なし'],
  '시세를 알 수 없어 가격을 그대로 둬요.': [
    '行情不明，价格保持不变。',
    'The market price is unknown, so your ask stays.',
    '相場が分からないため、価格はそのままです。',
  ],
  '지금 최저가예요.': ['目前是最低价。', 'This is the lowest ask now.', '現在の最安値です。'],
  '경쟁 최저가 {n}원이 하한가보다 낮아 기다려요.': [
    '竞争最低价₩{n}低于最低限价，正在等待。',
    'The lowest rival ask, ₩{n}, is below your floor, so yours waits.',
    '競争相手の最安値₩{n}が下限より低いため、待っています。',
  ],
  '하한가까지 내려와 있어요.': [
    '已降至最低限价。',
    'Your ask is down at its floor.',
    '下限まで下がっています。',
  ],
  '경쟁 최저가 {n}원보다 낮춰요.': [
    '降到竞争最低价₩{n}以下。',
    'It goes below the lowest rival ask, ₩{n}.',
    '競争相手の最安値₩{n}より下げます。',
  ],
  '지금 최저가는 {n}원이에요.': [
    '目前最低价为₩{n}。',
    'The lowest ask is now ₩{n}.',
    '現在の最安値は₩{n}です。',
  ],
  '이 사이즈의 시세를 알 수 없어요.': [
    '该尺码的行情不明。',
    'The market price of this size is unknown.',
    'このサイズの相場が分かりません。',
  ],
  '공식 판매처로 표시돼 있어요.': [
    '标注为官方卖家。',
    'It is marked as an official seller.',
    '公式の販売元と表示されています。',
  ],
  '찾은 상품의 시세가 매입가 {n}원과 너무 달라요.': [
    '找到的商品行情与进货价₩{n}相差过大。',
    'The market price of what was found is too far from the buy price of ₩{n}.',
    '見つかった商品の相場が仕入れ値₩{n}と違いすぎます。',
  ],
  '매입가가 없어요.': ['没有进货价。', 'There is no buy price.', '仕入れ値がありません。'],
  '수익 기준을 넘는 사이즈가 없어요.': [
    '没有达到利润标准的尺码。',
    'No size reaches your minimum profit.',
    '利益基準を超えるサイズがありません。',
  ],
  '수익 기준을 넘는 사이즈가 없어요 (최고 {n}원).': [
    '没有达到利润标准的尺码（最高₩{n}）。',
    'No size reaches your minimum profit (best: ₩{n}).',
    '利益基準を超えるサイズがありません (最高₩{n})。',
  ],
};

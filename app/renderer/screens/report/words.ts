import type { Words } from '../../i18n/words.ts';

export const WORDS: Words = {
  '불편한 점이나 오류를 알려 주시면 확인 후 답변을 드려요 (하루 5건)': [
    '请告诉我们使用不便或出错之处，确认后会回复（每天5条）',
    "Tell us about problems or anything inconvenient. We'll look into it and reply (5 a day)",
    '不便な点や不具合をお知らせください。確認してお返事します (1日5件)',
  ],
  '오류 제보 · 새 답변 {n}': [
    '反馈问题 · 新回复{n}',
    'Report a problem · new replies {n}',
    '不具合を報告 · 新しい返信{n}',
  ],

  // A new report
  '새 제보': ['新反馈', 'New report', '新しい報告'],
  분류: ['分类', 'Category', '分類'],
  '상품 매칭': ['商品匹配', 'Product match', '商品マッチング'],
  가격·할인: ['价格、折扣', 'Prices and discounts', '価格・割引'],
  재고: ['库存', 'Stock', '在庫'],
  로그인·연동: ['登录、连接', 'Logins', 'ログイン・連携'],
  'KREAM 관리': ['KREAM管理', 'KREAM tools', 'KREAM管理'],
  '엉뚱한 상품과 매칭됐거나 품번을 못 찾은 상품의 올바른 매칭을 알려 주세요. 3명이 같게 알려 주거나 관리자가 확인하면 모든 사용자에게 적용돼요.':
    [
      '如果商品匹配错误或找不到货号，请告诉我们正确的匹配。3人反馈一致或经管理员确认后，将应用于所有用户。',
      "If a product was matched wrongly or its model no. wasn't found, tell us the right match. It applies to all users once 3 people agree or an administrator confirms it.",
      '違う商品とマッチングされた、または品番が見つからない商品の正しいマッチングを教えてください。3人が同じ内容を報告するか、管理者が確認すると、すべてのユーザーに適用されます。',
    ],
  '소싱 상품 주소': ['选品商品网址', 'Product address at the mall', 'リサーチした商品のURL'],
  '실제 품번': ['实际货号', 'Correct model no.', '正しい品番'],
  '상품 주소 또는 품번': ['商品网址或货号', 'Product address or model no.', '商品URLまたは品番'],
  '상품 번호 또는 품번': ['商品编号或货号', 'Product no. or model no.', '商品番号または品番'],
  내용: ['问题描述', 'Description', '内容'],
  '언제, 어느 화면에서, 무엇을 한 뒤에 생긴 문제인지 적어 주세요. 비밀번호나 카드 번호는 적지 마세요.': [
    '请写明何时、在哪个页面、做了什么之后出现问题。请勿填写密码或银行卡号。',
    "Please describe when and on which screen it happened, and what you did before. Don't include passwords or card numbers.",
    'いつ、どの画面で、何をした後に起きたかを書いてください。パスワードやカード番号は書かないでください。',
  ],
  '이미지 첨부': ['附加图片', 'Pictures', '画像の添付'],
  '+ 이미지 추가': ['+ 添加图片', '+ Add picture', '+ 画像を追加'],
  '선택 · 최대 3장 · 붙여넣기도 돼요': [
    '可选 · 最多3张 · 也可粘贴',
    'Optional · up to 3 · you can also paste',
    '任意 · 3枚まで · 貼り付けもできます',
  ],
  빼기: ['移除', 'Remove', '外す'],
  '진단 정보 함께 보내기': ['同时发送诊断信息', 'Include diagnostic info', '診断情報も送る'],
  '앱 버전·OS·최근 오류 글(이메일·전화번호·주소 뒷부분은 지워서 보내요)': [
    '应用版本、操作系统、最近的错误信息（邮箱、电话号码和网址后半部分会先删除）',
    'App version, OS and recent errors (emails, phone numbers and the ends of web addresses are removed)',
    'アプリのバージョン・OS・最近のエラー (メールアドレス・電話番号・URLの後半は消して送ります)',
  ],
  '제보 보내기': ['发送反馈', 'Send report', '報告を送る'],

  // What comes of it
  '분류를 골라 주세요.': ['请选择分类。', 'Please choose a category.', '分類を選んでください。'],
  '어떤 문제인지 5자 이상 적어 주세요.': [
    '请用至少5个字描述问题。',
    'Please describe the problem in at least 5 characters.',
    'どんな問題か、5文字以上で書いてください。',
  ],
  '소싱 상품 주소(https://…)를 넣어 주세요.': [
    '请输入选品商品网址（https://…）。',
    'Please enter the product address at the mall (https://…).',
    'リサーチした商品のURL(https://…)を入力してください。',
  ],
  '실제 품번·KREAM·POIZON 중 하나 이상 적어 주세요.': [
    '请至少填写实际货号、KREAM、POIZON中的一项。',
    'Please fill in at least one: correct model no., KREAM or POIZON.',
    '正しい品番・KREAM・POIZONのうち1つ以上を入力してください。',
  ],
  '자동 소싱을 지원하는 소싱 플랫폼의 상품 주소를 넣어 주세요.': [
    '请输入支持自动选品的商城的商品网址。',
    'Please enter a product address from a mall supported by auto sourcing.',
    '自動リサーチに対応したモールの商品URLを入力してください。',
  ],
  '이미지는 3장까지 넣을 수 있어요.': [
    '最多可添加3张图片。',
    'You can add up to 3 pictures.',
    '画像は3枚まで入れられます。',
  ],
  '이미지는 JPG·PNG·WEBP 파일만 넣을 수 있어요.': [
    '只能添加JPG、PNG、WEBP图片。',
    'Only JPG, PNG and WEBP files can be added.',
    '画像はJPG・PNG・WEBPファイルだけ入れられます。',
  ],
  '이미지 파일이 너무 커요(25MB 이하).': [
    '图片文件过大（不超过25MB）。',
    'The picture is too large (up to 25 MB).',
    '画像ファイルが大きすぎます(25MB以下)。',
  ],
  '이미지를 읽지 못했어요. 다른 파일로 해 주세요.': [
    '无法读取图片。请换一个文件。',
    "Couldn't read the picture. Please try another file.",
    '画像を読み込めませんでした。別のファイルにしてください。',
  ],
  '보내는 중…': ['正在发送…', 'Sending…', '送信中…'],
  '보내지 못했어요. 잠시 후 다시 해 주세요.': [
    '发送失败。请稍后重试。',
    "Couldn't send it. Please try again in a moment.",
    '送信できませんでした。しばらくしてからもう一度お試しください。',
  ],
  '제보 #{n} 를 보냈어요. 확인 후 이 화면에 답변을 남겨 드릴게요.': [
    '反馈#{n}已发送。确认后会在此页面回复。',
    "Report #{n} sent. We'll look into it and reply here.",
    '報告#{n}を送りました。確認後、この画面にお返事します。',
  ],
  '제보 #{n}: 다른 사용자와 같은 매칭이라 바로 모두에게 적용했어요.': [
    '反馈#{n}：与其他用户的匹配一致，已立即应用于所有人。',
    'Report #{n}: other users reported the same match, so it now applies to everyone.',
    '報告#{n}: ほかのユーザーと同じマッチングなので、すぐに全員に適用しました。',
  ],
  '제보 #{n}: 내 자동 소싱·개별 소싱에는 바로 적용했어요. 다른 사용자에게는 확인 뒤 적용돼요.': [
    '反馈#{n}：已立即应用于您的自动选品和单件选品。确认后将应用于其他用户。',
    'Report #{n}: applied to your own auto and manual sourcing right away. It will apply to other users once confirmed.',
    '報告#{n}: 自分の自動リサーチと個別リサーチにはすぐに適用しました。ほかのユーザーには確認後に適用されます。',
  ],

  // The reports sent before
  '내 제보': ['我的反馈', 'My reports', '送った報告'],
  '답변이 달리면 여기에 보여요': ['回复会显示在这里', 'Replies appear here', '返信はここに表示されます'],
  새로고침: ['刷新', 'Refresh', '更新'],
  접수: ['已收到', 'Received', '受付'],
  '답변 완료': ['已回复', 'Replied', '返信済み'],
  답변: ['回复', 'Reply', '返信'],
  '이미지 {n}장 첨부': ['附有{n}张图片', 'Pictures attached: {n}', '画像{n}枚を添付'],
  '아직 보낸 제보가 없어요.': [
    '还没有发送过反馈。',
    "You haven't sent any reports yet.",
    '送った報告はまだありません。',
  ],
  '내 제보를 불러오지 못했어요.': [
    '无法加载我的反馈。',
    "Couldn't load your reports.",
    '送った報告を読み込めませんでした。',
  ],
};

import type { Words } from '../../i18n/words.ts';

export const WORDS: Words = {
  '쇼핑몰 상품을 KREAM·POIZON 시세와 나란히 놓고 사이즈별 순마진을 보여 줘요.': [
    '将商城商品与KREAM、POIZON行情并排比较，显示每个尺码的净利润。',
    'Puts mall products next to KREAM and POIZON prices and shows the net margin per size.',
    'モールの商品をKREAM・POIZONの相場と並べ、サイズごとの純利益を表示します。',
  ],
  '자동 소싱이 목록 페이지를 차례로 읽고 남는 사이즈만 텔레그램으로 알려요.': [
    '自动选品依次读取列表页，只把有利润的尺码发到Telegram。',
    'Auto sourcing reads list pages one by one and sends only profitable sizes to Telegram.',
    '自動リサーチが一覧ページを順に読み、利益の出るサイズだけTelegramで知らせます。',
  ],
  '실시간 탐지가 세일과 신상품에서 수익 후보를 찾아 홈에 모아요.': [
    '实时扫描从促销和新品中找出潜力款，汇总到首页。',
    'Live scan looks through sales and new arrivals and collects profit picks on the home page.',
    'リアルタイム検知がセールと新商品から利益商品を見つけ、ホームに集めます。',
  ],
  '최저가 찾기와 재고 조회로 같은 상품을 여러 쇼핑몰에서 한 번에 확인해요.': [
    '用找最低价和查库存，一次查看多家商城的同款商品。',
    'Lowest price and Stock check look up one product across many malls at once.',
    '最安値検索と在庫チェックで、同じ商品を複数のモールでまとめて確認できます。',
  ],
  'KREAM 대량등록, 입찰 지우기, 보관신청, 가격 경쟁, 판매내역을 한곳에서 관리해요.': [
    'KREAM批量上架、删除卖单、寄售申请、价格竞争和销售记录，一处管理。',
    'Bulk asks, ask deletion, storage requests, price competition and sales history for KREAM in one place.',
    'KREAMの一括出品、出品の削除、保管申請、価格競争、販売履歴を一か所で管理できます。',
  ],
  '리셀 ERP가 쇼핑몰 주문을 모아 매입과 판매 장부를 만들어요.': [
    '转卖ERP收集商城订单，生成进货和销售账本。',
    'The resale ERP gathers your mall orders into a ledger of purchases and sales.',
    'リセールERPがモールの注文を集め、仕入れと販売の帳簿を作ります。',
  ],
  '홈택스 현금영수증 파일을 만들고 정한 시각에 올려요. [일괄발급]은 직접 눌러요.': [
    '生成Hometax现金收据文件，并按设定时间上传。[批量开具]由您自己点击。',
    'Makes the Hometax cash-receipt file and uploads it on schedule. You press [Issue all] yourself.',
    'Hometaxの現金領収書ファイルを作り、決めた時刻にアップロードします。[一括発行]はご自分で押します。',
  ],
  '도매 단가표를 불러오면 줄마다 어느 마켓에서 얼마가 남는지 계산해요.': [
    '导入批发价目表后，逐行计算在哪个市场能赚多少。',
    'Load a wholesale price list and see, line by line, which market leaves how much.',
    '卸売の単価表を読み込むと、行ごとにどのマーケットでいくら残るか計算します。',
  ],
  '휴대폰을 QR로 연결해 밖에서도 소싱하고 바코드로 입출고를 기록해요.': [
    '用二维码连接手机，在外也能选品，并用条形码记录出入库。',
    'Connect your phone by QR code to source on the go and log stock in and out by barcode.',
    'スマホをQRで接続し、外でもリサーチでき、バーコードで入出庫を記録できます。',
  ],
  '한국어, 중국어, 영어, 일본어와 다크 모드, 세 가지 글씨 크기를 골라 써요.': [
    '可选韩语、中文、英语、日语，深色模式和三种字号。',
    'Choose Korean, Chinese, English or Japanese, dark mode and three text sizes.',
    '韓国語、中国語、英語、日本語、ダークモード、3つの文字サイズから選べます。',
  ],
};

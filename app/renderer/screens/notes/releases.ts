/** What each version brought, the newest first. Every line is a key of `words.ts`. */
export const RELEASES: readonly { date: string; version: string; changes: readonly string[] }[] = [
  {
    date: '2026-12-30',
    version: '1.0.0',
    changes: [
      '쇼핑몰 상품을 KREAM·POIZON 시세와 나란히 놓고 사이즈별 순마진을 보여 줘요.',
      '자동 소싱이 목록 페이지를 차례로 읽고 남는 사이즈만 텔레그램으로 알려요.',
      '실시간 탐지가 세일과 신상품에서 수익 후보를 찾아 홈에 모아요.',
      '최저가 찾기와 재고 조회로 같은 상품을 여러 쇼핑몰에서 한 번에 확인해요.',
      'KREAM 대량등록, 입찰 지우기, 보관신청, 가격 경쟁, 판매내역을 한곳에서 관리해요.',
      '리셀 ERP가 쇼핑몰 주문을 모아 매입과 판매 장부를 만들어요.',
      '홈택스 현금영수증 파일을 만들고 정한 시각에 올려요. [일괄발급]은 직접 눌러요.',
      '도매 단가표를 불러오면 줄마다 어느 마켓에서 얼마가 남는지 계산해요.',
      '휴대폰을 QR로 연결해 밖에서도 소싱하고 바코드로 입출고를 기록해요.',
      '한국어, 중국어, 영어, 일본어와 다크 모드, 세 가지 글씨 크기를 골라 써요.',
    ],
  },
];

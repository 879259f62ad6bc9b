/** What the phone says beside the figures. For the phone: noi18n. */
export const NOTES = {
  noPoizon: 'POIZON을 쓰지 않거나 로그인하지 않아 KREAM 시세만 비교했습니다.',
  noBenefit: '내 혜택가를 확인하지 못해 판매가로 계산했습니다.',
  average: 'POIZON 노출가가 없어 30일 평균가로 계산했습니다.',
  instant: 'KREAM에 판매 입찰이 없어 즉시 판매가로 계산했습니다.',
  choose: '품번이 같은 상품이 여러 개입니다. PC의 상품 상세에서 골라 주십시오.',
  login: 'PC에서 POIZON에 로그인하면 POIZON 시세도 비교합니다.',
  blocked: '마켓이 접속을 잠시 제한했습니다. 잠시 뒤 다시 조회해 주십시오.',
};

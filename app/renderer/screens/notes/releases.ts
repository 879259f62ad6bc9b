/** What each version brought, the newest first. Every line is a key of `words.ts`. */
export const RELEASES: readonly { date: string; version: string; changes: readonly string[] }[] = [
  {
    date: '2026-12-30',
    version: '1.0.0',
    changes: [
      '이메일로 가입하고, 잊어버린 아이디와 비밀번호도 찾을 수 있어요.',
      '앱 안에서 여러 쇼핑몰을 둘러봐요.',
      '쇼핑몰과 마켓에 한 번 로그인해 두면 로그인을 유지해 드려요.',
      'KREAM·POIZON 수수료와 과세 유형을 내 조건에 맞게 저장해요.',
      '휴대폰을 QR로 연결해 바코드로 입출고를 기록해요.',
      '오류나 불편한 점을 사진과 함께 제보하고 답변을 받아요.',
      '한국어, 중국어, 영어, 일본어와 다크 모드, 세 가지 글씨 크기를 골라 써요.',
    ],
  },
];

/** What is sold in the practice world, on the malls as on the resale markets. */

export type Kind = 'shoe' | 'high' | 'top' | 'coat' | 'bag' | 'clog' | 'socks';

export interface Good {
  no: string;
  brand: string;
  brandEnglish: string;
  name: string;
  nameEnglish: string;
  model: string;
  kind: Kind;
  colour: string;
  /** Won. */
  listPrice: number;
  /** What it fetches on KREAM and on POIZON, in won. */
  kream: number;
  poizon: number;
  /** KREAM trades so far, POIZON sales of the last 30 days. */
  trades: number;
  sales: number;
}

export const ENGLISH: Record<string, string> = {
  나이키: 'NIKE',
  조던: 'JORDAN',
  뉴발란스: 'NEW BALANCE',
  아디다스: 'ADIDAS',
  아식스: 'ASICS',
  살로몬: 'SALOMON',
  푸마: 'PUMA',
  컨버스: 'CONVERSE',
  반스: 'VANS',
  크록스: 'CROCS',
  노스페이스: 'THE NORTH FACE',
  스투시: 'STUSSY',
  어그: 'UGG',
  호카: 'HOKA',
  오니츠카타이거: 'ONITSUKA TIGER',
  프라다: 'PRADA',
  슈프림: 'SUPREME',
};

/** Brand | name | English name | model | kind | colour | list price | KREAM | POIZON | trades | sales */
const TABLE = `
나이키 | 덩크 로우 레트로 화이트 블랙 | Dunk Low Retro White Black | DD1391-100 | shoe | #20242c | 129000 | 118000 | 131000 | 486213 | 5120
나이키 | 에어 포스 1 '07 로우 화이트 | Air Force 1 '07 Low White | CW2288-111 | shoe | #e9e9e6 | 139000 | 121000 | 127000 | 312876 | 4410
나이키 | 줌 보메로 5 라이트 오어우드 브라운 | Zoom Vomero 5 Light Orewood Brown | FB9149-101 | shoe | #b9a489 | 189000 | 214000 | 236000 | 42310 | 2380
나이키 | 에어 맥스 95 OG 네온 | Air Max 95 OG Neon | HM4740-001 | shoe | #b7d437 | 219000 | 268000 | 287000 | 18744 | 1620
나이키 | V2K 런 서밋 화이트 메탈릭 실버 | V2K Run Summit White Metallic Silver | FD0736-100 | shoe | #c4c8cc | 139000 | 152000 | 168000 | 58120 | 3040
조던 | 1 레트로 로우 OG 미디엄 올리브 | 1 Retro Low OG Medium Olive | CZ0790-132 | shoe | #6b6f4a | 179000 | 238000 | 262000 | 31544 | 1970
조던 | 1 레트로 하이 OG 블랙 토 | 1 Retro High OG Black Toe | DZ5485-106 | high | #b3262c | 219000 | 246000 | 251000 | 26718 | 1480
뉴발란스 | 530 스틸 그레이 | 530 Steel Grey | MR530KA | shoe | #a8acb2 | 119000 | 109000 | 125000 | 201455 | 6210
뉴발란스 | 2002R 프로텍션 팩 레인 클라우드 | 2002R Protection Pack Rain Cloud | M2002RDA | shoe | #9aa0a4 | 189000 | 243000 | 271000 | 72301 | 2890
뉴발란스 | 1906R 화이트 메탈릭 실버 | 1906R White Metallic Silver | M1906RCH | shoe | #d7dadd | 179000 | 196000 | 214000 | 48090 | 2140
뉴발란스 | 993 메이드 인 USA 그레이 | 993 Made in USA Grey | MR993GL | shoe | #8d9196 | 289000 | 331000 | 352000 | 66412 | 1730
아디다스 | 삼바 OG 클라우드 화이트 블랙 | Samba OG Cloud White Black | B75806 | shoe | #f0efe9 | 139000 | 146000 | 163000 | 154870 | 7320
아디다스 | 가젤 인도어 블루 퓨전 검 | Gazelle Indoor Blue Fusion Gum | H06260 | shoe | #3768a8 | 149000 | 158000 | 171000 | 39220 | 2660
아디다스 | 핸드볼 스페지알 라이트 블루 | Handball Spezial Light Blue | IF7087 | shoe | #9cc3dd | 139000 | 172000 | 189000 | 44815 | 3510
아식스 | 젤 카야노 14 크림 블랙 메탈릭 플럼 | Gel-Kayano 14 Cream Black Metallic Plum | 1201A019-108 | shoe | #dcd6c6 | 169000 | 236000 | 268000 | 121340 | 4870
아식스 | 젤 1130 화이트 클레이 캐년 | Gel-1130 White Clay Canyon | 1201A256-113 | shoe | #e6dfd2 | 129000 | 151000 | 167000 | 68912 | 3920
살로몬 | XT-6 블랙 팬텀 | XT-6 Black Phantom | L41086600 | shoe | #2d2f31 | 260000 | 241000 | 279000 | 33871 | 1890
푸마 | 스피드캣 OG 푸마 블랙 화이트 | Speedcat OG Puma Black White | 398846-01 | shoe | #26262a | 129000 | 158000 | 181000 | 52108 | 4150
푸마 | 팔레르모 레더 화이트 베이퍼 그레이 | Palermo Leather White Vapor Grey | 397647-09 | shoe | #ece9e0 | 119000 | 104000 | 117000 | 8120 | 940
컨버스 | 척 70 클래식 하이 블랙 | Chuck 70 Classic High Black | 162050C | high | #1f1f21 | 95000 | 89000 | 101000 | 98745 | 2330
컨버스 | 런스타 하이크 하이 블랙 | Run Star Hike High Black | 166800C | high | #232326 | 119000 | 112000 | 126000 | 21930 | 1120
반스 | 올드스쿨 블랙 화이트 | Old Skool Black White | VN000D3HY28 | shoe | #29292c | 79000 | 71000 | 86000 | 43112 | 1540
반스 | 뉴 스쿨 블랙 화이트 | Knu Skool Black White | VN0009QC6BT | shoe | #2b2b30 | 99000 | 118000 | 134000 | 17652 | 1260
크록스 | 클래식 클로그 블랙 | Classic Clog Black | 10001-001 | clog | #2a2b2d | 54900 | 49000 | 61000 | 30287 | 2210
어그 | 타스만 슬리퍼 체스트넛 | Tasman Slipper Chestnut | 5955-CHE | clog | #a8713d | 158000 | 183000 | 207000 | 88190 | 5030
호카 | 본디 8 블랙 | Bondi 8 Black | 1123202-BBLC | shoe | #242629 | 199000 | 176000 | 203000 | 9120 | 1410
오니츠카타이거 | 멕시코 66 킬 빌 | Mexico 66 Kill Bill | 1183C102-751 | shoe | #f1c40f | 150000 | 209000 | 241000 | 60418 | 6120
노스페이스 | 1996 에코 눕시 재킷 블랙 | 1996 Eco Nuptse Jacket Black | NJ1DP75A | coat | #202124 | 359000 | 312000 | 368000 | 74509 | 2950
노스페이스 | 빅 샷 백팩 블랙 | Big Shot Backpack Black | NM2DP00A | bag | #26282b | 159000 | 141000 | 166000 | 12844 | 870
스투시 | 베이직 스투시 티셔츠 블랙 | Basic Stussy T-Shirt Black | 1905000 | top | #1c1c1e | 69000 | 82000 | 97000 | 56123 | 1980
스투시 | 스톡 로고 후드 애쉬 헤더 | Stock Logo Hoodie Ash Heather | 1924922 | top | #c9cacb | 189000 | 238000 | 263000 | 14390 | 760
`;

export const GOODS: Good[] = TABLE.trim()
  .split('\n')
  .map((line, index) => {
    const [brand = '', name = '', nameEnglish = '', model = '', kind, colour = '', ...numbers] =
      line.split(' | ');
    const [listPrice = 0, kream = 0, poizon = 0, trades = 0, sales = 0] = numbers.map(Number);
    const no = String(4_100_371 + index * 1_093);
    const brandEnglish = ENGLISH[brand]!;
    const given = { no, brand, brandEnglish, name, nameEnglish, model, kind: kind as Kind, colour };
    return { ...given, listPrice, kream, poizon, trades, sales };
  });

const MARKETS: Record<string, (good: Good) => number> = {
  kream: ({ kream }) => kream,
  kreampartner: ({ kream }) => kream,
  poizon: ({ poizon }) => poizon,
};

/** The markets have everything, a brand's own shop all of that brand, any other mall lacks a few. */
export const goodsAt = (site: string, brands?: string[]) =>
  GOODS.filter(({ brand, no }) => {
    if (brands) return brands.includes(brand);
    return site in MARKETS || seedOf(no + site) % 6 > 0;
  });

const ONE_SIZE = ['ONE SIZE'];
const FOOTWEAR = ['230', '235', '240', '245', '250', '255', '260', '265', '270', '275', '280', '290'];
const CLOTHES = ['S', 'M', 'L', 'XL'];

/** A number that stays the same for the same text. */
export const seedOf = (text: string) =>
  [...text].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) >>> 0, 7);

export const sizesOf = ({ kind }: Pick<Good, 'kind'>) =>
  kind === 'bag' ? ONE_SIZE : ['top', 'coat', 'socks'].includes(kind) ? CLOTHES : FOOTWEAR;

/** Sizes and how many of each a mall has; null: enough, so that it names no number. */
export const stockAt = (mall: string, good: Good): { size: string; left: number | null }[] =>
  sizesOf(good).map(size => {
    const chance = seedOf(mall + good.no + size) % 10;
    return { size, left: chance < 3 ? 0 : chance < 6 ? chance - 1 : null };
  });

/** The selling price: the market's own, or something off the list price, never the same at two malls. */
export const priceAt = (site: string, good: Good) => {
  if (MARKETS[site]) return MARKETS[site](good);
  const off = seedOf(good.no + site) % 37;
  return Math.round((good.listPrice * (100 - off)) / 10_000) * 100;
};

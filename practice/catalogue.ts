/**
 * What the two resale markets sell: the goods of the malls, and many more that are easily taken for one another.
 * `SPECIAL` names those with a peculiarity.
 */
import { ENGLISH, GOODS, type Good, type Kind, seedOf, sizesOf } from './goods.ts';

/**
 * These values also stand in `onlyAt`, where `goodsOn` compares them.
 */
export type Market = 'kream' | 'poizon';

/**
 * The optional fields are set by entries of `PECULIAR`; a good from `FAMILIES` doesn't have them.
 * For `modelAtKream`, an empty string and a missing field differ: empty means that KREAM states no
 * number, missing means that it writes the usual one. Test it for undefined, not for being falsy.
 */
export interface MarketGood extends Good {
  sizes: string[];
  /** `2024-03-15`. */
  released: string;
  /** How KREAM writes the model number, where that differs from the label on the box. */
  modelAtKream?: string;
  /** Sold on this market alone. */
  onlyAt?: Market;
  /** What nobody has done with it yet. `trades`: never sold, nor asked nor bid for. */
  without?: 'asks' | 'bids' | 'trades';
}

/**
 * The keys are the words that follow the model numbers in the rows below. The first two values are
 * added to the good's Korean and English names, the third is the colour to paint it in. A word in
 * a row that has no key here stops the module while it loads.
 */
const COLOURS: Record<string, [name: string, english: string, colour: string]> = {
  black: ['블랙', 'Black', '#242528'],
  white: ['화이트', 'White', '#eceae4'],
  grey: ['그레이', 'Grey', '#9b9fa4'],
  navy: ['네이비', 'Navy', '#27324d'],
  red: ['레드', 'Red', '#b8323a'],
  blue: ['블루', 'Blue', '#3f6fb0'],
  green: ['그린', 'Green', '#3f7a57'],
  beige: ['베이지', 'Beige', '#cdb998'],
  brown: ['브라운', 'Brown', '#7b5639'],
  pink: ['핑크', 'Pink', '#e3a9b6'],
  silver: ['실버', 'Silver', '#c3c7cb'],
  yellow: ['옐로우', 'Yellow', '#e5bf3a'],
  olive: ['올리브', 'Olive', '#6c7048'],
  cream: ['크림', 'Cream', '#e4dbc6'],
  burgundy: ['버건디', 'Burgundy', '#6d2434'],
  purple: ['퍼플', 'Purple', '#6c568f'],
  orange: ['오렌지', 'Orange', '#d9783a'],
};

/** Brand | name | English name | kind | list price | a model number for each colour */
const FAMILIES = `
나이키 | 덩크 로우 레트로 | Dunk Low Retro | shoe | 129000 | DD1391-103 grey, DD1391-104 navy, DD1391-300 green, DD1391-602 burgundy, DD1391-701 yellow, DD1391-800 orange
나이키 | 에어 포스 1 '07 | Air Force 1 '07 | shoe | 139000 | CW2288-001 black, CW2288-601 red, CW2288-401 navy, CW2288-212 beige
나이키 | 줌 보메로 5 | Zoom Vomero 5 | shoe | 189000 | FB9149-001 black, FB9149-002 grey, FB9149-200 brown, FB9149-601 pink, BV1358-001 silver
나이키 | 에어 맥스 95 | Air Max 95 | shoe | 219000 | HM4740-002 black, HM4740-400 blue, HM4740-600 red, FD0780-001 grey
나이키 | V2K 런 | V2K Run | shoe | 139000 | FD0736-001 black, FD0736-003 silver, FD0736-600 pink, HJ4497-100 cream
나이키 | 에어 맥스 DN | Air Max DN | shoe | 189000 | DV3337-002 black, DV3337-006 grey, DX5025-100 white, DV3337-300 green
나이키 | 코르테즈 | Cortez | shoe | 119000 | DM4044-100 white, DM4044-105 red, DM4044-400 blue, DM4044-001 black
나이키 | 테크 플리스 풀집 후디 | Tech Fleece Full-Zip Hoodie | top | 159000 | FB7921-010 black, FB7921-063 grey
나이키 | 에브리데이 플러스 쿠션 크루 삭스 | Everyday Plus Cushioned Crew Socks | socks | 22000 | SX6888-010 black
조던 | 1 레트로 로우 OG | 1 Retro Low OG | shoe | 179000 | CZ0790-102 silver, CZ0790-106 black, CZ0790-801 orange, CZ0790-001 grey
조던 | 1 레트로 하이 OG | 1 Retro High OG | high | 219000 | DZ5485-042 black, DZ5485-051 green, DZ5485-400 blue, DZ5485-612 red, DZ5485-008 grey
조던 | 4 레트로 | 4 Retro | high | 259000 | FV5029-003 black, FV5029-006 white, FV5029-100 grey, DH6927-161 red, DH6927-140 blue
뉴발란스 | 530 | 530 | shoe | 119000 | MR530SG silver, MR530CK black, MR530AA1 white, MR530EWB navy, MR530SH cream
뉴발란스 | 2002R | 2002R | shoe | 189000 | M2002RDB black, M2002RDC navy, M2002RDD green, M2002RST grey, M2002RCC cream
뉴발란스 | 1906R | 1906R | shoe | 179000 | M1906REE silver, M1906RER black, M1906RCF navy, M1906REB green, M1906RQ beige
뉴발란스 | 993 메이드 인 USA | 993 Made in USA | shoe | 289000 | MR993BK black, MR993NV navy, MR993TN beige, MR993GG olive
뉴발란스 | 9060 | 9060 | shoe | 199000 | U9060GRY grey, U9060BLK black, U9060ECA cream, U9060MUS brown, U9060SFB blue
아디다스 | 삼바 OG | Samba OG | shoe | 139000 | B75807 black, IE3439 green, IG1024 pink, ID2047 white, IF3814 burgundy, JR5701 brown
아디다스 | 가젤 인도어 | Gazelle Indoor | shoe | 149000 | H06259 black, H06261 red, IG4998 green, IE2946 pink, JI2061 navy
아디다스 | 핸드볼 스페지알 | Handball Spezial | shoe | 139000 | DB3021 black, IF6562 navy, IF6561 pink, IG6194 beige, BD7632 blue
아디다스 | SL 72 OG | SL 72 OG | shoe | 139000 | IE3425 yellow, JH7388 blue, JI1282 white, IE3427 green
아디다스 | 파이어버드 트랙 탑 | Firebird Track Top | top | 109000 | IL8764 black, IM9471 red, IJ7059 green
아식스 | 젤 카야노 14 | Gel-Kayano 14 | shoe | 169000 | 1201A019-105 silver, 1201A019-107 cream, 1201A019-004 black, 1201A019-200 beige, 1203A537-102 pink, 1203A537-300 green
아식스 | 젤 1130 | Gel-1130 | shoe | 129000 | 1201A256-002 black, 1201A256-104 silver, 1201A256-110 navy, 1201A256-119 green, 1201A906-001 grey
아식스 | GT-2160 | GT-2160 | shoe | 149000 | 1203A275-101 white, 1203A275-100 silver, 1203A275-005 black, 1203A320-103 blue
살로몬 | XT-6 | XT-6 | shoe | 260000 | L41252900 white, L47445400 silver, L47293500 olive, L47137600 beige
살로몬 | XT-4 OG | XT-4 OG | shoe | 240000 | L47132900 black, L47446800 white, L47584000 blue
푸마 | 스피드캣 OG | Speedcat OG | shoe | 129000 | 398846-02 red, 398846-04 blue, 398846-05 green, 398846-12 pink
푸마 | 모스트로 OG | Mostro OG | shoe | 169000 | 397331-02 black, 397331-04 white
푸마 | 팔레르모 레더 | Palermo Leather | shoe | 119000 | 396464-01 black, 396464-03 green, 396464-17 burgundy
컨버스 | 척 70 클래식 하이 | Chuck 70 Classic High | high | 95000 | 162053C cream, 162054C yellow, 164945C red, 164946C green
반스 | 올드스쿨 | Old Skool | shoe | 79000 | VN000D3HNVY navy, VN000D3HBKA black, VN0A38G1PXC burgundy, VN000D3HRED red
크록스 | 클래식 클로그 | Classic Clog | clog | 54900 | 10001-100 white, 10001-410 navy, 10001-2Y2 beige, 10001-6UR pink
어그 | 타스만 슬리퍼 | Tasman Slipper | clog | 158000 | 5955-BLK black, 5955-CHRN grey, 5950-HCK brown, 5955-SAN beige
호카 | 본디 8 | Bondi 8 | shoe | 199000 | 1123202-WWH white, 1123202-SFSH blue, 1123202-BBYM grey
호카 | 마파테 스피드 2 | Mafate Speed 2 | shoe | 239000 | 1126851-WTC white, 1126851-BBLC black, 1126851-OTS beige
오니츠카타이거 | 멕시코 66 | Mexico 66 | shoe | 150000 | 1183C102-100 white, 1183C102-001 black, 1183B391-401 navy, 1183C102-200 cream, 1183A201-115 silver
노스페이스 | 1996 에코 눕시 재킷 | 1996 Eco Nuptse Jacket | coat | 359000 | NJ1DP75B beige, NJ1DP75C navy, NJ1DQ75M brown, NJ1DP75J olive
노스페이스 | 빅 샷 백팩 | Big Shot Backpack | bag | 159000 | NM2DP00B navy, NM2DP00C beige, NM2DQ00J grey
스투시 | 베이직 스투시 티셔츠 | Basic Stussy T-Shirt | top | 69000 | 1905001 white, 1905002 navy, 1905003 green, 1905004 pink
스투시 | 스톡 로고 후드 | Stock Logo Hoodie | top | 189000 | 1924923 black, 1924924 navy, 1924925 brown
슈프림 | 박스 로고 후드 | Box Logo Hooded Sweatshirt | top | 228000 | FW23SW8 black, FW23SW9 grey, FW23SW10 navy, FW23SW11 red
`;

/** The same, for goods that differ from others or are told apart with difficulty. */
const PECULIAR = {
  // Numbers that begin with that of another good: MR993GL and DD1391-100.
  longerNumber: {
    row: '뉴발란스 | 993 메이드 인 USA 와이드 | 993 Made in USA Wide | shoe | 299000 | MR993GL2 grey',
  },
  longerColour: {
    row: '나이키 | 덩크 로우 레트로 SE | Dunk Low Retro SE | shoe | 149000 | DD1391-1001 cream',
  },
  // Two goods under one model number, twice.
  adult: { row: '아식스 | 젤 NYC | Gel-NYC | shoe | 159000 | 1203A383-100 white' },
  kids: {
    row: '아식스 | 젤 NYC 키즈 | Gel-NYC Kids | shoe | 99000 | 1203A383-100 white',
    sizes: ['160', '170', '180', '190', '200', '210'],
  },
  first: { row: '푸마 | 모스트로 OG | Mostro OG | shoe | 169000 | 397331-01 silver', released: '2024-02-20' },
  again: {
    row: '푸마 | 모스트로 OG 2025 재발매 | Mostro OG 2025 Re-release | shoe | 169000 | 397331-01 silver',
    released: '2025-06-12',
  },
  // KREAM finds these by the first part of their number alone.
  prada: {
    row: '프라다 | 리나일론 리에디션 2005 숄더백 | Re-Nylon Re-Edition 2005 Shoulder Bag | bag | 2450000 | 1BA274-2DKV-F0002 black',
    modelAtKream: '1BA274_2DKV_F0002',
  },
  pradaWhite: {
    row: '프라다 | 리나일론 리에디션 2005 숄더백 | Re-Nylon Re-Edition 2005 Shoulder Bag | bag | 2450000 | 1BA274-2DKV-F0009 white',
    modelAtKream: '1BA274_2DKV_F0009',
  },
  pradaBeige: {
    row: '프라다 | 리나일론 리에디션 2005 숄더백 | Re-Nylon Re-Edition 2005 Shoulder Bag | bag | 2450000 | 1BA274-2DKV-F0F24 beige',
    modelAtKream: '1BA274_2DKV_F0F24',
  },
  // KREAM writes the number otherwise.
  blankInNumber: {
    row: '나이키 | 에어 줌 스피리돈 | Air Zoom Spiridon | shoe | 179000 | CJ1288-001 silver',
    modelAtKream: 'CJ1288 001',
  },
  noHyphen: {
    row: '나이키 | 에어 페가수스 2K5 | Air Pegasus 2K5 | shoe | 149000 | FJ1912-400 blue',
    modelAtKream: 'FJ1912400',
  },
  twoNumbers: {
    row: '아디다스 | 캠퍼스 00s | Campus 00s | shoe | 129000 | HQ8707 grey',
    modelAtKream: 'HQ8707/HQ8708',
  },
  // The search shows the longer number before the wanted one.
  behindLonger: { row: '나이키 | P-6000 | P-6000 | shoe | 129000 | CD6404-100 white', trades: 310 },
  longerInFront: {
    row: '나이키 | P-6000 프리미엄 | P-6000 Premium | shoe | 149000 | CD6404-1001 silver',
    trades: 8_420,
  },
  noNumber: { row: '슈프림 | 숄더백 25SS | Shoulder Bag 25SS | bag | 128000 |  red' },
  noAsks: { row: '조던 | 3 레트로 | 3 Retro | high | 239000 | CT8532-148 white', without: 'asks' },
  noBids: { row: '컨버스 | 원스타 | One Star | shoe | 89000 | 171587C green', without: 'bids' },
  neverTraded: {
    row: '반스 | 하프 캡 | Half Cab | shoe | 95000 | VN0A348EJVY navy',
    without: 'trades',
    trades: 0,
    sales: 0,
  },
  rarelyTraded: {
    row: '컨버스 | 웨폰 | Weapon | high | 119000 | A00916C burgundy',
    released: '2024-06-03',
    trades: 38,
  },
  onlyAtKream: { row: '나이키 | 킬샷 2 | Killshot 2 | shoe | 119000 | 432997-107 navy', onlyAt: 'kream' },
  onlyAtPoizon: {
    row: '살로몬 | 스피드버스 PRG | Speedverse PRG | shoe | 210000 | L47581500 black',
    onlyAt: 'poizon',
  },
  // KREAM doesn't state the number; POIZON does.
  unnumberedAtKream: {
    row: '스투시 | 나일론 토트백 | Nylon Tote Bag | bag | 139000 | 134261 black',
    modelAtKream: '',
  },
} satisfies Record<string, { row: string } & Partial<MarketGood>>;

const DAY = 86_400_000;
/**
 * A date without a time is read as UTC, and `toISOString` writes UTC, so the machine's time zone
 * can't move a release to another day.
 */
const FIRST_RELEASE = Date.parse('2021-01-04');
/**
 * Derives a date from the text instead of the clock. The remainder runs from 0 to 1,699 days for a
 * whole seed that isn't negative, so releases lie between 2021-01-04 and 2025-08-30; a remainder
 * of 31 gives 2021-02-04.
 */
const releaseOf = (text: string) =>
  new Date(FIRST_RELEASE + (seedOf(text) % 1_700) * DAY).toISOString().slice(0, 10);

/**
 * Prices go to the nearest thousand but never down to zero: 92,880 becomes 93,000, and 400 becomes
 * 1,000.
 */
const rounded = (amount: number) => Math.max(1_000, Math.round(amount / 1_000) * 1_000);

/**
 * Makes one good for each colour in a row. From the first family, "DD1391-103 grey" gives the
 * model DD1391-103, the name "덩크 로우 레트로 그레이", the English name "Dunk Low Retro Grey" and the list
 * price 129,000. `no` is left out, because it depends on the place in the joined list and is given
 * by `numbered`.
 */
const goodsOf = (row: string): Omit<MarketGood, 'no'>[] => {
  // The separator is a bar with one blank on each side, and the order of the six fields is fixed.
  // A missing field becomes empty text instead of undefined.
  const [brand = '', name = '', nameEnglish = '', kind = '', price = '', models = ''] = row.split(' | ');
  return models.split(', ').map(entry => {
    // Model and colour are parted by a single blank, so a model number can't contain one;
    // `modelAtKream` is the place for such a spelling. `noNumber` has two blanks before "red" for
    // this reason: its entry is " red", which splits into an empty model and the shade. With one
    // blank, "red" would be the model and the shade would be empty.
    const [model = '', shade = ''] = entry.split(' ');
    // The exclamation mark only quiets the type check; an unknown shade still throws here.
    const [colourName, colourEnglish, colour] = COLOURS[shade]!;
    // The name is part of the seed, so two goods under one model number, such as `adult` and
    // `kids`, don't draw their prices and trades from the same text.
    const seed = seedOf(name + entry);
    // The price at KREAM is 72 to 181 per cent of the list price. For 129,000, a remainder of 0
    // gives 92,880, rounded to 93,000, and a remainder of 28 gives the list price itself.
    const kream = rounded((Number(price) * (72 + (seed % 110))) / 100);
    // One seed feeds several figures, each through a different divisor, so that they don't rise
    // and fall together. POIZON asks 104 to 120 per cent of KREAM's price: 93,000 becomes at least
    // 97,000. Trades run from 968 to 90,040 and sales from 87 to 4,012, so a good that hardly
    // sells has to say so in `PECULIAR`. The brand needs an entry in `ENGLISH`, or its English
    // name is undefined without any error.
    const good = {
      brand,
      brandEnglish: ENGLISH[brand]!,
      name: `${name} ${colourName}`,
      nameEnglish: `${nameEnglish} ${colourEnglish}`,
      model,
      kind: kind as Kind,
      colour,
      listPrice: Number(price),
      kream,
      poizon: rounded((kream * (104 + (seed % 17))) / 100),
      trades: 40 + Math.round(90_000 / (1 + (seed % 97))),
      sales: 12 + Math.round(4_000 / (1 + (seed % 53))),
    };
    // The date comes from the entry alone, without the name. Goods with the same number and colour
    // therefore share a release date unless their rows state one, as `first` and `again` do.
    return { ...good, sizes: sizesOf(good), released: releaseOf(entry) };
  });
};

const FIRST_NO = 4_300_117;
/**
 * Numbers follow the position: the first good gets 4300117, the second 4300794, the third 4301471.
 * A row put in the middle shifts the numbers of all goods behind it.
 */
const numbered = (good: Omit<MarketGood, 'no'>, index: number): MarketGood => ({
  ...good,
  no: String(FIRST_NO + index * 677),
});

/**
 * Only the first colour of such a row is used, so a second one would be lost silently. What the
 * entry states is spread last and replaces the derived value, even when it is 0 or an empty
 * string, as the trades of `neverTraded` and the number of `unnumberedAtKream` are.
 */
const peculiar = Object.values(PECULIAR).map(({ row, ...more }) => ({ ...goodsOf(row)[0]!, ...more }));
/**
 * Without `trim`, the line breaks at both ends would give empty rows, and `goodsOf` throws on
 * those because they have no colour.
 */
const ordinary = FAMILIES.trim().split('\n').flatMap(goodsOf);
/**
 * The peculiar goods have to come first and in the order of their keys, since `SPECIAL` finds each
 * by its index. It also keeps their numbers the same when a family is added.
 */
const more = [...peculiar, ...ordinary].map(numbered);

/**
 * The goods of the malls keep the numbers and prices they have; only sizes and a release date are
 * added. Their date is drawn from the model number alone, whereas the others draw it from number
 * and colour together.
 */
export const CATALOGUE: MarketGood[] = [
  ...GOODS.map(good => ({ ...good, sizes: sizesOf(good), released: releaseOf(good.model) })),
  ...more,
];

/**
 * A good without `onlyAt` falls back to the market that is asked for and so passes on both. One
 * marked "kream" passes there and is left out for "poizon".
 */
export const goodsOn = (market: Market) => CATALOGUE.filter(({ onlyAt }) => (onlyAt ?? market) === market);

/** Looks like a model number; no market has it, though others that begin alike. */
export const NOT_SOLD = 'DD1391-999';

/** The goods with a peculiarity, by its name. */
export const SPECIAL = Object.fromEntries(
  Object.keys(PECULIAR).map((name, index) => [name, more[index]!]),
) as Record<keyof typeof PECULIAR, MarketGood>;

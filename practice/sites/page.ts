/** How practice shops look. Styled by elements alone: classes and ids belong to what a real site is known by. */
import type { Answer } from '../exchange.ts';
import { type Good, priceAt, stockAt } from '../goods.ts';
import { pictureData } from '../picture.ts';
import { plain } from './site.ts';

const STYLE = `
*{box-sizing:border-box}[hidden]{display:none!important}body{margin:0;font:15px/1.5 Pretendard,'Noto Sans KR',sans-serif;color:#1b1c1f;background:#fff}
a{color:inherit;text-decoration:none}button,input,select{font:inherit}
body>header{position:sticky;top:0;z-index:1;display:flex;gap:1.2rem;align-items:center;padding:.8rem 1.6rem;background:#fff;border-bottom:1px solid #e4e5e8}
body>header>a:first-child{font-size:1.35rem;font-weight:800;letter-spacing:-.02em;color:var(--brand)}
body>header form{flex:1;max-width:28rem}input,select{width:100%;padding:.6rem .8rem;border:1px solid #d5d7dc;border-radius:.4rem;background:#fff}
nav{display:flex;gap:1rem;margin-left:auto;font-size:.9rem}main{max-width:76rem;margin:0 auto;padding:1.6rem}
main>ul{display:grid;grid-template-columns:repeat(auto-fill,minmax(13rem,1fr));gap:1.6rem 1rem;margin:0;padding:0;list-style:none}
main li img:not([width]),article img{display:block;width:100%;border-radius:.3rem}li small,li b,li span,li del{display:block}li b{margin-top:.4rem;font-size:.85rem}li span b,li dl{display:inline}
li em,article em{font-style:normal;font-weight:700;color:#d6223a}del{color:#999}
article{display:grid;grid-template-columns:minmax(16rem,30rem) 1fr;gap:2.4rem}article strong{font-size:1.7rem}dl{display:grid;grid-template-columns:6rem 1fr;gap:.3rem;color:#555}dd{margin:0}
article ul,main>ol{display:flex;flex-wrap:wrap;gap:.4rem;margin:.8rem 0;padding:0;list-style:none}main>ol{color:#888;font-size:.8rem}main>ol li+li::before{content:'› '}
article li,article label{padding:.35rem .75rem;border:1px solid #d5d7dc;border-radius:.4rem;font-size:.9rem}article li span{display:inline}article li li,article li label,article li button,article li a{padding:0;border:0}article li button{width:auto;background:none;color:inherit;font-weight:400}
article input[type=radio]{width:auto}article [disabled],article .soldout,article .disabled{color:#aaa}article p>button[disabled]{background:#c4c7cd;color:#fff}article small,article p small{color:#777}
main>section{display:grid;justify-items:center;margin:3rem 0}main>section img{max-width:100%}main>h2{font-size:1.1rem}main>nav{justify-content:center;margin:2rem 0}main>nav b{color:var(--brand)}main>p>button{max-width:20rem;margin:2rem auto}
article th{padding:.25rem 1.6rem .25rem 0;color:#777;font-weight:400;text-align:left}
main>form{display:grid;gap:.7rem;max-width:23rem;margin:3rem auto}button,[role=button]{display:block;width:100%;padding:.75rem;border:0;border-radius:.4rem;background:var(--brand);color:#fff;font-weight:600;text-align:center;cursor:pointer}
body>footer{margin-top:3rem;padding:1.4rem 1.6rem;background:#f5f6f8;color:#777;font-size:.8rem}`;

/** Real shops don't let others frame them. */
export const HEADERS = {
  'X-Frame-Options': 'SAMEORIGIN',
  'Content-Security-Policy': "frame-ancestors 'self'",
};

export interface Frame {
  title: string;
  colour: string;
  header?: string;
  head?: string;
  main: string;
  footer?: string;
}

export const PRACTICE_NOTE = '연습용 페이지예요. 실제 쇼핑몰이 아니며, 여기에서 산 물건은 오지 않아요.';

export const page = ({ title, colour, header = '', head = '', main, footer = '' }: Frame): Answer => ({
  headers: HEADERS,
  body: `<!doctype html>
<html lang="ko" style="--brand:${colour}"><head><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${plain(title)}</title><style>${STYLE}</style>${head}</head>
<body>${header && `<header>${header}</header>`}<main>${main}</main><footer>${footer}${PRACTICE_NOTE}</footer></body></html>`,
});

export const digits = (amount: number) => amount.toLocaleString('ko-KR');
export const won = (amount: number) => `${digits(amount)}원`;

/** All the words stand in the good's names or its number; a mall may call it otherwise. */
export const isMeant = (words: string, good: Good, listedAs = '') => {
  const { brand, brandEnglish, name, nameEnglish, model } = good;
  const text = [brand, brandEnglish, name, nameEnglish, listedAs, model].join(' ').toLowerCase();
  return words
    .toLowerCase()
    .split(/\s+/)
    .every(word => text.includes(word));
};
export const matching = (goods: Good[], words: string) => goods.filter(good => isMeant(words, good));

/** A price with what it was before, if it was more. */
export const priceLine = (mall: string, good: Good) => {
  const price = priceAt(mall, good);
  const off = Math.round((1 - price / good.listPrice) * 100);
  return off > 0 ? `<em>${off}%</em> ${won(price)} <del>${won(good.listPrice)}</del>` : won(price);
};

export const card = (mall: string, good: Good, address: string) =>
  `<li><a href="${address}"><img src="${pictureData(good)}" alt=""><b>${good.brand}</b><span>${plain(good.name)}</span><span>${priceLine(mall, good)}</span></a></li>`;

export const sizeChoice = (mall: string, good: Good) => {
  const choices = stockAt(mall, good).map(({ size, left }) => {
    const note = left === 0 ? ' (품절)' : left ? ` (${left}개 남음)` : '';
    return `<option value="${size}"${left === 0 ? ' disabled' : ''}>${size}${note}</option>`;
  });
  return `<select name="size"><option value="">사이즈 선택</option>${choices.join('')}</select>`;
};

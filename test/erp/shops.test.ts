import { agrees } from './at-shops.ts';

for (const shop of ['musinsa', 'yconcepts', 'brickmansion', 'converse'] as const) agrees(shop);
agrees('ssg', { knowsPaid: false });
agrees('elandmall');
agrees('lotteon');
agrees('29cm');
agrees('cjonstyle');
agrees('wconcept');
agrees('ssf');
agrees('vans');
agrees('crocs');
agrees('puma');

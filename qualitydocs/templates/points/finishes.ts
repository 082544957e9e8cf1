/*
 * Holds two finishing checklists, one for plaster and one for painting, each with an advanced and
 * a basic level split into before, during and after. Points are single sentences that state a
 * completed result, so each can be confirmed or refused as it stands. The two trades follow one
 * another: painting begins by requiring that plaster curing is complete and the wall has dried, so
 * the end of the first list feeds the start of the second. Basic repeats the main demands in
 * plainer words, and a changed limit such as the 7 day plaster curing has to be edited in both
 * levels.
 */
import type { Points } from './points';

/**
 * The before points cover what plaster will hide or cling to: pipes are tested first because a
 * later leak means breaking the wall, and raked joints and roughened concrete give it grip. Mesh
 * reaching 100 mm on each side of a joint means a strip at least 200 mm wide, bridging two
 * materials that move differently. Level dots set both plane and thickness, so an error there
 * carries into the whole wall. The wall is wetted so that it does not draw water out of the
 * mortar. With two coats, the first stays rough and damp for at least 2 days before the second.
 */
export const plaster: Points = {
  advanced: {
    before: [
      'Chinai ki tarai poori ho chuki hai; joint 12 mm gehre khurche hain aur satah par dhool, tel ya shora nahi hai.',
      'RCC ki satah par tanchai (hacking) ya bonding coat ho gaya hai.',
      'Conduit, box aur pipe lag kar test ho chuke hain; jhiri masale se bhari hai.',
      'RCC aur chinai ke joint aur jhiri par jaali (mesh) lagi hai, dono taraf kam se kam 100 mm chadhi hui.',
      'Thiye (level dots) lagbhag 2 m par sahul aur guniye me lage hain.',
      'Ret chhani hui hai (IS 1542), silt 8% se kam hai aur cement taaza hai.',
      'Deewar pehle se bhigoi gayi hai aur nam hai; paad mazboot hai aur deewar par nahi tiki.',
    ],
    during: [
      'Masala farme se naap kar item ke anupaat me bana (aam taur par deewar 1:6, bahar 1:4, chhat 1:3).',
      'Masala paani milane ke 30 minute ke andar lag gaya; jama hua masala dobara nahi mila.',
      'Motai item jitni hai: chhat 6 mm, andar 12-15 mm, bahar 18-20 mm do coat me.',
      'Do coat me pehla coat khurdara chhoda gaya aur doosre se pehle kam se kam 2 din nam rakha gaya (IS 1661).',
      'Kaam upar se neeche hua; 2 m fanti ke neeche 3 mm se bada gap nahi hai.',
      'Kone, jamb aur kinare seedhe, sahul me aur guniye me hain.',
      'Chhajje aur sill par tapak (drip mould) aur bahar ki taraf dhalan bana hai; switch box khule aur saaf hain.',
    ],
    after: [
      'Deewar par tareekh likhi hai aur tarai kam se kam 7 din hui hai.',
      'Thokne par kahin khokhli awaaz nahi hai; crack wala ya khokhla hissa chaukor kaat kar dobara bana hai.',
      'Satah ek jaisi hai, ragadne par ret nahi jhadti; chaukhat aur farsh se masala saaf ho gaya hai.',
    ],
  },
  basic: {
    before: [
      'Deewar saaf aur geeli hai; column aur beam par tanchai ho gayi hai.',
      'Bijli aur paani ke pipe lag chuke hain; joint aur jhiri par jaali lagi hai.',
      'Thiye sahul me lage hain aur ret chhani hui hai.',
    ],
    during: [
      'Masala naap kar bana aur aadhe ghante me lag gaya.',
      'Fanti lagane par satah seedhi hai aur motai thiye ke barabar hai.',
      'Kone aur khidki-darwaze ke kinare seedhe aur guniye me hain.',
    ],
    after: [
      'Tarai 7 din tak roz hui hai.',
      'Koi daraar nahi hai aur thokne par khokhli awaaz nahi aati.',
    ],
  },
};

/**
 * Dryness comes first because trapped moisture lifts paint: the wall waits at least 4 weeks, or
 * until a meter reads within the paint company's limit, so either route can satisfy the point.
 * Damp and salts must have their cause cured, since cleaning alone lets them return through the
 * new coat. Primer depends on the surface: cement primer for walls, wood primer for timber, and
 * metal primer on iron only after rust is removed. Each coat waits for the previous one to dry,
 * with two as the minimum in both levels. One wall is finished in one go to avoid visible
 * overlaps.
 */
export const painting: Points = {
  advanced: {
    before: [
      'Plaster ki tarai poori hai aur deewar sookh chuki hai (kam se kam 4 hafte, ya meter par paint company ki seema ke andar).',
      'Seelan, shora aur fafoond ka kaaran theek karke satah saaf kar di gayi hai.',
      'Crack aur gaddhe bhar diye gaye hain; dheela paint aur dhool ghis kar hata di gayi hai.',
      'Paint, primer aur putty approved brand ke seal-band dabbon me hain aur expire nahi hue.',
      'Shade ka sample deewar par laga kar client se approve ho gaya hai.',
      'Farsh, switch, kaanch aur fitting dhake hain; paad aur safety belt theek hain.',
    ],
    during: [
      'Satah ke hisaab se sahi primer laga hai: deewar par cement primer, lakdi par wood primer, lohe par jung hata kar metal primer.',
      'Putty do patle coat me lagi aur ghisi gayi; tirchhi roshni me lehar nahi dikhti.',
      'Paint me paani ya thinner company ke bataye naap se hi mila hai.',
      'Har coat pichhla sookhne ke baad laga; kam se kam 2 coat hue aur har coat record hua.',
      'Ek deewar ek baar me poori hui; bahar ka paint baarish ya tez dhoop me nahi hua.',
    ],
    after: [
      'Din ki roshni me 1.5 m se shade aur chamak ek jaisi hai; brush ke nishan, tapke ya dhabbe nahi hain.',
      'Kinare aur do rangon ki line seedhi hai; papdi ya bubble nahi hai aur haath par rang nahi aata.',
      'Farsh, kaanch aur fitting se chheente saaf hain; shade code aur paint ki khapat likh li gayi hai.',
    ],
  },
  basic: {
    before: [
      'Deewar sookhi aur saaf hai; daraarein bhari hain aur seelan nahi hai.',
      'Rang malik ne pass kiya hai, dabbe seal-band hain aur farsh dhaka hai.',
    ],
    during: [
      'Primer aur putty lag kar ghisai ho gayi hai; satah chikni hai.',
      'Do coat lage hain, doosra pehle ke sookhne ke baad.',
    ],
    after: [
      'Rang har jagah ek jaisa hai; dhabbe ya brush ke nishan nahi hain.',
      'Farsh, switch aur khidkiyon se paint ke chheente saaf hain.',
    ],
  },
};

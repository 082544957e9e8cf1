/*
 * Splits the footing work into three checklists, one each for formwork, reinforcement and
 * concrete, all constant data with an advanced level only. They overlap in time instead of running
 * one after another: the formwork list ends with stripping, which can only happen once the
 * concrete list has reached its pour. Steel and formwork approvals meet in the first concrete
 * point, which asks for both signatures. Code that reads these objects has to cope with basic
 * being undefined.
 */
import type { Points } from './points';

/**
 * The centre line marked on the PCC comes first because the box and later the column cage are set
 * out from it. Plan size is uneven on purpose: with +50 / -12 mm, a side drawn as 1500 mm passes
 * from 1488 to 1550 mm. Depth uses a percentage instead, so a 400 mm footing passes from 380 to
 * 420 mm. The entries under after count from the pour time on the pour card, not from the day the
 * box was built.
 */
export const footingShuttering: Points = {
  advanced: {
    before: [
      [
        'PCC par centre line',
        'Burji se sahul latka kar dono grid aur footing ka outline PCC par lagao.',
        'Centre grid se ±5 mm; dono diagonal barabar.',
      ],
      [
        'Plate aur ply ki haalat',
        'Har plate ka tedhapan, chhed aur chipka concrete dekho.',
        'Seedhi aur saaf; phooli ya tooti ply na lage (IS 14687).',
      ],
      [
        'Shuttering oil (tel)',
        'Lagane se pehle andar ki satah par tel ki parat dekho.',
        'Patli, ek jaisi parat; sariya aur PCC par tel na gire.',
      ],
    ],
    during: [
      [
        'Box ka naap (size)',
        'Andar se lambai, chaudai aur dono diagonal naapo.',
        'Plan me +50 / -12 mm ke andar (IS 456).',
      ],
      [
        'Gehrai ka nishan',
        'Concrete ka top level chaaron side par keel se mark karo.',
        'Footing ki motai drawing ke ±5% ke andar (IS 456).',
      ],
      [
        'Side ka sahul aur support',
        'Sahul lagao aur har side ko dhakka dekar dekho.',
        'Side na hile; support lagbhag 600 mm par, sakht zameen par tike.',
      ],
      [
        'Joint aur tale ka gap',
        'Plate ke joint aur PCC se milne wali line dekho.',
        'Saare gap tape ya masale se band; slurry na nikle.',
      ],
    ],
    after: [
      [
        'Shuttering kholne ka samay',
        'Dhalai ka samay pour card se dekh kar hi kholne do.',
        '16 se 24 ghante ke baad (CPWD Specifications, RCC Work).',
      ],
      [
        'Kholne ke baad satah',
        'Chaaron side aur kone dekho, naap dobara lo.',
        'Kone saabut; pet nikla na ho; pit me lakdi ka tukda na chhoote.',
      ],
    ],
  },
};

/**
 * Everything here is hidden once concrete is placed, so the single after point is a hold: no pour
 * before the pour card is signed. Cutting tolerance is also uneven, so a bar scheduled at 2000 mm
 * passes from 1975 to 2075 mm. The column centre limit of ±5 mm equals the one for the grid on the
 * PCC and the one rechecked in wet concrete, so a change to one of the three should be carried to
 * the others.
 */
export const footingSteel: Points = {
  advanced: {
    before: [
      [
        'Sariya ka grade aur test',
        'Bar par company aur grade padho; certificate dekho aur 1 m tukda tolo.',
        'Grade drawing jaisa; wazan IS 1786 ki seema me.',
      ],
      [
        'Cutting aur bending (BBS)',
        'Har type ke ek bar ki lambai aur L ko BBS se milao.',
        'Cut length +75 / -25 mm (IS 2502); bar garam karke na mude.',
      ],
      [
        'Sariya aur PCC saaf',
        'Bar ko bori se ragdo; PCC par mitti aur paani dekho.',
        'Papdi wali jung, tel ya keechad bilkul na ho.',
      ],
    ],
    during: [
      [
        'Jaali ka dia aur spacing',
        'Dono disha me bar gino, dia aur spacing naapo.',
        'Ginti poori; spacing ±10 mm; neeche ki layer drawing jaisi.',
      ],
      [
        'Cover block (gutka)',
        'Jaali ke neeche aur side me cover tape se naapo.',
        'Kam se kam 50 mm (IS 456); block lagbhag 1 m par, eent ke tukde nahi.',
      ],
      [
        'Column ke bar (dowel)',
        'Bar ki ginti, dia aur jaali par baitha L naapo.',
        'Anchorage drawing jitna; L kam se kam 300 mm aur jaali se bandha.',
      ],
      [
        'Column ki position',
        'Dono grid ki dori se pinjre ka centre aur disha milao.',
        'Centre ±5 mm; pinjra sahul me; footing ke andar bhi ring lagi ho.',
      ],
      [
        'Binding aur chair',
        'Jaali hila kar dekho; upar ki jaali ho to chair gino.',
        'Bar na khiske; taar ke sire andar mude (CPWD Specifications, RCC Work).',
      ],
    ],
    after: [
      [
        'Steel ka final approval',
        'Engineer ke saath poora steel dekho, naap likho aur photo lo.',
        'Pour card par sign se pehle dhalai nahi.',
      ],
    ],
  },
};

/**
 * The column cage is checked again under during because it can still be moved while the concrete
 * is wet. Sample counts go by volume: a 12 cum pour is over 5 but within 15, so it needs 2
 * samples, which at 3 cubes each makes 6 cubes. Layers are capped at 300 mm, so a 500 mm deep
 * footing takes at least two, still in one continuous pour. The 65% figure at 7 days is an early
 * indication, about 13 N/mm² for M20, while acceptance rests on the 28-day result.
 */
export const footingConcrete: Points = {
  advanced: {
    before: [
      [
        'Pour card aur safai',
        'Steel aur shuttering ke sign dekho; box ke andar jhaanko.',
        'Dono approved; andar paani, mitti ya kachra na ho.',
      ],
      [
        'Grade aur material',
        'Mix design ya RMC order ko drawing se milao; stock gino.',
        'Grade drawing jaisa, M20 se kam nahi (IS 456); poori footing ka maal maujood.',
      ],
      [
        'Vibrator aur chute',
        'Dono vibrator chala kar dekho; chute aur cube mould lagwao.',
        'Ek vibrator spare ho; pit ke kinare se mitti na gire.',
      ],
    ],
    during: [
      [
        'Slump test (gaadhapan)',
        'Pehle batch aur har gaadi par slump cone bharo.',
        '50 se 100 mm ya mix design jitna; upar se paani nahi.',
      ],
      [
        'Layer me dhalai',
        'Girne ki oonchai aur har layer ki motai dekho.',
        'Girna 1.5 m tak; layer 300 mm tak; footing ek baar me poori.',
      ],
      [
        'Vibration (compaction)',
        'Needle seedhi daal kar dheere nikalwao, column ke paas bhi.',
        'Lagbhag 450 mm ki doori par, bulbule rukne tak; needle se maal na khiskao.',
      ],
      [
        'Cube sample lena',
        'Beech ki dhalai se 150 mm ke cube bharo aur number likho.',
        '5 cum tak 1, 15 tak 2, 30 tak 3 sample; har sample me 3 cube (IS 456).',
      ],
      [
        'Column bar apni jagah',
        'Concrete geela rehte dori aur sahul se pinjra dobara dekho.',
        'Centre ±5 mm; column ke neeche ki satah khurdari chhodo.',
      ],
    ],
    after: [
      [
        'Tarai (curing)',
        'Geeli bori se dhakwao aur din me 3 baar nami dekho.',
        'OPC me 7 din, PPC me 10 din lagataar (IS 456).',
      ],
      [
        'Honeycomb (jaali) ki jaanch',
        'Bharai se pehle chaaron side dekho aur photo lo.',
        'Khula sariya nahi; repair sirf engineer ko dikha kar.',
      ],
      [
        'Cube ka result',
        '7 aur 28 din ki lab report cube register me likho.',
        '7 din par lagbhag 65%; 28 din par IS 456 ke acceptance me pass.',
      ],
    ],
  },
};

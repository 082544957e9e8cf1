/*
 * Covers a roof or floor slab in three constant checklists for formwork, reinforcement and
 * concrete, each with the advanced level only. Control passes between them through approvals:
 * steel starts after the formwork level has passed, and concrete waits for signatures on steel,
 * formwork, electrical and plumbing. The formwork list then finishes last in part, since removing
 * props depends on the pour date and the 7-day cube report. Readers must allow for a missing basic
 * level and, for the steel, a missing after stage.
 */
import type { Points } from './points';

/**
 * Oil goes on before the bars are laid, because oil on steel weakens its bond with concrete. Prop
 * removal depends on span and cement: with OPC a 4 m span waits 7 days and a 5 m span 14, since
 * the longer time starts above 4.5 m, while PPC or cold weather needs more. Props are also
 * required below a young slab that carries the staging, as it cannot yet take the load alone.
 */
export const slabShuttering: Points = {
  advanced: {
    before: [
      [
        'Staging ka base',
        'Prop ke neeche ki kutai, takhte aur neeche ki slab ki umar dekho.',
        'Base na dhanse; kachchi slab ke neeche bhi prop hon (IS 14687).',
      ],
      [
        'Plate aur prop ki haalat',
        'Plate ka tedhapan aur prop ke pin aur choodi dekho.',
        'Seedhe aur saaf; pin ki jagah sariya ka tukda nahi.',
      ],
    ],
    during: [
      [
        'Slab bottom ka level',
        'Har panel ke kono aur beech me auto level se reading lo.',
        'Drawing se ±5 mm; sunk hissa apne level par.',
      ],
      [
        'Prop ki doori aur bracing',
        'Doori naapo, sahul dekho aur har prop hila kar dekho.',
        'Staging design jitni, aam taur par 1 m tak; dono disha me bracing.',
      ],
      [
        'Naap, kinara aur cut-out',
        'Panel ke diagonal, side patti ki oonchai aur cut-out naapo.',
        'Naap ±10 mm; side patti slab ki poori motai jitni.',
      ],
      [
        'Gap band aur tel',
        'Neeche se roshni dekho; upar tape aur tel dekho.',
        'Koi khula gap nahi; tel sariya bichhne se pehle lage.',
      ],
    ],
    after: [
      [
        'Shuttering kholne ka samay',
        'Span aur dhalai ki tareekh dekh kar likhit anumati do.',
        'OPC me prop 4.5 m span tak 7 din, usse upar 14 din; PPC ya thand me zyada (CPWD Specifications, RCC Work).',
      ],
    ],
  },
};

/**
 * There is no after stage, which the optional field in Stages permits; the approval of this steel
 * is picked up by the first point of the concrete list. Spacing is measured over ten gaps to even
 * out single errors: at 150 mm the ten should span 1500 mm. Short-span bars go lowest because that
 * gives them the greater effective depth in the direction carrying more load. The mesh is checked
 * again after the electrician, whose conduits can shift or cut bars already passed.
 */
export const slabSteel: Points = {
  advanced: {
    before: [
      [
        'Drawing aur spacing ke nishan',
        'Har panel ki main disha padho aur chalk ke nishan naapo.',
        'Latest drawing jaise; shuttering ka level pass ho chuka ho.',
      ],
      [
        'Sariya ka grade aur safai',
        'Grade ki chhaap, certificate, jung aur tel dekho.',
        'Grade drawing jaisa (IS 1786); bar seedhe aur saaf.',
      ],
    ],
    during: [
      [
        'Main aur distribution bar',
        'Har panel me dia dekho aur 10 khaanon ki lambai naapo.',
        'Spacing ±10 mm, ginti poori; chhote span ke bar sabse neeche.',
      ],
      [
        'Crank aur top extra bar',
        'Support se crank ki doori aur top bar ki lambai naapo.',
        'Drawing jitni; cantilever ke main bar upar aur peechhe poore anchored.',
      ],
      [
        'Chair (ghodi)',
        'Upar ke sariye par pair rakh kar oonchai dekho.',
        'Lagbhag 1 chair prati sqm; top bar 10 mm se zyada na dabe.',
      ],
      [
        'Cover block (gutka)',
        'Jaali ke neeche block ki motai aur doori naapo.',
        'Drawing jitna, aam taur par 20 mm; block 1 m tak ki doori par (IS 456).',
      ],
      [
        'Lap aur cut-out ke bar',
        'Lap, beam me gaye sire aur cut-out ke kinare dekho.',
        'Lap drawing jitne aur aage-peeche; har cut-out par extra bar.',
      ],
      [
        'Conduit aur fan box',
        'Electrician ke baad poori jaali dobara dekho.',
        'Conduit neeche ki jaali ke upar, guchchhe me nahi; koi bar kata ya khiska na ho.',
      ],
    ],
  },
};

/**
 * Thickness is measured in wet concrete, while it can still be corrected: a 125 mm slab passes
 * from 120 to 135 mm. Sample counts step up with volume, so 20 cum is over 15 but within 30 and
 * needs 3 samples. An open edge must receive fresh concrete before it sets, or a cold joint forms,
 * which is why labour, material and a spare vibrator are counted beforehand. The 7-day cube report
 * is wanted before props come out, linking this list to the last point of the formwork one.
 */
export const slabConcrete: Points = {
  advanced: {
    before: [
      [
        'Pour card aur services',
        'Steel, shuttering, electrical aur plumbing ke sign dekho.',
        'Chaaron approved; deck dhula hua aur saaf.',
      ],
      [
        'Maal, machine aur mausam',
        'Quantity, labour, vibrator, light aur tirpal gino.',
        'Poori slab ek baar me ho sake; ek vibrator spare.',
      ],
      [
        'Motai ke nishan aur raasta',
        'Column ke bar par level lagao; chalne ke takhte bichhwao.',
        'Nishan ±5 mm; log aur pump ka pipe sariye par na tikein.',
      ],
    ],
    during: [
      [
        'Slump aur cube',
        'Har gaadi ka challan aur slump dekho; cube bharo.',
        'Upar se paani nahi; 15 cum tak 2, 30 tak 3, 50 tak 4 sample (IS 456).',
      ],
      [
        'Lagataar dhalai',
        'Pehle beam, phir slab bharwao; khule kinare ka samay dekho.',
        'Kinara jamne se pehle agla maal aaye; ek jagah dher na lage.',
      ],
      [
        'Slab ki motai',
        'Har panel me gauge rod daal kar 5 jagah naapo.',
        'Drawing se -5 / +10 mm ke andar.',
      ],
      [
        'Vibration aur finishing',
        'Vibrator ke baad fanti chalwao; sookhne se pehle gurmala.',
        '3 m fanti me 6 mm tak gap; upar sookha cement na chhidko.',
      ],
      [
        'Neeche shuttering par nazar',
        'Ek carpenter surakshit jagah se prop aur leak dekhta rahe.',
        'Prop dhanse ya plate jhuke to dhalai turant roko.',
      ],
    ],
    after: [
      [
        'Kyari bana kar tarai',
        'Satah sakht hote hi dhako; agle din kyari me paani bharo.',
        'OPC me 7, PPC me 10 din; garam sookhe mausam me 10 aur 14 din (IS 456).',
      ],
      [
        'Crack, leak aur bhaar',
        'Paani bhari slab ko neeche se dekho; upar rakha maal dekho.',
        'Tapkan ya crack engineer ko batao; 24 ghante koi na chale, kachchi slab par dher nahi.',
      ],
      [
        'Cube ka result',
        'Prop hatane se pehle 7 din ki, phir 28 din ki report dekho.',
        '7 din par lagbhag 65%; 28 din par IS 456 ke acceptance me pass.',
      ],
    ],
  },
};

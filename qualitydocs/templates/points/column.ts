/*
 * Holds three checklists for reinforced concrete columns: formwork, steel and pouring. They are
 * linked by their content, not by code: the box may close only once the steel has passed, and the
 * pouring list opens by asking for approval of both. Each point gives a title, the check and the
 * acceptance limit, in that order. All three fill in just the advanced level, and the formwork and
 * steel lists have no after stage, so whatever reads a Points value must cope with an absent level
 * or stage. The plumb limit of 5 mm in 3 m is written in both the formwork and pouring lists and
 * should stay equal.
 */
import type { Points } from './points';

/**
 * The size tolerance is lopsided: a 300 mm side passes from 294 to 312 mm, so a column may run
 * slightly large but hardly small. Both diagonals are measured because four correct sides can
 * still form a skewed box. Plumb is taken on two adjoining sides since each one reveals lean in a
 * single direction. Clamps may be 600 mm apart at most and sit closer near the bottom, where wet
 * concrete presses hardest. Steel approval is placed before closing the box because the bars are
 * hard to reach afterwards. The level mark set here, within ±5 mm, is what the pour later stops
 * at.
 */
export const columnShuttering: Points = {
  advanced: {
    before: [
      [
        'Starter (thesi) ki jagah',
        'Grid ki dori se starter ka centre, size aur guniya milao.',
        'Centre ±5 mm; lambi side ki disha drawing jaisi.',
      ],
      [
        'Farma saaf aur tel laga',
        'Plate ki satah aur kinare dekho; steel ka approval poochho.',
        'Seedhi, saaf plate par patla tel; steel pass hone ke baad hi box band ho.',
      ],
    ],
    during: [
      [
        'Column ka naap (size)',
        'Upar se andar ka naap aur dono diagonal lo.',
        'Drawing se +12 / -6 mm ke andar (IS 456).',
      ],
      [
        'Sahul (plumb) aur line',
        'Do lagti side par sahul latkao; poori row par dori kheencho.',
        '3 m oonchai me 5 mm se zyada bahar na ho.',
      ],
      [
        'Shikanja aur support',
        'Clamp ki doori naapo aur tirchhe prop hila kar dekho.',
        'Clamp 600 mm tak, neeche aur paas; dono disha me prop (IS 14687).',
      ],
      [
        'Joint aur dhalai ka level',
        'Kono aur tale ka gap dekho; top level ka nishan lagao.',
        'Slurry ka raasta na ho (CPWD Specifications, RCC Work); nishan ±5 mm.',
      ],
    ],
  },
};

/**
 * Several limits are rules to work out for each bar. A hook end is 8 x dia but at least 75 mm: an
 * 8 mm ring gives 64, so 75 applies, while a 10 mm ring gives 80. A typical lap of 50 x dia is 800
 * mm for a 16 mm bar, and in a 3 m clear height the middle half runs from 0.75 to 2.25 m. A
 * displaced bar bent at 1:6 needs at least 150 mm of length to shift 25 mm. Cover of 40 mm with
 * +10 / -0 passes from 40 to 50, never below. Drawing values take priority where the text names
 * them.
 */
export const columnSteel: Points = {
  advanced: {
    before: [
      [
        'Column schedule se milaan',
        'Column number dekh kar is floor ka grade, dia aur ginti padho.',
        'Latest drawing ho; steel ka test certificate ho (IS 1786).',
      ],
      [
        'Neeche ke bar (dowel)',
        'Nikle bar ki lambai, jagah aur safai dekho.',
        'Poore lap jitne lambe; khiske bar ka mod 1:6 se tez na ho.',
      ],
      [
        'Ring ka naap aur hook',
        'Pehli bani ring ka bahari naap aur hook naapo.',
        'Naap ±5 mm; hook 135°, sira 8 x dia aur kam se kam 75 mm, ya drawing jitna.',
      ],
    ],
    during: [
      [
        'Main bar ki ginti aur dia',
        'Har face ke bar gino aur vernier se dia naapo.',
        'Drawing jaise; kam se kam 4 bar (gol me 6), 12 mm se patle nahi (IS 456).',
      ],
      [
        'Lap ki lambai aur jagah',
        'Har lap naapo aur farsh se uski oonchai dekho.',
        'Drawing jitna (aam taur par 50 x dia); beech ki aadhi oonchai me; ek jagah 50% tak (IS 13920).',
      ],
      [
        'Ring ki spacing',
        'Siron par, lap me aur beech me ring ki doori naapo.',
        'Drawing se ±10 mm; confining zone aur lap me 100 mm tak; hook ke kone badalte hue.',
      ],
      [
        'Beam joint me ring',
        'Beam ki gehrai ke andar column ki ring gino.',
        'Joint me bhi drawing ki spacing par ring ho; ek bhi na chhoote.',
      ],
      [
        'Cover aur seedhapan',
        'Chaaron face par cover block dekho aur sahul lagao.',
        'Main bar par kam se kam 40 mm cover, +10 / -0 mm (IS 456).',
      ],
    ],
  },
};

/**
 * Plumb is checked before the pour and again as soon as the box is full, because the form can move
 * under load and can be corrected only until the concrete sets. The needle goes 100 mm into the
 * layer below so that layers of up to 300 mm knit together without a cold joint. A free fall above
 * 1.5 m separates stone from mortar, so a 3 m column needs a pipe, chute or side opening. Forms
 * filled at 18:00 may open from 10:00 next day at the earliest, 16 hours later. Writing the column
 * number on the cubes ties the 28 day result to its member.
 */
export const columnConcrete: Points = {
  advanced: {
    before: [
      [
        'Pour card aur sahul',
        'Steel aur shuttering ke sign dekho; sahul ek baar phir lo.',
        'Dono approved; 3 m me 5 mm ke andar.',
      ],
      [
        'Purane joint ki taiyari',
        'Neeche ka concrete khurdara karwa kar paani se dhulwao.',
        'Gitti dikhe; satah nam ho, burada ya khada paani nahi (IS 456).',
      ],
      [
        'Grade aur saadhan',
        'Column ka grade drawing se milao; needle aur paad dekho.',
        'Grade slab se alag ho sakta hai; needle tale tak pahunche; ek vibrator spare.',
      ],
    ],
    during: [
      [
        'Slump aur cube',
        'Pehle batch par slump lo aur cube bhar kar column number likho.',
        'Slump 75 se 100 mm ya design jitna; har shift me kam se kam 1 sample.',
      ],
      [
        'Girne ki oonchai',
        'Oonche column me pipe, chute ya side ki khidki dekho.',
        'Concrete 1.5 m se zyada khula na gire (IS 456).',
      ],
      [
        'Layer aur vibration',
        'Har layer me needle chalwao aur farma bahar se thoko.',
        'Layer 300 mm tak; needle pichhli layer me 100 mm jaye.',
      ],
      [
        'Leak aur top level',
        'Dhalai me joint dekho; bharte hi sahul aur level lo.',
        'Slurry na bahe; concrete nishan par ±10 mm ruke.',
      ],
    ],
    after: [
      [
        'Farma kholna (de-shuttering)',
        'Dhalai ka samay dekh kar bina jhatke ke khulwao.',
        '16 se 24 ghante ke baad; kone na tootein (IS 456).',
      ],
      [
        'Satah aur honeycomb',
        'Chaaron face, khaas kar tala aur kone, dekh kar photo lo.',
        'Honeycomb engineer ko dikhaye bina masale se na dhake.',
      ],
      [
        'Bori lapet kar tarai',
        'Poori oonchai par geeli bori aur likhi tareekh dekho.',
        'OPC me 7, PPC me 10 din; bori sookhe nahi (CPWD Specifications, RCC Work).',
      ],
      [
        'Naap aur cube result',
        'Size aur sahul naapo; lab report register me likho.',
        'Size +12 / -6 mm; 28 din ka result IS 456 me pass.',
      ],
    ],
  },
};

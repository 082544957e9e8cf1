/*
 * Holds the points to check on a beam, as plain data for its shuttering, its steel and its
 * casting. Each point is a tuple in fixed order: what is checked, how to check it, and what is
 * acceptable. `builtIn.ts` reads them by position and turns each constant into a template of its
 * own in the beam group. None has a `basic` set, so these templates carry the advanced points
 * alone.
 */
import type { Points } from './points';

/**
 * Nine points: two before, five during and two after the work. The camber rule gives a 6 m span
 * without a figure on the drawing 6000 / 250 = 24 mm in the middle. The size limits are uneven: a
 * width drawn as 230 mm passes from 224 to 242 mm. For the props the span decides: with OPC a 6 m
 * beam waits 14 days, a 7 m one 21.
 */
export const beamShuttering: Points = {
  advanced: {
    before: [
      [
        'Beam bottom ka level',
        'Column par level line se har beam ka bottom mark karo.',
        'Drawing ke level se ±5 mm ke andar.',
      ],
      [
        'Prop aur unka base',
        'Prop, pin aur jack dekho; neeche ki zameen jaancho.',
        'Seedhe, saabut prop sole plate par; eent ki dheri par nahi (IS 14687).',
      ],
    ],
    during: [
      [
        'Chaudai aur gehrai',
        'Dono siron aur beech me andar ka naap lo.',
        'Drawing se +12 / -6 mm ke andar (IS 456).',
      ],
      [
        'Line aur side ka sahul',
        'Column se column dori kheencho aur side par sahul lagao.',
        'Line se 5 mm tak; side clamp se kasi ho.',
      ],
      [
        'Prop ki doori aur bracing',
        'Prop ki doori naapo aur har ek ko hila kar dekho.',
        'Staging design jitni, aam taur par 900 mm tak; dono disha me bracing.',
      ],
      [
        'Camber (beech ka uthaav)',
        'Lambi beam ke beech aur cantilever ke sire par level lo.',
        'Drawing jitna; na likha ho to span ka 1/250 (CPWD Specifications, RCC Work).',
      ],
      [
        'Joint band aur tel',
        'Beam-column ke milan aur bottom ke joint dekho.',
        'Gap band hon; tel sariya rakhne se pehle lage.',
      ],
    ],
    after: [
      [
        'Side kholne ka samay',
        'Dhalai ka samay dekho; side kholte waqt prop na chhedo.',
        '16 se 24 ghante ke baad; kinare saabut.',
      ],
      [
        'Prop hatane ka samay',
        'Span aur tareekh dekho; beech se siron ki taraf khulwao.',
        'OPC me 6 m tak 14 din, usse upar 21 din (IS 456); cantilever engineer ke kehne par, khule sire se.',
      ],
    ],
  },
};

/**
 * Eight points and no `after` stage, so the template ends with the section for during the work.
 * Some limits depend on the beam and have to be worked out on site: laps keep twice the depth away
 * from the column face, which is 900 mm for a beam 450 mm deep, and the anchorage of a 16 mm bar
 * is Ld plus 160 mm.
 */
export const beamSteel: Points = {
  advanced: {
    before: [
      [
        'Beam schedule aur BBS',
        'Beam number se kate hue bar ka dia, lambai aur mod milao.',
        'Latest drawing jaise; grade ka certificate ho (IS 1786).',
      ],
      [
        'Sariya aur ring ki haalat',
        'Jung aur tel dekho; ek ring ka naap aur hook naapo.',
        'Bar saaf; ring ±5 mm; hook 135° par mude (IS 13920).',
      ],
    ],
    during: [
      [
        'Upar-neeche ke main bar',
        'Support aur beech me bar gino aur dia naapo.',
        'Drawing jaise; do layer ke beech spacer bar ho.',
      ],
      [
        'Extra bar ki lambai',
        'Support ke face se extra top bar, aur beech ke bottom bar naapo.',
        'Drawing se chhote na hon; cantilever ke main bar upar hon.',
      ],
      [
        'Column me anchorage',
        'Aakhri support me bar ka seedha hissa aur L naapo.',
        'Drawing jitna, Ld + 10 x dia (IS 13920); bar column ke bar ke andar se jayein.',
      ],
      [
        'Lap ki jagah',
        'Har lap ki lambai aur support se doori naapo.',
        'Drawing jitna; joint me ya column face se 2 x gehrai ke andar nahi; ek jagah 50% tak.',
      ],
      [
        'Ring (stirrup) ki spacing',
        'Dono siron aur beech me ring ki doori naapo.',
        'Pehli ring face se 50 mm ke andar; baaki drawing se ±10 mm.',
      ],
      [
        'Cover aur sleeve',
        'Neeche aur dono side ke cover block aur pipe sleeve dekho.',
        'Cover drawing jitna, kam se kam 25 mm; sleeve ke liye koi bar na kate.',
      ],
    ],
  },
};

/**
 * Ten points, the last of which ties in with the shuttering list: the 7-day cube report is to be
 * seen before the props go, and their shortest wait there is 14 days, so it can be at hand in
 * time. About 65% at 7 days means some 13 N/mm² for M20. With layers of up to 300 mm, a beam 600
 * mm deep takes at least two.
 */
export const beamConcrete: Points = {
  advanced: {
    before: [
      [
        'Pour card aur support',
        'Steel aur shuttering ke sign dekho; neeche jaakar prop jaancho.',
        'Dono approved; koi prop ya clamp dheela na ho.',
      ],
      [
        'Beam ke andar safai',
        'Torch se tala aur column ka top dekho, paani se dhulwao.',
        'Burada, taar ke tukde ya khada paani na ho.',
      ],
      [
        'Grade aur dhalai ka kram',
        'Mix ko drawing se milao; kram aur rukne ki jagah tay karo.',
        'M20 se kam nahi; ghane sariye ke liye 25 mm needle maujood.',
      ],
    ],
    during: [
      [
        'Slump aur cube',
        'Har gaadi ya har ghante slump lo aur cube bharo.',
        'Slump mix design jitna; sample IS 456 ki ginti se.',
      ],
      [
        'Layer me bharna',
        'Gehri beam ko ek sire se layer me bharwao.',
        'Layer 300 mm tak; agli layer pichhli ke jamne se pehle.',
      ],
      [
        'Junction par vibration',
        'Beam-column joint me patli needle chalwao aur side thoko.',
        'Maal tale tak pahunche; needle sariye par na tike.',
      ],
      [
        'Construction joint (jod)',
        'Rukna pade to khada stopper lagwa kar jagah note karo.',
        'Sirf designer ki tay jagah par, support ke paas nahi (CPWD Specifications, RCC Work).',
      ],
    ],
    after: [
      [
        'Tarai (curing)',
        'Side khulne ke baad side aur tale ki nami bhi dekho.',
        'OPC me 7 din, PPC me 10 din lagataar (IS 456).',
      ],
      [
        'Honeycomb, crack aur jhukav',
        'Tala aur junction dekho; prop hatne par dori se jhukav naapo.',
        'Khula sariya nahi; crack ya dikhne wala jhukav turant designer ko batao.',
      ],
      [
        'Cube ka result',
        'Prop hatane se pehle 7 din ki, phir 28 din ki report dekho.',
        '7 din par lagbhag 65%; 28 din par IS 456 ke acceptance me pass.',
      ],
    ],
  },
};

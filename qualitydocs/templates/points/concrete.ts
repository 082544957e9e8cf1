/*
 * Holds the general concreting checklist, covering work from checking materials to recording cube
 * results. Unlike a list built from title, check and limit, each point here is one plain sentence
 * describing the finished state, so it can be answered yes or no. The same Points type accepts
 * both forms, which means code that reads these values must handle a string as well as a
 * three-part row. The advanced level goes into figures and standards, while basic keeps the same
 * three stages in a few lines without most of the numbers.
 */
import type { Points } from './points';

/**
 * The capital prefixes in the advanced before stage are part of the text, not a field, so a new
 * point needs the exact prefix and should sit beside its group. Cube samples go by volume bands: a
 * 12 cum pour is over 5 but within 15, so it needs 2. A water-cement ratio of 0.55 allows 27.5
 * litres for 50 kg of cement. Prop removal depends on span: a 4 m slab waits 7 days and a 5 m slab
 * 14, while a 5 m beam waits 14 and a 7 m beam 21. Side forms come off far sooner because they
 * carry no member weight.
 */
export const concrete: Points = {
  advanced: {
    before: [
      'MATERIAL: Cement ISI mark aur sahi grade ka hai, 3 mahine se purana nahi, aur sookhe godown me farsh se upar rakha hai.',
      'MATERIAL: Ret saaf aur sahi zone ki hai (IS 383); jar test me silt 8% se kam aayi hai.',
      'MATERIAL: Gitti sakht, graded aur dhool ke bina hai; size drawing jaisa hai (RCC me aam taur par 20 mm).',
      'MATERIAL: Paani saaf hai aur pH 6 se kam nahi; admixture approved hai aur expire nahi hua (IS 9103).',
      'SHUTTERING: Line, level aur sahul sahi hai; andar ka naap drawing se +12 / -6 mm ke andar hai.',
      'SHUTTERING: Props seedhe hain, pakke base par khade hain aur dono disha me bracing lagi hai.',
      'SHUTTERING: Saare joint band hain, slurry nikalne ki koi jagah nahi hai.',
      'SHUTTERING: Plate saaf hain aur sariya rakhne se pehle release oil lag chuka hai.',
      'REINFORCEMENT: Sariya ka grade, dia, ginti aur spacing drawing aur BBS se mil gaye hain; test certificate hai (IS 1786).',
      'REINFORCEMENT: Sariya par papdi wali jung, tel, paint ya mitti nahi hai.',
      'REINFORCEMENT: Lap aur anchorage drawing jitne hain; lap ek hi jagah nahi, aage-peeche hain.',
      'REINFORCEMENT: Cover block aur chair lage hain; cover drawing jitna hai (kam se kam slab 20, beam 25, column 40, footing 50 mm).',
      'PRE-CONCRETING: Conduit, sleeve aur insert apni jagah bandhe hain; electrician aur plumber ne haan kar di hai.',
      'PRE-CONCRETING: Mix design approved hai (RCC me kam se kam M20) aur poori dhalai ka maal site par hai.',
      'PRE-CONCRETING: Mixer, vibrator, ek spare vibrator, cube mould, light aur tirpal taiyar hain.',
      'PRE-CONCRETING: Shuttering andar se dhuli hai, top level marked hai aur pour card par engineer ke sign hain.',
    ],
    during: [
      'Har batch wazan ya farme se naapa gaya aur kam se kam 2 minute mix hua; RMC ke challan par grade aur samay dekha gaya.',
      'Paani mix design jitna hi dala gaya (M20 RCC me w/c 0.55 tak); baad me paani nahi milaya gaya.',
      'Slump test hua aur mix design ki range me aaya (haath se 50-100 mm, pump se 75-100 mm ya design ke anusaar).',
      'Concrete 1.5 m se upar se nahi giraya gaya aur jamna shuru hone se pehle apni jagah pahunch gaya.',
      'Har layer me needle vibrator seedha chala; sariya aur cover block apni jagah se nahi hile.',
      'Cube IS 456 ke anusaar bhare gaye (5 cum tak 1 sample, 15 tak 2, 30 tak 3, 50 tak 4) aur un par tareekh likhi hai.',
      'Construction joint pehle se tay jagah par hi chhoda gaya; purani satah khurdari, saaf aur nam ki gayi.',
    ],
    after: [
      'Satah sakht hote hi tarai shuru hui aur OPC me 7 din, PPC me 10 din chali (garam sookhe mausam me 10 aur 14 din).',
      'Khadi shuttering 16-24 ghante ke baad kholi gayi; kinare aur kone nahi toote.',
      'Props samay se pehle nahi hate: OPC me slab 4.5 m tak 7 din, usse badi 14 din; beam 6 m tak 14 din, usse badi 21 din.',
      'Honeycomb ya khula sariya nahi hai; jo mila, engineer ko dikha kar approved tareeke se repair hua.',
      'Member ka size, level aur sahul naapa gaya aur drawing se mil gaya.',
      '7 aur 28 din ke cube result register me likhe hain; 28 din ka result IS 456 ke acceptance me pass hai.',
      'Dhalai ki tareekh member par likhi hai; quantity aur cement ki khapat record ho gayi hai.',
    ],
  },
  basic: {
    before: [
      'Cement taaza hai; ret, gitti aur paani saaf hain aur poori dhalai ke liye kaafi hain.',
      'Shuttering mazboot, level me aur bina gap ke hai.',
      'Sariya nakshe jaisa bandha hai, cover block lage hain aur engineer ne dekh liya hai.',
    ],
    during: [
      'Maal farme se naap kar mixer me bana; upar se extra paani nahi dala.',
      'Har jagah vibrator chala, kono aur joint me bhi.',
      'Test ke cube bhare gaye aur un par tareekh likhi gayi.',
    ],
    after: [
      'Tarai kam se kam 7 din (PPC me 10 din) bina naaga hui.',
      'Shuttering engineer ke kehne par hi khuli; koi jaali (honeycomb) ya khula sariya nahi hai.',
    ],
  },
};

/*
 * Holds the site checklist for brick masonry as one typed constant, worded in Hindi in Latin
 * letters. Points are grouped first by depth, a long advanced list and a shorter basic one, and
 * then by stage of work: before, during and after laying. Each point is three strings in a fixed
 * order: a short title, the action that checks it, and the limit to be met. The type import
 * vanishes on compilation and serves only to check the object's shape. Since position alone
 * carries the meaning, swapping two strings in a row would still give valid strings but turn a
 * limit into an instruction.
 */
import type { Points } from './points';

/**
 * The size limits apply to twenty bricks in a line, not one: 20 x 230 = 4600 mm, where ±80
 * averages ±4 mm a brick. Absorption is relative to dry weight, so five bricks weighing 15 kg dry
 * may reach 18 kg at 20%. Mortar follows wall thickness, 1:6 for 230 mm and 1:4 for 115 mm, which
 * basic restates as 9 inch and 4.5 inch. The 10 mm joint, 1 m a day, 6 mm plumb and 7 day curing
 * limits occur in both levels, so change them together. Raking opens the after stage because it
 * needs mortar that is still soft.
 */
export const brickwork: Points = {
  advanced: {
    before: [
      [
        'Eent ki quality (bricks)',
        'Do eent takra kar awaaz suno; rang, kinare aur lot ki test report dekho.',
        'Khanakti awaaz, ek jaisa rang; strength item ki class jitni, 3.5 N/sq mm se kam kabhi nahi (IS 1077).',
      ],
      [
        'Eent ka size',
        '20 eent line me rakh kar kul lambai, chaudai aur oonchai naapo.',
        '230 x 110 x 70 ki 20 eent: 4600 ±80, 2200 ±40 aur 1400 ±40 mm (IS 1077).',
      ],
      [
        'Paani sokhna aur shora',
        '5 sookhi eent tolo, 24 ghante dubo kar phir tolo; sookhne par safed daag dekho.',
        'Wazan 20% se zyada na badhe; shora "moderate" se zyada na ho (IS 3495).',
      ],
      [
        'Eent bhigona (soaking)',
        'Lagane se pehle ek eent tod kar andar ki nami dekho.',
        'Paani poori gehrai tak pahunche, satah par na tapke (CPWD Specifications, Masonry Work).',
      ],
      [
        'Ret aur cement',
        'Ret ka jar test karo; cement ki tareekh aur gaanth dekho.',
        'Silt 8% tak; ret chhani hui; cement 3 mahine se purana na ho.',
      ],
      [
        'Deewar ka layout',
        'Pehla radda sookha rakh kar kamre ka naap, diagonal aur darwaze milao.',
        'Kamre ka naap ±5 mm; diagonal me fark 10 mm tak.',
      ],
      [
        'Base aur column ki taiyari',
        'Farsh ki safai, column ki tanchai aur plinth par DPC dekho.',
        'Base saaf aur nam; chinai se lagne wali RCC satah khurdari ho.',
      ],
    ],
    during: [
      [
        'Masale ka anupaat (mortar)',
        'Farme se naap dekho; masala pakke platform ya mixer me banwao.',
        'Drawing jaisa; aam taur par 230 mm deewar me 1:6, 115 mm me 1:4.',
      ],
      [
        'Masala taaza hai',
        'Paani milane ka samay note karo aur bacha masala dekho.',
        '30 minute ke andar lag jaye (CPWD Specifications, Mortars).',
      ],
      [
        'Bond (chaal)',
        'Lagataar raddon ke khade joint aur kone dekho.',
        'English bond, aadhi eent me stretcher; khade joint ek line me na aayein (IS 2212).',
      ],
      [
        'Joint ki motai',
        'Kai jagah joint naapo; ek eent utha kar bharai dekho.',
        '10 mm tak, masale se poore bhare (CPWD Specifications, Masonry Work).',
      ],
      [
        'Frog upar ki taraf',
        'Chalte radde me eent ka gaddha (frog) dekho.',
        'Frog upar aur masale se bhara ho; tukde sirf bond poora karne ko lagein.',
      ],
      [
        'Sahul (plumb)',
        'Har 3-4 radde par kono aur jamb par sahul latkao.',
        '3 m oonchai me 6 mm se zyada bahar na ho (IS 1905).',
      ],
      [
        'Line aur level',
        'Har radde par dori baandho; sill aur lintel par level pipe lagao.',
        'Radda 12 m lambai tak 6 mm se zyada level se bahar na ho.',
      ],
      [
        'Ek din ki oonchai',
        'Subah aur shaam deewar ki oonchai naapo; adhoora sira dekho.',
        'Din me 1 m tak; adhoora sira 45° tak seedhidaar (CPWD Specifications, Masonry Work).',
      ],
      [
        'Aadhi eent ki deewar me sariya',
        '115 mm deewar me sariya ya RCC patti ke radde gino.',
        'Har teesre radde me 6 mm ke 2 sariye, ya drawing ki RCC patti.',
      ],
      [
        'Opening aur lintel',
        'Darwaze-khidki ka naap, sill level aur lintel ki bearing naapo.',
        'Opening ±5 mm; bearing drawing jitni, dono taraf kam se kam 150 mm.',
      ],
    ],
    after: [
      [
        'Joint ki khurchai (raking)',
        'Usi din, masala naram rehte, joint khurchwa kar gehrai dekho.',
        'Plaster wali deewar me 12 se 15 mm gehre; satah saaf.',
      ],
      [
        'Tarai (curing)',
        'Deewar par tareekh likho; dono taraf ki nami din me 3 baar dekho.',
        'Kam se kam 7 din lagataar nam (CPWD Specifications, Masonry Work).',
      ],
      [
        'Beam ke neeche packing',
        'Aakhri radde aur beam ke beech torch se gap dekho.',
        'Gap masale se thoons kar bhara ho; aar-paar roshni na dikhe.',
      ],
      [
        'Deewar ki satah aur guniya',
        '2 m fanti aadi-tirchhi rakho aur kono me guniya lagao.',
        'Fanti ke neeche 5 mm tak gap; kone 90° par.',
      ],
      [
        'Paad ke chhed aur naap',
        'Paad (scaffold) ke chhed dekho; opening ghata kar naap likho.',
        'Saare chhed concrete se bhare hon; naap plaster se pehle sign ho.',
      ],
    ],
  },
  basic: {
    before: [
      [
        'Eent pakki hai',
        'Do eent takrao aur ek ko 1 m se zameen par girao.',
        'Khanakti awaaz aaye aur eent na toote.',
      ],
      [
        'Eent bheegi hui',
        'Lagane se pehle ek eent tod kar andar dekho.',
        'Andar tak geeli ho; sookhi eent na lage.',
      ],
      [
        'Ret aur cement theek',
        'Ret chhanwao aur cement ke bag me gaanth dekho.',
        'Ret me mitti nahi; cement 3 mahine ke andar ka.',
      ],
      [
        'Pehla radda nakshe se',
        'Kamre ka naap, guniya aur darwaze ki jagah milao.',
        'Naap me 5 mm se zyada fark nahi.',
      ],
    ],
    during: [
      [
        'Masala naap kar',
        'Cement aur ret farme se napwao, thoda-thoda banwao.',
        '9 inch me 1:6, 4.5 inch me 1:4; 30 minute me khatam.',
      ],
      [
        'Deewar sahul me',
        'Har 3-4 radde par dono siron par sahul latkao.',
        'Poori oonchai me 6 mm se zyada fark nahi.',
      ],
      [
        'Radda dori me',
        'Har radde par dori bandhwao aur level dekho.',
        'Radda seedha; khade joint ek ke upar ek nahi.',
      ],
      [
        'Joint poore bhare',
        'Aade aur khade joint me karni daal kar dekho.',
        '10 mm tak mote; koi joint khaali nahi.',
      ],
      [
        'Din me ek meter',
        'Shaam ko aaj ki chinai ki oonchai naapo.',
        '1 m se zyada nahi (CPWD Specifications, Masonry Work).',
      ],
    ],
    after: [
      [
        'Saat din tarai',
        'Deewar par tareekh likho aur dono taraf paani dalwao.',
        'Kam se kam 7 din, din me 3 baar.',
      ],
      [
        'Gap aur chhed band',
        'Beam ke neeche, column ke paas aur paad ke chhed dekho.',
        'Sab bhare hon; joint plaster ke liye khurche hon.',
      ],
    ],
  },
};

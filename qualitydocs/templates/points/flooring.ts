/*
 * Holds the checklist for laying floor tiles as constant data: nothing here computes anything, and
 * the text is Hindi in Latin letters. Work moves through three stages, and within a stage each
 * entry gives the point's name, then how to check it on site, then what result is accepted. The
 * advanced and basic sets stand on their own, so a limit that appears in both has to be edited in
 * both. The import is type-only and disappears when compiled, leaving this module with no runtime
 * dependency.
 */
import type { Points } from './points';

/**
 * The annotation matters: it makes the compiler read each inner array as a three-string tuple, so
 * a missing tolerance or a fourth string fails to build. Rewording a method or tolerance leaves
 * the first string, and so the picture key, unchanged. Keep the two levels in agreement when a
 * limit moves. The advanced slope of 1:60 to 1:100 means a fall of about 17 to 10 mm per metre,
 * and the basic set asks for at least 10 mm in 1 m, the flat end of that range. Both levels also
 * allow a 3 mm gap under a 2 m straightedge.
 */
export const flooring: Points = {
  advanced: {
    before: [
      [
        'Tile ka lot aur shade',
        'Har box par size, shade aur batch padho; 4-5 box ki tile bichha kar dekho.',
        'Approved sample jaisi (IS 15622); ek kamre me ek hi batch.',
      ],
      [
        'Tile ka tedhapan (warpage)',
        'Do tile aamne-saamne jod kar gap dekho aur diagonal naapo.',
        'Tile na dagmagaye; kinara toota ya glaze me crack na ho.',
      ],
      [
        'Base ki safai',
        'Jama masala chhilwa kar farsh dhulwao aur thok kar dekho.',
        'Base sakht, khurdara aur nam; dhool, tel ya dheeli parat na ho.',
      ],
      [
        'Neeche ke pipe aur waterproofing',
        'Pipe ke pressure test aur ponding test ka record dekho.',
        'Dono test pass hone se pehle tile shuru na ho.',
      ],
      [
        'Floor level ka nishan (FFL)',
        'Har kamre me 1 m ki level line lagao aur darwazon se milao.',
        'Nishan ±2 mm; toilet aur balcony 10 se 20 mm neeche ya drawing jaise.',
      ],
      [
        'Layout aur starting tile',
        'Guniye me dori baandh kar dono disha me ek line sookhi bichhao.',
        'Pattern approved ho; cut tile kinare par jaye, patli patti na bache.',
      ],
      [
        'Masala ya adhesive',
        'Ret, cement ya adhesive ka type aur expiry dekho; ceramic tile bhigwao.',
        'Adhesive tile aur base ke hisaab se sahi type ka (IS 15477).',
      ],
    ],
    during: [
      [
        'Bedding ki motai',
        'Bichhe masale ka anupaat dekho aur motai scale se naapo.',
        '1:4 masala, ausat 20 mm (CPWD Specifications, Flooring); adhesive 3 se 6 mm.',
      ],
      [
        'Tile ke neeche poori pakad',
        'Har kamre me ek taazi lagi tile utha kar peechhe dekho.',
        'Slurry ya adhesive kono samet poori peeth par laga ho.',
      ],
      [
        'Joint ki line aur chaudai',
        'Spacer dekho aur joint par dori kheencho.',
        'Joint ek barabar, approved chaudai ke; 3 m me line 2 mm se zyada na bhatke.',
      ],
      [
        'Farsh ka level',
        '2 m fanti aur spirit level dono disha me rakho.',
        'Fanti ke neeche 3 mm se bada gap na ho (IS 1443).',
      ],
      [
        'Tile ke kinare (lippage)',
        'Joint ke upar sikka ya steel scale sarka kar dekho.',
        'Paas ki do tile me 1 mm se zyada ooncha-neecha na ho.',
      ],
      [
        'Paani ka dhalan (slope)',
        'Toilet aur balcony me door ke kone se jaali tak level lo.',
        'Jaali ki taraf drawing jitna, aam taur par 1:60 se 1:100.',
      ],
      [
        'Cutting aur skirting',
        'Trap aur kono ki cutting, skirting ki oonchai aur ubhaar dekho.',
        'Machine ki saaf cutting; skirting ±2 mm aur joint farsh se milte hue.',
      ],
    ],
    after: [
      [
        'Khokhli tile (hollow sound)',
        'Har tile ke kono aur beech me lakdi ki hathodi se thoko.',
        'Khokhli awaaz wali tile nikaal kar dobara lage (CPWD Specifications, Flooring).',
      ],
      [
        'Joint bharai (grouting)',
        'Joint saaf karwa kar grout ka rang aur bharai dekho.',
        'Tile lagne ke kam se kam 24 ghante baad; koi chhed ya khaali joint nahi.',
      ],
      [
        'Tarai aur aana-jaana',
        'Kamra band karke darwaze par tareekh likho.',
        'Masale wala farsh 7 din nam (CPWD Specifications, Flooring); 48 ghante koi na chale.',
      ],
      [
        'Paani daal kar test',
        'Geele area me balti bhar paani daal kar 10 minute dekho.',
        'Saara paani jaali me jaye; kahin na ruke, kamre me na aaye.',
      ],
      [
        'Daag, scratch aur darwaze',
        'Din ki roshni me farsh dekho aur har darwaza poora kholo.',
        'Daag, chip ya shade ka fark nahi; darwaza farsh se na ragde.',
      ],
      [
        'Safai aur bachav (protection)',
        'Dhulai ke baad farsh par sheet bichhwao; spare tile gino.',
        'Tezaab na lage; painting khatam hone tak farsh dhaka rahe.',
      ],
    ],
  },
  basic: {
    before: [
      [
        'Tile ek jaisi',
        'Box par batch padho aur kuchh tile bichha kar rang milao.',
        'Ek kamre me ek batch; tooti ya tedhi tile alag.',
      ],
      [
        'Farsh saaf aur nam',
        'Jama masala chhilwao aur farsh paani se dhulwao.',
        'Dhool, tel ya dheela masala bilkul nahi.',
      ],
      [
        'Level ka nishan',
        'Level pipe se har deewar par ek hi nishan lagao.',
        'Sab kamron me nishan 2 mm ke andar mile.',
      ],
      [
        'Neeche ka kaam poora',
        'Plumber aur electrician se poochho; toilet ka leak test dekho.',
        'Test pass hone ke baad hi tile shuru ho.',
      ],
    ],
    during: [
      [
        'Masala poora bhara',
        'Ek taazi lagi tile utha kar uski peeth dekho.',
        'Poori peeth par masala ho, kone khaali nahi.',
      ],
      [
        'Joint seedhe',
        'Spacer lagwao aur dori se joint ki line dekho.',
        'Saare joint ek barabar aur ek line me.',
      ],
      [
        'Tile barabar',
        'Fanti rakho aur joint par haath pher kar dekho.',
        '2 m me 3 mm tak gap; kinara na chubhe.',
      ],
      [
        'Dhalan jaali ki taraf',
        'Bathroom aur balcony me spirit level rakh kar dekho.',
        '1 m me kam se kam 10 mm ka dhalan.',
      ],
    ],
    after: [
      [
        'Khokhli awaaz nahi',
        'Har tile ko lakdi se halka thok kar awaaz suno.',
        'Khokhli tile nikaal kar dobara lagao.',
      ],
      [
        'Joint bhare aur saaf',
        'Grout ki bharai aur tile par bache daag dekho.',
        'Koi joint khaali nahi; cement ka daag nahi.',
      ],
      [
        'Paani nahi rukta',
        'Bathroom me balti bhar paani daal kar dekho.',
        '10 minute me saara paani jaali me chala jaye.',
      ],
    ],
  },
};

/*
 * Describes how to check the plain concrete bed under a footing, from the prepared ground to the
 * measured and cured surface. It is constant data that other code can read by level and then by
 * stage, and both levels fill all three stages. The stages depend on each other: level pegs and
 * the measuring box prepared beforehand are what the thickness, finish and batching checks use
 * during the pour. The basic set repeats many of the same limits with simpler tools, such as a
 * level pipe in place of an auto level, so shared numbers live in two places.
 */
import type { Points } from './points';

/**
 * Batching goes by whole cement bags and a 35 litre box, which is why the box is measured first:
 * at 1:4:8 one bag takes 4 boxes of sand (140 litres) and 8 of aggregate (280 litres). Pegs are
 * held to ±5 mm while the finished top may be ±10 mm, leaving room for error in screeding between
 * them. Thickness limits only the shortfall, so a 100 mm bed passes at 95 mm. Cement use may fall
 * at most 2% below theory: for 50 bags, 49 is the least. Curing days and the 30-minute limit occur
 * in both levels.
 */
export const pcc: Points = {
  advanced: {
    before: [
      [
        'Base ki taiyari (tala)',
        'Tale ka level, kutai aur safai dekho; dhalai se pehle halka geela karo.',
        'Tala sakht aur nam ho; khada paani, keechad ya dheeli mitti na ho.',
      ],
      [
        'Cement ki jaanch',
        'Bag par ISI mark, grade aur packing week padho; haath daal kar gaanth dekho.',
        'Gaanth na ho; 3 mahine se purana cement dobara test ke baad hi lage.',
      ],
      [
        'Ret me silt (sand)',
        'Measuring jar me ret aur namak ka paani hila kar 3 ghante rakho.',
        'Silt ki parat 8% se zyada na ho (CPWD Specifications, Mortars).',
      ],
      [
        'Gitti (coarse aggregate)',
        'Dher se sample lekar size, chapte tukde aur dhool dekho.',
        'Saaf, sakht, graded 40 ya 20 mm, jaisa item me ho (IS 383).',
      ],
      [
        'Paani ki quality',
        'Source dekho, pH strip lagao; naye source ki lab report lo.',
        'Saaf, tel aur namak ke bina; pH 6 se kam na ho (IS 456).',
      ],
      [
        'Mix aur farma (measuring box)',
        'Drawing ka mix mixer par likhwao aur farma andar se naapo.',
        'Ek bag ka farma 35 litre; tasle se naap nahi (CPWD Specifications, Concrete Work).',
      ],
      [
        'Side shuttering (patti)',
        'Centre line se patti tak naapo aur khoonte hila kar dekho.',
        'Footing se har taraf drawing jitna bahar, aam taur par 100 se 150 mm.',
      ],
      [
        'Level ke thiye (pegs)',
        'Har 2 m par top level ke peg auto level se lagwao.',
        'Peg ka top design level se ±5 mm ke andar.',
      ],
      [
        'Mixer aur auzaar',
        'Mixer khaali chala kar dekho; durmut, fanti aur tirpal gino.',
        'Drum saaf aur chaalu; haath ki mixing sirf engineer ki anumati aur 10% extra cement se.',
      ],
    ],
    during: [
      [
        'Batching (maal ka naap)',
        'Beech-beech me ek batch ke bag aur farme khud gino.',
        'Anupaat drawing jaisa; geeli ret me bulking ka sudhaar ho.',
      ],
      [
        'Mixing ka samay',
        'Saara maal drum me jaane ke baad ghadi se samay dekho.',
        'Kam se kam 2 minute, rang ek jaisa (CPWD Specifications, Concrete Work).',
      ],
      [
        'Paani aur slump',
        'Paani naap ke dabbe se dalwao; shuru me slump cone bharo.',
        'Slump 25 se 75 mm; mixer se nikalne ke baad paani na mile (IS 456).',
      ],
      [
        'Concrete daalna (placing)',
        'Girne ki oonchai dekho; gehre pit me chute lagwao.',
        '1.5 m se upar se na gire; gitti aur masala alag na ho.',
      ],
      [
        'Mix se dhalai tak samay',
        'Paani milane se kutai poori hone tak ka samay dekho.',
        '30 minute ke andar; jamna shuru hua maal fenk do (CPWD Specifications, Concrete Work).',
      ],
      [
        'PCC ki motai (thickness)',
        'Geele concrete me sariya daal kar kam se kam 5 jagah naapo.',
        'Drawing ki motai se kahin bhi 5 mm se zyada kam na ho.',
      ],
      [
        'Kutai (compaction)',
        'Durmut ya plate vibrator kono samet poore area par chalwao.',
        'Upar masala aa jaye; ek layer 150 mm se moti na ho.',
      ],
      [
        'Upar ki satah (finish)',
        'Thiye se thiye tak fanti kheench kar lakdi ka gurmala chalwao.',
        '3 m fanti ke neeche 10 mm se bada gap na ho.',
      ],
    ],
    after: [
      [
        'Top level ki jaanch',
        'Jamne ke baad kono aur beech me auto level se reading lo.',
        'Design level se ±10 mm ke andar.',
      ],
      [
        'Size aur position',
        'Centre line PCC par utaar kar chaaron kinare tak naapo.',
        'Poori footing offset ke saath PCC par aaye; size drawing se kam na ho.',
      ],
      [
        'Tarai (curing)',
        'Geeli bori ya paani subah, dopahar aur shaam dekho.',
        'OPC me 7 din, PPC me 10 din lagataar geela (IS 456).',
      ],
      [
        'Crack aur dheeli gitti',
        'Poori satah dekho aur hathodi se halka thoko.',
        'Khokhli awaaz, dheeli gitti ya aar-paar crack na ho.',
      ],
      [
        'Agla kaam kab shuru',
        'Dhalai ki tareekh dekh kar hi sariya rakhne ki anumati do.',
        'Kam se kam 24 ghante tak koi bhaar ya aana-jaana nahi.',
      ],
      [
        'Naap aur cement ka hisaab',
        'Volume naapo aur lage hue bag theoretical khapat se milao.',
        'Khapat theoretical se 2% se zyada kam na ho; dhakne se pehle naap par sign.',
      ],
    ],
  },
  basic: {
    before: [
      [
        'Tala saaf aur kuta hua',
        'Tale par chal kar dekho aur halka paani chhidko.',
        'Pair na dhanse; keechad ya khada paani nahi.',
      ],
      [
        'Cement taaza hai',
        'Bag ki tareekh padho aur andar haath daal kar dekho.',
        '3 mahine se purana nahi; ek bhi gaanth nahi.',
      ],
      [
        'Ret aur gitti saaf',
        'Geeli ret mutthi me ragdo; gitti me mitti aur patte dekho.',
        'Haath par mitti na chipke; gitti saaf aur sakht ho.',
      ],
      [
        'Patti aur level ke nishan',
        'Side patti ka naap lo aur motai ke thiye lagwao.',
        'Naap nakshe jaisa; har 2 m par ek thiya.',
      ],
      [
        'Mixer aur farma taiyar',
        'Mixer chala kar dekho aur naapne ka farma paas rakho.',
        'Maal farme se naapa jaye, tasle se nahi.',
      ],
    ],
    during: [
      [
        'Masale ka anupaat',
        'Ek bag cement par ret aur gitti ke farme gino.',
        'Nakshe jaisa, jaise 1:4:8 ya 1:3:6.',
      ],
      [
        'Achchhi mixing',
        'Ghadi dekh kar mixer ghumwao aur maal ka rang dekho.',
        'Kam se kam 2 minute; rang ek jaisa.',
      ],
      [
        'Paani naap kar',
        'Har ghaan me ek hi dabbe se gin kar paani dalwao.',
        'Maal gaadha rahe; paani alag na bahe.',
      ],
      [
        'Motai poori',
        'Geele maal me sariya daal kar 5 jagah motai naapo.',
        'Nakshe se 5 mm se zyada kam nahi.',
      ],
      [
        'Samay par kutai',
        'Maal daalte hi durmut se kutwao aur fanti chalwao.',
        'Paani milane ke 30 minute ke andar poora.',
      ],
    ],
    after: [
      [
        'Level sahi hai',
        'Level pipe se chaaron kone aur beech ka level milao.',
        '10 mm se zyada upar-neeche nahi.',
      ],
      [
        'Roz tarai hui',
        'Agle din se geeli bori rakho aur din me 3 baar paani do.',
        'Kam se kam 7 din; PPC cement me 10 din.',
      ],
      [
        'Satah mazboot',
        'Jamne ke baad satah ragad kar aur thok kar dekho.',
        'Gitti na ukhde; koi badi daraar nahi.',
      ],
      [
        'Naap aur photo',
        'Dhakne se pehle lambai, chaudai likho aur photo lo.',
        '24 ghante se pehle upar koi kaam nahi.',
      ],
    ],
  },
};

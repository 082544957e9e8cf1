/*
 * Holds the check points for stone masonry in two variants, 18 for the advanced checklist and 10
 * for the basic one, each divided into the work before, during and after. It is plain data. Each
 * point is a row of three strings told apart by their place alone: what is looked at, how to check
 * it on site, and what is accepted. Nothing derives one variant from the other, so a limit that
 * stands in both has to be changed twice, such as 30 minutes for using up the mortar, 1 m of
 * height in a day or 7 days of curing.
 */
import type { Points } from './points';

/**
 * The order of the rows matters once answers exist, as a checklist filled in on its own keeps them
 * by position and not by text. Curing is the second row of the third stage, so its key is "2|1"; a
 * row inserted above it there moves it to "2|2" and leaves its old answer with another point. A
 * row added at the end of a stage shifts nothing. The template tests expect 5/8/5 and 3/4/3 rows,
 * a first string that is unique within its variant, and a second and third that are not empty.
 */
export const stonework: Points = {
  advanced: {
    before: [
      [
        'Patthar ki quality',
        'Hathodi se thoko; parat, daraar aur gali hui satah dekho.',
        'Sakht, khanakta, approved khadaan ka; paani sokhna 5% tak (IS 1597 Part 1).',
      ],
      [
        'Patthar ka size aur gadhai',
        'Dher se 10 patthar naapo aur unki baithak dekho.',
        'Oonchai 300 mm tak; chaudai deewar ki motai ke 3/4 tak; gol patthar nahi.',
      ],
      [
        'Dhulai aur bhigona',
        'Lagane se pehle patthar par mitti aur nami dekho.',
        'Saaf aur paani se bheega hua (CPWD Specifications, Stone Work).',
      ],
      [
        'Layout aur base',
        'PCC par deewar ki line aur chaudai naapo; siron par farma lagao.',
        'Line ±10 mm; base saaf, sakht aur nam.',
      ],
      [
        'Ret, cement aur bond stone',
        'Ret ka jar test karo; bond stone alag chhaant kar gino.',
        'Silt 8% tak; cement taaza; din bhar ke bond stone maujood.',
      ],
    ],
    during: [
      [
        'Masale ka anupaat (mortar)',
        'Farme se naap aur paani milane ka samay dekho.',
        'Item jaisa, aam taur par 1:6; 30 minute me lag jaye.',
      ],
      [
        'Patthar ki baithak (bed)',
        'Dekho ki har patthar masale par rakh kar thoka ja raha hai.',
        'Natural bed par, chaudi satah neeche; patthar hile nahi.',
      ],
      [
        'Joint ki motai aur chaal',
        'Face ke joint naapo aur khade joint ki line dekho.',
        'Random rubble me 20 mm tak, poore bhare; khade joint ek line me nahi.',
      ],
      [
        'Bond stone (aar-paar patthar)',
        'Lagte hi har bond stone par nishan lagwa kar gino.',
        'Har 0.5 sqm deewar me kam se kam ek (CPWD Specifications, Stone Work).',
      ],
      [
        'Beech ki bharai (hearting)',
        'Deewar ke beech sariya daal kar khaali jagah dhoondho.',
        'Sookhi bharai nahi; chips patthar ki matra ke 20% tak.',
      ],
      [
        'Kone ke patthar (quoin)',
        'Kono aur jamb ke patthar ki gadhai aur chaal dekho.',
        'Guniye me gadhe hue; baari-baari header aur stretcher.',
      ],
      [
        'Sahul, line aur motai',
        'Dono face par dori aur sahul lagao; motai naapo.',
        '3 m me 10 mm tak, ya drawing ka batter; motai kam na ho.',
      ],
      [
        'Ek din ki oonchai',
        'Shaam ko din ka kaam naapo aur adhoora sira dekho.',
        'Din me 1 m tak; adhoora sira 45° tak seedhidaar.',
      ],
    ],
    after: [
      [
        'Joint ki khurchai (raking)',
        'Masala naram rehte joint khurchwa kar gehrai naapo.',
        'Pointing ya plaster ke liye 20 mm gehre.',
      ],
      [
        'Tarai (curing)',
        'Tareekh likho aur dono face ki nami roz dekho.',
        'Kam se kam 7 din lagataar nam (IS 1597 Part 1).',
      ],
      [
        'Weep hole (paani ke chhed)',
        'Retaining wall ke chhed me paani daal kar dekho.',
        'Drawing ki doori par, bahar ko dhalan; peechhe filter; koi band nahi.',
      ],
      [
        'Pointing aur safai',
        'Joint ki finish aur patthar par masale ke daag dekho.',
        'Pointing ek jaisi, bina crack; face saaf.',
      ],
      [
        'Top level aur naap',
        'Upar ka level lo; lambai, oonchai aur motai likho.',
        'Level ±10 mm; bharai se pehle naap par sign.',
      ],
    ],
  },
  basic: {
    before: [
      [
        'Patthar sakht hai',
        'Hathodi maar kar awaaz suno aur daraar dekho.',
        'Khanakti awaaz; gol ya bhurbhura patthar nahi.',
      ],
      [
        'Patthar dhula aur geela',
        'Lagane se pehle patthar par paani dalwao.',
        'Patthar par mitti ya dhool bilkul na ho.',
      ],
      [
        'Line aur chaudai',
        'Dono taraf dori baandh kar nakshe se naap milao.',
        'Naap me 10 mm se zyada fark nahi.',
      ],
    ],
    during: [
      [
        'Masala naap kar',
        'Cement aur ret farme se napwa kar thoda-thoda banwao.',
        '1:6 ya nakshe jaisa; 30 minute me khatam.',
      ],
      [
        'Beech me khaali nahi',
        'Deewar ke beech sariya daal kar bharai dekho.',
        'Har gap masale aur chhote patthar se bhara ho.',
      ],
      [
        'Aar-paar ka patthar',
        'Dono face ko jodne wale lambe patthar gino.',
        'Har aadhe sqm deewar me kam se kam ek.',
      ],
      [
        'Sahul aur oonchai',
        'Sahul latkao aur shaam ko din ki oonchai naapo.',
        'Deewar seedhi; ek din me 1 m se zyada nahi.',
      ],
    ],
    after: [
      [
        'Saat din tarai',
        'Deewar par dono taraf din me 3 baar paani dalwao.',
        'Kam se kam 7 din, bina naaga ke.',
      ],
      [
        'Joint bhare aur saaf',
        'Saare joint dekho aur patthar hila kar jaancho.',
        'Koi khaali joint ya hilta patthar nahi.',
      ],
      [
        'Upar ka level',
        'Level pipe se dono sire aur beech ka level milao.',
        '10 mm se zyada upar-neeche nahi.',
      ],
    ],
  },
};

/*
 * Holds the checklist for foundation excavation, from matching the drawing to backfilling and
 * sloping the ground. Each point lists a title, the way to check it and the limit that passes.
 * Many points rest on earlier ones: the benchmark and the marker pillars set up before digging
 * supply the levels and centre lines that are measured during and after it. The after stage also
 * spans a long stretch of work, since its first points clear the pit for lean concrete and its
 * last ones deal with refilling around the finished footing. The basic level condenses the same
 * sequence for a simpler job, with fewer figures and standards.
 */
import type { Points } from './points';

/**
 * Order matters here. Original ground levels are recorded before digging because they cannot be
 * recovered later, and the joint measurement is signed before the pit is covered. Marker pillars
 * stay 1 m from the edge so digging does not disturb them and the centre can be transferred down
 * again. For a 1500 mm deep pit the machine stops at 1350 and the last 150 mm is dug by hand,
 * keeping the founding soil undisturbed. Spoil stays back by the larger of 1.5 m and half the
 * depth: 1.5 m for a 2 m pit, 2 m for a 4 m pit. Overdug spots take lean concrete, not soil.
 */
export const excavation: Points = {
  advanced: {
    before: [
      [
        'Approved drawing (naksha)',
        'Site par rakhi foundation drawing ka number aur revision register se milao.',
        'Sirf latest "Good for Construction" drawing; purani copy site se hata do.',
      ],
      [
        'Soil report (mitti ki jaanch)',
        'Report se founding depth, SBC aur water table padho aur drawing ke notes se milao.',
        'Drawing ki SBC report se zyada na ho; fark ho to designer ki likhit raay lo.',
      ],
      [
        'Site clearance (safai)',
        'Poore area me ghoom kar jhaadi, jad, malba aur upar ki kaali mitti dekho.',
        'Ped ki jad ground se kam se kam 60 cm neeche tak nikli ho (CPWD Specifications, Earth Work).',
      ],
      [
        'Plot boundary aur setback',
        'Boundary pillar se building line tak har side par do jagah tape lagao.',
        'Setback sanctioned plan se kahin bhi kam na ho.',
      ],
      [
        'Benchmark (pakka level)',
        'Khudai se door pakke pillar par TBM banao; auto level se aage-peeche reading lo.',
        'Closing error ±5 mm ke andar; TBM kaam khatam hone tak surakshit rahe (CPWD Specifications, Earth Work).',
      ],
      [
        'Centre line (layout)',
        'Burji par dori baandh kar har grid ki doori steel tape se naapo.',
        'Grid se grid ±5 mm; burji khudai ke kinare se kam se kam 1 m door.',
      ],
      [
        'Diagonal check (guniya)',
        'Layout ke dono diagonal naapo aur kono par 3-4-5 se guniya lo.',
        'Dono diagonal ka fark 10 m par 10 mm se zyada na ho.',
      ],
      [
        'Original ground level',
        '3 se 5 m ke grid par level lekar level book me likho.',
        'Khudai se pehle record par engineer aur contractor dono ke sign hon.',
      ],
      [
        'Underground line (cable, pipe)',
        'Malik aur vibhag se poochho; shak wali jagah haath se trial pit khodo.',
        'Har line marked ho, band ya shift ho; uske 1 m ke andar machine na chale.',
      ],
      [
        'Padosi building ki suraksha',
        'Paas ki deewaron ke crack ki photo lo aur unki neev ki gehrai pata karo.',
        'Padosi ki neev se neeche khudai sirf engineer ke approved sahare ke saath (IS 3764).',
      ],
      [
        'Chuna marking (pit ka naap)',
        'Har pit ki chuna line ko footing schedule ke size se milao.',
        'PCC ka size aur shuttering ke liye har taraf kam se kam 300 mm jagah.',
      ],
      [
        'Barricade aur safety',
        'Barricade, raat ki light, seedhi aur helmet-joote site par dekho.',
        'Chaaron taraf kam se kam 1 m ooncha barricade; bina helmet koi pit me na utre.',
      ],
      [
        'Paani nikasi ka intezam',
        'Pump chala kar dekho; barsaat ka paani modne ki naali check karo.',
        'Bahar ka paani pit me na aaye; pump ka paani khudai se door chhoda jaye.',
      ],
    ],
    during: [
      [
        'Pit ki lambai-chaudai',
        'Centre line se sahul latka kar pit ke tale par dono taraf naapo.',
        'Tale ka naap drawing se kam na ho; 50 mm tak zyada chalega.',
      ],
      [
        'Gehrai ka control',
        'Har 500 mm khudai ke baad TBM se staff reading lo.',
        'Machine final level se 150 mm upar ruke; baaki khudai haath se ho.',
      ],
      [
        'Side slope ya shoring',
        'Kinare par daraar aur dheeli mitti roz subah aur baarish ke baad dekho.',
        'Dheeli mitti me 1.5 m se gehri khudai par slope, step ya shoring zaroori (IS 3764).',
      ],
      [
        'Nikli mitti ka dher',
        'Pit ke kinare se dher ke pair tak tape lagao.',
        'Kinare se 1.5 m ya aadhi gehrai, jo zyada ho, utna door.',
      ],
      [
        'Strata (mitti ki parat)',
        'Har parat ka rang, kism aur gehrai likho aur soil report se milao.',
        'Bharav, kaali mitti ya naram pocket mile to kaam rok kar designer ko batao.',
      ],
      [
        'Dewatering (paani nikalna)',
        'Sump ko footing ke area se bahar rakho; pump ke paani me mitti dekho.',
        'Paani ka level tale se neeche rahe; paani ke saath baarik ret na bahe.',
      ],
      [
        'Rock cutting (chattan)',
        'Soft aur hard rock shuru hone ka level alag-alag record karo.',
        'Blasting sirf likhit anumati aur licensed blaster se (CPWD Specifications, Earth Work).',
      ],
      [
        'Utarne ki seedhi',
        'Seedhi ki pakad, jagah aur lambai pit me dekho.',
        '1.5 m se gehre pit me seedhi ho, jo ground se 1 m upar nikle.',
      ],
      [
        'Over-excavation (zyada khudai)',
        'Tale ke level ko design level se milao; gehri jagah mark karo.',
        'Zyada khudi jagah lean concrete se bhare, mitti se kabhi nahi (CPWD Specifications, Earth Work).',
      ],
    ],
    after: [
      [
        'Final bottom level',
        'Har pit ke chaar kone aur beech me auto level se reading lo.',
        'Design level se ±25 mm; gehrai natural ground se kam se kam 500 mm (IS 1904).',
      ],
      [
        'Tale ki dressing',
        '2 m ki fanti rakh kar dekho; dheeli mitti aur keechad hatwao.',
        'Tala samtal aur saaf; fanti ke neeche 20 mm se bada gap na ho.',
      ],
      [
        'Founding strata ka approval',
        'Sabbal maar kar poore tale ki sakhti jaancho aur photo lo.',
        'PCC se pehle engineer ka likhit approval; koi naram pocket na bache.',
      ],
      [
        'Tale ki kutai (compaction)',
        'Halka paani chhidak kar durmut ya plate compactor chalwao.',
        'Chalne par pair ka nishan na bane (CPWD Specifications, Earth Work).',
      ],
      [
        'Centre line dobara check',
        'Burji se dori kheench kar sahul se centre tale par utaro.',
        'Footing ka centre grid se ±10 mm ke andar.',
      ],
      [
        'Anti-termite (deemak ki dawa)',
        'Dawa ka ISI mark, ghol ka anupaat aur chhidka hua area milao.',
        'Tale aur 300 mm oonchi side par 5 litre ghol prati sqm (IS 6313 Part 2).',
      ],
      [
        'Joint measurement (naap)',
        'Contractor ke saath har pit ki lambai, chaudai aur gehrai likho.',
        'Naap 1 cm tak; mitti aur rock alag-alag; dhakne se pehle sign (IS 1200 Part 1).',
      ],
      [
        'Khula pit (PCC me deri)',
        'Khudai poori hone aur PCC ka samay note karo.',
        '24 ghante me PCC; tala bheeg jaye to naram parat hata kar dobara approval lo.',
      ],
      [
        'Backfill ki mitti',
        'Bharne wali mitti me jad, kachra, dhele aur kaali mitti dekho.',
        'Saaf murum ya approved mitti; 75 mm se bada dhela ya patthar na ho.',
      ],
      [
        'Backfill ki layer',
        'Deewar par layer ke nishan lagao; har layer par paani aur kutai dekho.',
        'Ek layer 200 mm se moti na ho; dono taraf barabar bhare (CPWD Specifications, Earth Work).',
      ],
      [
        'Field density test',
        'Kuti hui layer par core cutter ya sand replacement test karwao.',
        'Kam se kam 95% Proctor density, ya jo drawing me likha ho (IS 2720).',
      ],
      [
        'Faltu mitti aur dhalan',
        'Bachi mitti ki jagah aur building ke chaaron taraf ka dhalan dekho.',
        'Mitti approved jagah par jaye; paani neev se door bahe, kahin na ruke.',
      ],
    ],
  },
  basic: {
    before: [
      [
        'Naksha aur layout',
        'Chuna line ko nakshe se milao aur dono diagonal naapo.',
        'Naap nakshe jaisa; diagonal me 10 mm se zyada fark nahi.',
      ],
      [
        'Level ka nishan',
        'Khudai se door pakki jagah par level ka nishan lagao.',
        'Nishan paint se bana ho aur kaam bhar na hile.',
      ],
      [
        'Zameen ke neeche ki line',
        'Malik se bijli, paani aur sewer ki line ki jagah poochho.',
        'Line ke 1 m ke andar sirf haath se khudai.',
      ],
      [
        'Safai aur gherabandi',
        'Jhaadi-malba hatwao aur chaaron taraf barricade lagwao.',
        'Area saaf ho; bachche ya jaanwar andar na aa sakein.',
      ],
    ],
    during: [
      [
        'Gaddhe ka naap',
        'Tale par lambai, chaudai aur gehrai tape se naapo.',
        'Nakshe se kam nahi; aakhri 150 mm haath se khodo.',
      ],
      [
        'Mitti kinare se door',
        'Dekho ki nikli mitti gaddhe ke kinare par to nahi padi.',
        'Dher kinare se kam se kam 1.5 m door ho.',
      ],
      [
        'Kinare aur paani',
        'Roz dekho ki kinara dhas to nahi raha, paani to nahi bhara.',
        'Daraar dikhe to aadmi bahar nikalo; paani turant pump karo.',
      ],
    ],
    after: [
      [
        'Tala sakht aur samtal',
        'Sabbal maar kar sakhti aur level pipe se level dekho.',
        'Dheeli mitti ya keechad nahi; level ±25 mm me.',
      ],
      [
        'Engineer ki manzoori',
        'Engineer ko tala dikhao, naap likho aur photo lo.',
        'Manzoori ke bina PCC shuru nahi hoga.',
      ],
      [
        'Bharai aur kutai',
        'Mitti parat me bharwao, har parat par paani daal kar kutwao.',
        'Ek parat 200 mm tak (CPWD Specifications, Earth Work).',
      ],
    ],
  },
};

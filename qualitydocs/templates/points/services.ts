/*
 * Gives the checklists for plumbing, electrical work and waterproofing, each with an advanced and
 * a basic level covering all three stages. Points here are plain strings, the other form that
 * Point allows: a single sentence stating a finished condition that is either true on site or not,
 * with any limit written inside it. Code that reads points therefore has to test for a string
 * before indexing, since indexing a string yields single characters, not the name, method and
 * tolerance. The whole sentence also serves as the picture key, so even correcting a number in it
 * detaches the picture.
 */
import type { Points } from './points';

/**
 * The supply line must be tested before it is covered, because a leaking joint behind tile can
 * only be reached by breaking the finish. The test pressure is the larger of two values: at a
 * working pressure of 2 kg/sq cm, double is 4, so 5 applies; at 3, double is 6, so 6 applies.
 * Drain fall is a ratio, and 1:57 over a 3 m run means a drop of about 53 mm. Drains get their own
 * water or smoke test under after, separate from the pressure test on the supply.
 */
export const plumbing: Points = {
  advanced: {
    before: [
      'Plumbing drawing approved hai; har fixture ki jagah aur oonchai tile layout ke saath deewar par marked hai.',
      'Pipe aur fitting ISI mark aur sahi class ke hain (CPVC IS 15778, UPVC IS 4985, SWR IS 13592).',
      'Solvent aur rubber ring usi pipe ke liye bane hain aur expire nahi hue.',
      'Beam aur slab me sleeve pehle se hain; designer ki anumati ke bina RCC nahi kata ja raha.',
      'Sewer ka invert level naap liya gaya hai aur wahan tak poora dhalan milta hai.',
      'Sanitary fixture aur tap approved model ke hain; koi crack ya kami nahi hai.',
    ],
    during: [
      'Jhiri machine se kati hai; pipe clamp se kase hain aur khule sire plug se band hain.',
      'Pipe seedha kaat kar, saaf karke joda gaya hai; aag se garam karke nahi moda gaya.',
      'Garam paani baayein aur thanda daayein hai; mixer ke point level me aur tile ki satah ke hisaab se hain.',
      'Drain me lagataar dhalan drawing jitna hai (100 mm pipe me aam taur par 1:57 ya usse tez); kahin ulta dhalan nahi hai.',
      'Har fixture par kam se kam 50 mm water seal ka trap hai; vent pipe chhat se upar cowl ke saath khulta hai.',
      'Dhakne se pehle supply line 5 kg/sq cm ya working pressure ke dugne par (jo zyada ho) test hui; 30 minute pressure nahi gira (IS 2065).',
    ],
    after: [
      'Soil aur waste line ka paani ya smoke test hua; kisi joint se leak nahi hai.',
      'WC, basin aur tap level me aur mazboot lage hain; kinare sealant se band hain.',
      'Har tap me poora pressure hai, flush theek chalta hai aur trap se badboo nahi aati.',
      'Tanki aur line dho kar saaf ki gayi hai; float valve, overflow aur saare valve kaam karte hain.',
      'Chamber andar se chikne aur dhake hain; chhupe pipe ki photo aur as-built drawing de di gayi hai.',
    ],
  },
  basic: {
    before: [
      'Nal, WC aur basin ki jagah deewar par mark hai aur malik ne dekh li hai.',
      'Pipe, fitting aur solvent ISI mark ke aur tay company ke hain.',
    ],
    during: [
      'Pipe clamp se kase hain aur naali ke pipe me bahar ki taraf dhalan hai.',
      'Pipe dhakne se pehle pressure test hua aur koi joint nahi tapka.',
    ],
    after: [
      'Saare nal aur flush chala kar dekhe; kahin leak nahi hai.',
      'Paani jaali se turant nikalta hai aur badboo nahi aati.',
    ],
  },
};

/**
 * Order follows access: conduit, fill and wire joints are judged while the work is still open, and
 * the measured tests come once the circuits are complete. Conduit fill compares cross-sections, so
 * a bore of 200 sq mm may hold at most 80 sq mm of cable. The insulation limit is a minimum,
 * whereas the earth resistance limit is a maximum, so take care not to swap the direction when
 * rewording. The 30 mA RCCB appears twice for different supplies: the temporary site supply before
 * work, and the finished installation at the end.
 */
export const electrical: Points = {
  advanced: {
    before: [
      'Electrical layout aur load schedule approved hain; point aur board ki jagah deewar par marked hai.',
      'Wire ISI mark ka copper FR ya FRLS hai (IS 694); size circuit schedule jaisa hai.',
      'Conduit (IS 9537), box, switch, MCB aur RCCB approved make aur rating ke hain.',
      'Kaam licensed electrical contractor kar raha hai; site ki temporary supply par 30 mA RCCB laga hai.',
      'Board ki oonchai level line se mark hai (aam taur par switch 1200 mm); paani ke point se doori drawing jitni hai.',
    ],
    during: [
      'Conduit seedhe khade ya aade chale hain; box level me aur plaster ki satah ke barabar hain; TV aur data ka conduit alag hai.',
      'Light circuit me kam se kam 1.5 sq mm aur power me 4 sq mm ya drawing ka wire hai; conduit 40% se zyada nahi bhara.',
      'Phase laal, peela ya neela, neutral kaala aur earth hara hai; conduit ke andar koi joint nahi hai.',
      'Har switch phase par hai; har socket, pankhe aur metal box tak earth wire pahuncha hai.',
    ],
    after: [
      '500 V megger se har circuit ka insulation resistance kam se kam 1 megaohm aaya hai (IS 732).',
      'Earth pit IS 3043 ke anusaar bana hai; resistance naap kar likha gaya aur 5 ohm ya design ki seema ke andar hai.',
      'Har socket ki polarity sahi hai, har point chalta hai aur 30 mA RCCB test par trip hota hai.',
      'DB me connection kase hain, har circuit par label hai; test report aur as-built drawing de di gayi hai.',
    ],
  },
  basic: {
    before: [
      'Switch, socket, light aur pankhe ki jagah mark hai aur malik ne dekh li hai.',
      'Wire, pipe aur MCB ISI mark ke aur sahi size ke hain.',
    ],
    during: [
      'Pipe seedhe dale hain, box level me hain aur pipe ke andar wire ka koi jod nahi hai.',
      'Har socket tak hara earth wire gaya hai; AC aur geyser ki line alag hai.',
    ],
    after: [
      'Har point chala kar dekha; koi khula wire ya dheela switch nahi hai.',
      'Earthing judi hai, RCCB test button se trip hota hai aur MCB par naam likhe hain.',
    ],
  },
};

/**
 * Water is ponded twice for different reasons: on the bare slab beforehand to find leaks that need
 * repair, and on the cured coating afterwards to prove it holds. The second test must come after
 * curing and before the protective screed, which would hide the coating. Its 50 mm of water puts
 * about 50 kg on each square metre for 48 hours. A roof fall of 1:100 means 30 mm over 3 m. The
 * basic upturn of 1 foot is about 305 mm, in line with the 300 mm in the advanced set.
 */
export const waterproofing: Points = {
  advanced: {
    before: [
      'Waterproofing system approved hai; material seal-band hai, expire nahi hua aur data sheet site par hai.',
      'Satah saaf aur mazboot hai; dhool, tel, dheela masala aur nikle hue taar hata diye gaye hain.',
      'Crack V-groove kaat kar bhare gaye hain; honeycomb aur construction joint me grouting ho gayi hai.',
      'Saare pipe aur outlet lag chuke hain; unke chaaron taraf non-shrink grout bhara hai.',
      'Deewar aur farsh ke har joint par lagbhag 75 mm ka gola (fillet) bana hai.',
      'Khaali slab par paani bhar kar leak ki jagah dekh li gayi aur theek kar di gayi hai.',
    ],
    during: [
      'Satah ki nami, primer aur mixing data sheet ke anusaar hai; mila hua maal pot life ke andar laga.',
      'Kam se kam 2 coat ek doosre ke aade lage; prati sqm khapat data sheet jitni hai.',
      'Kono aur pipe ke paas mesh lagi hai; membrane ka overlap kam se kam 100 mm aur poora chipka hai.',
      'Treatment deewar par finished floor se kam se kam 300 mm (shower me 1800 mm) upar aur outlet ke andar tak gaya hai.',
      'Chhat par outlet ki taraf kam se kam 1:100 ka dhalan hai; parat me pinhole ya bubble nahi hai.',
    ],
    after: [
      'Parat ki curing data sheet ke anusaar poori hui aur us dauran us par koi nahi chala.',
      'Kam se kam 50 mm paani 48 ghante bhara raha; neeche aur bagal me koi seelan nahi aayi.',
      'Test ke turant baad protective screed ya plaster hua; uske baad koi keel ya chhed nahi hua.',
      'Outlet khule hain aur paani kahin nahi rukta; test ki photo aur likhit guarantee mil gayi hai.',
    ],
  },
  basic: {
    before: [
      'Satah saaf hai; daraarein aur pipe ke aas-paas ke gap bhar diye gaye hain.',
      'Kono me gola bana hai aur chemical ke dabbe seal-band hain.',
    ],
    during: [
      'Chemical company ke bataye naap se mila aur do coat lage.',
      'Coat deewar par kam se kam 1 foot upar tak gaya; koi jagah nahi chhooti.',
    ],
    after: [
      '48 ghante paani bhar kar rakha; neeche koi seelan nahi aayi.',
      'Upar bachav ka masala ho gaya hai aur dhalan naali ki taraf hai.',
    ],
  },
};

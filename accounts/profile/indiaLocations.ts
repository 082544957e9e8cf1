/**
 * Turns one text table into the list of Indian states and union territories with their districts,
 * and answers which districts belong to a state. Each line of `TABLE` holds a state, a colon with
 * a blank, and its districts parted by a comma with a blank. The table is parsed once, when the
 * module loads, into `INDIA_LOCATIONS`; the list of states and the lookup of districts both read
 * that one array. The punctuation is therefore syntax: a name can't contain `: ` or `, `, and each
 * state has to stay on one line without indentation.
 */
type Location = { state: string; districts: readonly string[] };

// The names are stored in people's profiles exactly as they stand here, odd blanks included.
const TABLE = `
Andhra Pradesh: Anantapur, Chittoor, East Godavari, Guntur, Krishna, Kurnool, Nellore, Prakasam, Srikakulam, Visakhapatnam, Vizianagaram, West Godavari, YSR Kadapa
Arunachal Pradesh: Anjaw, Changlang, Dibang Valley, East Kameng, East Siang, Kra Daadi, Kurung Kumey, Lohit, Longding, Lower Dibang Valley, Lower Siang, Lower Subansiri, Namsai, Papum Pare, Siang, Tawang, Tirap, Upper Siang, Upper Subansiri, West Kameng, West Siang
Assam: Baksa, Barpeta, Biswanath, Bongaigaon, Cachar, Charaideo, Chirang, Darrang, Dhemaji, Dhubri, Dibrugarh, Dima Hasao, Goalpara, Golaghat, Hailakandi, Hojai, Jorhat, Kamrup, Kamrup Metropolitan, Karbi Anglong, Karimganj, Kokrajhar, Lakhimpur, Majuli, Morigaon, Nagaon, Nalbari, Sivasagar, Sonitpur, South Salmara-Mankachar, Tinsukia, Udalguri, West Karbi Anglong
Bihar: Araria, Arwal, Aurangabad, Banka, Begusarai, Bhagalpur, Bhojpur, Buxar, Darbhanga, East Champaran (Motihari), Gaya, Gopalganj, Jamui, Jehanabad, Kaimur (Bhabua), Katihar, Khagaria, Kishanganj, Lakhisarai, Madhepura, Madhubani, Munger (Monghyr), Muzaffarpur, Nalanda, Nawada, Patna, Purnia (Purnea), Rohtas, Saharsa, Samastipur, Saran, Sheikhpura, Sheohar, Sitamarhi, Siwan, Supaul, Vaishali, West Champaran
Chandigarh (UT): Chandigarh
Chhattisgarh: Balod, Baloda Bazar, Balrampur, Bastar, Bemetara, Bijapur, Bilaspur, Dantewada (South Bastar), Dhamtari, Durg, Gariyaband, Janjgir-Champa, Jashpur, Kabirdham (Kawardha), Kanker (North Bastar), Kondagaon, Korba, Korea (Koriya), Mahasamund, Mungeli, Narayanpur, Raigarh, Raipur, Rajnandgaon, Sukma, Surajpur  , Surguja
Dadra and Nagar Haveli (UT): Dadra & Nagar Haveli
Daman and Diu (UT): Daman, Diu
Delhi (NCT): Central Delhi, East Delhi, New Delhi, North Delhi, North East  Delhi, North West  Delhi, Shahdara, South Delhi, South East Delhi, South West  Delhi, West Delhi
Goa: North Goa, South Goa
Gujarat: Ahmedabad, Amreli, Anand, Aravalli, Banaskantha (Palanpur), Bharuch, Bhavnagar, Botad, Chhota Udepur, Dahod, Dangs (Ahwa), Devbhoomi Dwarka, Gandhinagar, Gir Somnath, Jamnagar, Junagadh, Kachchh, Kheda (Nadiad), Mahisagar, Mehsana, Morbi, Narmada (Rajpipla), Navsari, Panchmahal (Godhra), Patan, Porbandar, Rajkot, Sabarkantha (Himmatnagar), Surat, Surendranagar, Tapi (Vyara), Vadodara, Valsad
Haryana: Ambala, Bhiwani, Charkhi Dadri, Faridabad, Fatehabad, Gurgaon, Hisar, Jhajjar, Jind, Kaithal, Karnal, Kurukshetra, Mahendragarh, Mewat, Palwal, Panchkula, Panipat, Rewari, Rohtak, Sirsa, Sonipat, Yamunanagar
Himachal Pradesh: Bilaspur, Chamba, Hamirpur, Kangra, Kinnaur, Kullu, Lahaul &amp; Spiti, Mandi, Shimla, Sirmaur (Sirmour), Solan, Una
Jammu and Kashmir: Anantnag, Bandipore, Baramulla, Budgam, Doda, Ganderbal, Jammu, Kargil, Kathua, Kishtwar, Kulgam, Kupwara, Leh, Poonch, Pulwama, Rajouri, Ramban, Reasi, Samba, Shopian, Srinagar, Udhampur
Jharkhand: Bokaro, Chatra, Deoghar, Dhanbad, Dumka, East Singhbhum, Garhwa, Giridih, Godda, Gumla, Hazaribag, Jamtara, Khunti, Koderma, Latehar, Lohardaga, Pakur, Palamu, Ramgarh, Ranchi, Sahibganj, Seraikela-Kharsawan, Simdega, West Singhbhum
Karnataka: Bagalkot, Ballari (Bellary), Belagavi (Belgaum), Bengaluru (Bangalore) Rural, Bengaluru (Bangalore) Urban, Bidar, Chamarajanagar, Chikballapur, Chikkamagaluru (Chikmagalur), Chitradurga, Dakshina Kannada, Davangere, Dharwad, Gadag, Hassan, Haveri, Kalaburagi (Gulbarga), Kodagu, Kolar, Koppal, Mandya, Mysuru (Mysore), Raichur, Ramanagara, Shivamogga (Shimoga), Tumakuru (Tumkur), Udupi, Uttara Kannada (Karwar), Vijayapura (Bijapur), Yadgir
Kerala: Alappuzha, Ernakulam, Idukki, Kannur, Kasaragod, Kollam, Kottayam, Kozhikode, Malappuram, Palakkad, Pathanamthitta, Thiruvananthapuram, Thrissur, Wayanad
Lakshadweep (UT): Agatti, Amini, Androth, Bithra, Chethlath, Kadmath, Kalpeni, Kavaratti, Kilthan, Minicoy
Madhya Pradesh: Agar Malwa, Alirajpur, Anuppur, Ashoknagar, Balaghat, Barwani, Betul, Bhind, Bhopal, Burhanpur, Chhatarpur, Chhindwara, Damoh, Datia, Dewas, Dhar, Dindori, Guna, Gwalior, Harda, Hoshangabad, Indore, Jabalpur, Jhabua, Katni, Khandwa, Khargone, Mandla, Mandsaur, Morena, Narsinghpur, Neemuch, Panna, Raisen, Rajgarh, Ratlam, Rewa, Sagar, Satna, Sehore, Seoni, Shahdol, Shajapur, Sheopur, Shivpuri, Sidhi, Singrauli, Tikamgarh, Ujjain, Umaria, Vidisha
Maharashtra: Ahmednagar, Akola, Amravati, Aurangabad, Beed, Bhandara, Buldhana, Chandrapur, Dhule, Gadchiroli, Gondia, Hingoli, Jalgaon, Jalna, Kolhapur, Latur, Mumbai City, Mumbai Suburban, Nagpur, Nanded, Nandurbar, Nashik, Osmanabad, Palghar, Parbhani, Pune, Raigad, Ratnagiri, Sangli, Satara, Sindhudurg, Solapur, Thane, Wardha, Washim, Yavatmal
Manipur: Bishnupur, Chandel, Churachandpur, Imphal East, Imphal West, Jiribam, Kakching, Kamjong, Kangpokpi, Noney, Pherzawl, Senapati, Tamenglong, Tengnoupal, Thoubal, Ukhrul
Meghalaya: East Garo Hills, East Jaintia Hills, East Khasi Hills, North Garo Hills, Ri Bhoi, South Garo Hills, South West Garo Hills , South West Khasi Hills, West Garo Hills, West Jaintia Hills, West Khasi Hills
Mizoram: Aizawl, Champhai, Kolasib, Lawngtlai, Lunglei, Mamit, Saiha, Serchhip
Nagaland: Dimapur, Kiphire, Kohima, Longleng, Mokokchung, Mon, Peren, Phek, Tuensang, Wokha, Zunheboto
Odisha: Angul, Balangir, Balasore, Bargarh, Bhadrak, Boudh, Cuttack, Deogarh, Dhenkanal, Gajapati, Ganjam, Jagatsinghapur, Jajpur, Jharsuguda, Kalahandi, Kandhamal, Kendrapara, Kendujhar (Keonjhar), Khordha, Koraput, Malkangiri, Mayurbhanj, Nabarangpur, Nayagarh, Nuapada, Puri, Rayagada, Sambalpur, Sonepur, Sundargarh
Puducherry (UT): Karaikal, Mahe, Pondicherry, Yanam
Punjab: Amritsar, Barnala, Bathinda, Faridkot, Fatehgarh Sahib, Fazilka, Ferozepur, Gurdaspur, Hoshiarpur, Jalandhar, Kapurthala, Ludhiana, Mansa, Moga, Muktsar, Nawanshahr (Shahid Bhagat Singh Nagar), Pathankot, Patiala, Rupnagar, Sahibzada Ajit Singh Nagar (Mohali), Sangrur, Tarn Taran
Rajasthan: Ajmer, Alwar, Banswara, Baran, Barmer, Bharatpur, Bhilwara, Bikaner, Bundi, Chittorgarh, Churu, Dausa, Dholpur, Dungarpur, Hanumangarh, Jaipur, Jaisalmer, Jalore, Jhalawar, Jhunjhunu, Jodhpur, Karauli, Kota, Nagaur, Pali, Pratapgarh, Rajsamand, Sawai Madhopur, Sikar, Sirohi, Sri Ganganagar, Tonk, Udaipur
Sikkim: East Sikkim, North Sikkim, South Sikkim, West Sikkim
Tamil Nadu: Ariyalur, Chennai, Coimbatore, Cuddalore, Dharmapuri, Dindigul, Erode, Kanchipuram, Kanyakumari, Karur, Krishnagiri, Madurai, Nagapattinam, Namakkal, Nilgiris, Perambalur, Pudukkottai, Ramanathapuram, Salem, Sivaganga, Thanjavur, Theni, Thoothukudi (Tuticorin), Tiruchirappalli, Tirunelveli, Tiruppur, Tiruvallur, Tiruvannamalai, Tiruvarur, Vellore, Viluppuram, Virudhunagar
Telangana: Adilabad, Bhadradri Kothagudem, Hyderabad, Jagtial, Jangaon, Jayashankar Bhoopalpally, Jogulamba Gadwal, Kamareddy, Karimnagar, Khammam, Komaram Bheem Asifabad, Mahabubabad, Mahabubnagar, Mancherial, Medak, Medchal, Nagarkurnool, Nalgonda, Nirmal, Nizamabad, Peddapalli, Rajanna Sircilla, Rangareddy, Sangareddy, Siddipet, Suryapet, Vikarabad, Wanaparthy, Warangal (Rural), Warangal (Urban), Yadadri Bhuvanagiri
Tripura: Dhalai, Gomati, Khowai, North Tripura, Sepahijala, South Tripura, Unakoti, West Tripura
Uttar Pradesh: Agra, Aligarh, Allahabad, Ambedkar Nagar, Amethi (Chatrapati Sahuji Mahraj Nagar), Amroha (J.P. Nagar), Auraiya, Azamgarh, Baghpat, Bahraich, Ballia, Balrampur, Banda, Barabanki, Bareilly, Basti, Bhadohi, Bijnor, Budaun, Bulandshahr, Chandauli, Chitrakoot, Deoria, Etah, Etawah, Faizabad, Farrukhabad, Fatehpur, Firozabad, Gautam Buddha Nagar, Ghaziabad, Ghazipur, Gonda, Gorakhpur, Hamirpur, Hapur (Panchsheel Nagar), Hardoi, Hathras, Jalaun, Jaunpur, Jhansi, Kannauj, Kanpur Dehat, Kanpur Nagar, Kanshiram Nagar (Kasganj), Kaushambi, Kushinagar (Padrauna), Lakhimpur - Kheri, Lalitpur, Lucknow, Maharajganj, Mahoba, Mainpuri, Mathura, Mau, Meerut, Mirzapur, Moradabad, Muzaffarnagar, Pilibhit, Pratapgarh, RaeBareli, Rampur, Saharanpur, Sambhal (Bhim Nagar), Sant Kabir Nagar, Shahjahanpur, Shamali (Prabuddh Nagar), Shravasti, Siddharth Nagar, Sitapur, Sonbhadra, Sultanpur, Unnao, Varanasi
Uttarakhand: Almora, Bageshwar, Chamoli, Champawat, Dehradun, Haridwar, Nainital, Pauri Garhwal, Pithoragarh, Rudraprayag, Tehri Garhwal, Udham Singh Nagar, Uttarkashi
West Bengal: Alipurduar, Bankura, Birbhum, Burdwan (Bardhaman), Cooch Behar, Dakshin Dinajpur (South Dinajpur), Darjeeling, Hooghly, Howrah, Jalpaiguri, Kalimpong, Kolkata, Malda, Murshidabad, Nadia, North 24 Parganas, Paschim Medinipur (West Medinipur), Purba Medinipur (East Medinipur), Purulia, South 24 Parganas, Uttar Dinajpur (North Dinajpur)
`;

/** The states and union territories of India with their districts. */
export const INDIA_LOCATIONS: readonly Location[] = TABLE.slice(1, -1)
  .split('\n')
  .map((line) => {
    // The text starts and ends with a line break, which `slice(1, -1)` has cut off; otherwise a
    // blank line at each end would become a location with an empty name. `Goa: North Goa, South
    // Goa` splits into `Goa` and `North Goa, South Goa`. Just the first two parts are kept, so a
    // second colon with a blank in a line would drop what follows it. The defaults cover a missing
    // part: a line without the separator becomes a state with that whole line as its name and an
    // empty string for its districts.
    const [state = '', districts = ''] = line.split(': ');
    // Nothing is trimmed, since a tidied name would no longer equal the one in a profile. The
    // separator is exactly one comma and one blank, so `Surajpur  , Surguja` gives `Surajpur  `
    // with its two trailing blanks, and the double blank inside `North East  Delhi` stays too.
    // Splitting an empty string gives one empty name and not an empty list, so a state without
    // districts would show up with a single nameless district. Give each state at least one
    // district, as Chandigarh has.
    return { state, districts: districts.split(', ') };
  });

/**
 * Keeps the order of the table, so the entry at an index here belongs to the location at the same
 * index. The names carry their suffixes, as in `Delhi (NCT)`, and serve as the keys for
 * `districtsOf`: a shortened `Delhi` matches no location. Respelling a state in the table thus
 * cuts off profiles that hold the old spelling from their districts.
 */
export const INDIA_STATES: readonly string[] = INDIA_LOCATIONS.map(({ state }) => state);

/**
 * Compares the whole name strictly, case and blanks included: `Goa` gives `North Goa` and `South
 * Goa`, while `goa`, an empty string or `undefined` gives an empty list, so this can be called
 * before a state is chosen. A known state gets the very array held in `INDIA_LOCATIONS`, which
 * callers must not change. A district doesn't identify its state: `Bilaspur` is listed under
 * Chhattisgarh and under Himachal Pradesh, so the two have to be kept together.
 */
export const districtsOf = (state: string | undefined): readonly string[] =>
  INDIA_LOCATIONS.find((location) => location.state === state)?.districts ?? [];

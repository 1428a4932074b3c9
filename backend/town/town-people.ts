// The people of the demo town: plain data, the same at every start. Media files lie under backend/media/.

export interface TownPicture {
  /** Path below backend/media/. */
  file: string;
  /**
   * Lies below backend/media/ as well. Seeding puts /media/ in front of both paths, so neither may
   * begin with a slash. The town test looks for this file too.
   */
  thumbnail: string;
  /**
   * In pixels. Both numbers are derived from the kind or the name of the picture and not read from
   * the file, so a file of another shape would not correct them. Seeded avatars, covers and photos
   * take over only the paths.
   */
  width: number;
  height: number;
}

/**
 * A clip exists as `<name>.webm`, as the smaller `<name>.mp4` and with the still `<name>.jpg` in backend/media/clips/,
 * and as the HLS playlist `<name>.m3u8` in backend/media/streams/.
 */
export interface TownClip {
  /**
   * Without folder and without ending; whoever uses the clip adds both. From river-night come
   * clips/river-night.mp4, clips/river-night.webm, clips/river-night.jpg and
   * streams/river-night.m3u8, and the town test expects all four on disk.
   */
  name: string;
  /**
   * In pixels, together with the height. Unlike the size of a picture, this one is copied into the
   * seeded cover videos and promos.
   */
  width: number;
  height: number;
  /**
   * The running time as stated here, not measured from the file. Seeding an account does not use
   * it.
   */
  seconds: number;
}

/**
 * A clip with a title, tags and two covers. Since it extends TownClip, its name leads to the same
 * four files as for other clips, and the two covers come on top.
 */
export interface TownPromoVideo extends TownClip {
  /**
   * Free text in whatever language the person speaks; it is passed on to the promo as it stands.
   */
  title: string;
  /**
   * Written without the # sign. Seeding puts it in front and joins the tags with spaces, so warsaw
   * and citywalk become "#warsaw #citywalk". A tag written with its own # would get two.
   */
  hashtags: string[];
  /** Paths below backend/media/. */
  coverVertical: string;
  /**
   * Serves twice in a seeded promo, as the small cover and as the whole one, while the vertical
   * one becomes the plain cover.
   */
  coverHorizontal: string;
}

/**
 * The type says which of the two fields is there: a photo story has no clip and a video story has
 * no photo. Code has to look at the type first, as the town test does, and TypeScript then knows
 * the field.
 */
export type TownStory = { type: 'photo'; photo: TownPicture } | { type: 'video'; clip: TownClip };

/**
 * Has no optional fields: what a person lacks is written as null, an empty list or an empty
 * string, so readers need not look out for undefined. The helpers below fill these in, and
 * seeds.ts turns each entry into an account.
 */
export interface TownPerson {
  nick: string;
  /**
   * First and last name go into the profile unchanged, accents included. The nick is written
   * separately and not derived from them.
   */
  firstName: string;
  lastName: string;
  /**
   * Narrower than in the profile, where an account without a given gender starts as unisex. A
   * person of the town has to state one.
   */
  gender: 'male' | 'female';
  /** yyyy-mm-dd */
  birthDate: string;
  /**
   * Decides several things in the seeded account: whether the written status counts or is replaced
   * by free, which of the two description fields is filled, and whether the photos are marked as
   * those of a drovante or of a client.
   */
  role: 'client' | 'drovante';
  /**
   * Used alone as the short location, and after the name of the country as the long one, as in
   * "Poland, Warsaw". It is plain text and is not checked against the coordinates.
   */
  city: string;
  /** ISO 3166-1 alpha-2 */
  country: string;
  /**
   * An IANA name such as Europe/Warsaw. It is written out for each person, because it is not
   * worked out from country or city: New York and Los Angeles would share a country but not a
   * zone.
   */
  timezone: string;
  /**
   * In degrees, north positive and south negative, so Rio de Janeiro has -22.9068. It goes into
   * the profile as the place where somebody lives. The live position on the map is another field
   * and starts as null.
   */
  latitude: number;
  /**
   * In degrees, east positive and west negative, so Lisbon has -9.1393 and Osaka 135.5023.
   * Swapping it with the latitude would still compile, as both are plain numbers.
   */
  longitude: number;
  /** Dollars an hour; null for clients. */
  hourlyPrice: number | null;
  /**
   * May be empty, which the seeded profile stores as null. For a drovante it becomes description,
   * for a client description_client, and the other of the two stays null.
   */
  description: string;
  /**
   * Without the # sign, as with the tags of a promo, and in the order in which they are to be
   * shown. The account holds them as one string, so a tag must not contain a space.
   */
  hashtags: string[];
  /** ISO 639-1, the best spoken first. */
  languages: string[];
  /** The older word for "free" stands in old accounts. */
  status: 'free' | 'online' | 'offline';
  /**
   * True gives the account a complete verification, with the dates for requested, sent and done
   * all set to the day of joining. False leaves all three null.
   */
  verified: boolean;
  /**
   * A starting number that stands for no accounts in the town. Follows made in the town are added
   * to it: Bartek has 12 here and shows 13 once Ola follows him. Nobody can be listed from this
   * number.
   */
  followers: number;
  /** Null: the app shows its own stand-in. */
  avatar: TownPicture | null;
  /**
   * Null means no cover. The seeded account takes only the full picture from it; the thumbnail
   * goes unused there, though the town test still expects the file.
   */
  cover: TownPicture | null;
  /**
   * Shown in this order. Each photo gets a new id when the account is seeded, so two people who
   * name the same photo share the file but not the id.
   */
  photos: TownPicture[];
  /**
   * The order counts: the place in the list plus one becomes order_position, so for Bartek
   * town-evening gets 1 and river-night gets 2.
   */
  coverVideos: TownClip[];
  /**
   * Null for whoever has none, and the account then has no promo either. One person has at most
   * one here.
   */
  promoVideo: TownPromoVideo | null;
  /**
   * Not part of the seeded account: seeds.ts passes over this list. The town test still checks the
   * files, including the playlists of filmed stories.
   */
  stories: TownStory[];
}

/**
 * Derives both paths from the nick, so a person with an avatar needs exactly these two files: for
 * ola avatars/ola.jpg and avatars/ola-small.jpg. Nothing looks on disk here; a missing file is
 * noticed by the town test. Who has no picture must say avatar: null.
 */
const avatar = (nick: string): TownPicture => ({ file: `avatars/${nick}.jpg`, thumbnail: `avatars/${nick}-small.jpg`, width: 512, height: 512 });

/** A photo's name ends in its format: `-wide`, `-square`, or nothing when it stands upright. */
const photo = (name: string): TownPicture => {
  // The ending of the name alone decides: sea-dusk-wide gives 1280 by 720, market-gold-square
  // gives 960 by 960, and sea-gold has neither ending and gives 720 by 1280. The ending must stand
  // last, so a name with something after -wide would count as upright.
  const [width, height] = name.endsWith('-wide') ? [1280, 720] : name.endsWith('-square') ? [960, 960] : [720, 1280];
  // The format stays part of the file name and -small comes after it, as in
  // photos/sea-dusk-wide-small.jpg. sea-dusk and sea-dusk-wide are therefore two separate pictures
  // with two files each.
  return { file: `photos/${name}.jpg`, thumbnail: `photos/${name}-small.jpg`, width, height };
};

/**
 * All clips share one upright size and length, about 9 to 16 and five seconds, promos included. A
 * clip of another size needs its own object instead of this helper, as the values are not read
 * from the file.
 */
const clip = (name: string): TownClip => ({ name, width: 480, height: 854, seconds: 5 });

/**
 * The clip of bartek is called promo-bartek, which keeps it apart from clips that several people
 * share. Its still image doubles as the vertical cover, so only promo-bartek-wide.jpg is needed in
 * addition to the usual files of a clip.
 */
const promo = (nick: string, title: string, hashtags: string[]): TownPromoVideo => ({
  ...clip(`promo-${nick}`), title, hashtags, coverVertical: `clips/promo-${nick}.jpg`, coverHorizontal: `clips/promo-${nick}-wide.jpg`,
});

/**
 * Makes a story from a photo name by the same rules as photo(), so the ending of the name sets the
 * size here too. A picture may be both a photo on the profile and a story, as sea-gold is for
 * rafael.
 */
const shown = (name: string): TownStory => ({ type: 'photo', photo: photo(name) });
/**
 * The counterpart for clips. The name is that of a clip, without folder or ending, and one clip
 * may serve several people: river-night is a story of both kenji and minjun.
 */
const filmed = (name: string): TownStory => ({ type: 'video', clip: clip(name) });

/**
 * What has to be written for everybody, because no sensible default exists: who they are, where
 * they live and what they speak. All other fields may be left out and are then filled by client()
 * or drovante(). Leaving out one of the named fields does not compile.
 */
type Sketch = Partial<TownPerson> & Pick<TownPerson, 'nick' | 'firstName' | 'lastName' | 'gender' | 'birthDate' | 'city' | 'country' | 'timezone' | 'latitude' | 'longitude' | 'languages'>;

/**
 * The defaults stand first and the sketch is spread over them, so whatever the sketch names wins.
 * Leaving avatar out gives the path made from the nick, while max writes avatar: null and so has
 * none. The status offline is only a filler: seeding makes every client free. The lists are
 * created on each call and not shared between people.
 */
const client = (sketch: Sketch): TownPerson => ({
  role: 'client', hourlyPrice: null, description: '', hashtags: [], status: 'offline', verified: false, followers: 0,
  avatar: avatar(sketch.nick), cover: null, photos: [], coverVideos: [], promoVideo: null, stories: [], ...sketch,
});

/**
 * Starts from client() for the gaps and then sets the role, which has to come after client()
 * because that fills in client. The sketch is spread once more at the end, so a role written in a
 * sketch would win. Price, status, followers, description and hashtags are required here, since
 * the defaults of a client, such as no price, would make no useful offer. Left-out fields such as
 * verified or cover still fall back to those of client().
 */
const drovante = (sketch: Sketch & Pick<TownPerson, 'hourlyPrice' | 'status' | 'followers' | 'description' | 'hashtags'>): TownPerson => ({
  ...client(sketch), role: 'drovante', ...sketch,
});

/**
 * The order is part of the data. The place gives the id, so ola is 1, bartek 2 and eva 3, and it
 * also sets the day of joining, the hours since somebody was last seen and whether a promo is new.
 * Somebody added at the end leaves the ids alone but moves every earlier joining date back by a
 * week. The relations test counts on 37 drovantes among the 41, on user 2 being Bartek and on his
 * 12 followers, so a change here can call for a change there.
 */
export const townPeople: TownPerson[] = [
  client({ nick: 'ola', firstName: 'Ola', lastName: 'Nowak', gender: 'female', birthDate: '1996-04-18', city: 'Warsaw', country: 'PL', timezone: 'Europe/Warsaw', latitude: 52.2297, longitude: 21.0122, languages: ['en', 'pl'], description: 'I like long walks, short recipes and people who know their city.' }),
  drovante({
    nick: 'bartek', firstName: 'Bartek', lastName: 'Zieliński', gender: 'male', birthDate: '1990-09-03', city: 'Warsaw', country: 'PL', timezone: 'Europe/Warsaw', latitude: 52.2497, longitude: 21.0122,
    hourlyPrice: 36, status: 'online', verified: true, followers: 12, languages: ['pl', 'en', 'de'],
    description: 'I walk you through Warsaw live: the Old Town, the milk bars, the river at sunset. Ask me to turn any corner you like.',
    hashtags: ['warsaw', 'citywalk', 'history', 'food'], cover: photo('old-town-gold-wide'),
    photos: [photo('old-town-day'), photo('skyline-dusk'), photo('park-gold-square')], coverVideos: [clip('town-evening'), clip('river-night')],
    promoVideo: promo('bartek', 'Warsaw, live and on foot', ['warsaw', 'citywalk']), stories: [shown('old-town-night'), filmed('town-evening')],
  }),
  drovante({
    nick: 'eva', firstName: 'Eva', lastName: 'Lindner', gender: 'female', birthDate: '1988-01-27', city: 'Vienna', country: 'AT', timezone: 'Europe/Vienna', latitude: 48.2082, longitude: 16.3738,
    hourlyPrice: 72, status: 'offline', followers: 41, languages: ['de', 'en'],
    description: 'Job interviews and salary talks: we rehearse yours until it feels easy. Twelve years in hiring, on your side of the table now.',
    hashtags: ['career', 'interview', 'coaching'], cover: photo('cafe-day-wide'), photos: [photo('cafe-gold'), photo('library-day')],
  }),
  client({ nick: 'zoe', firstName: 'Zoe', lastName: 'Bennett', gender: 'female', birthDate: '1999-11-08', city: 'London', country: 'GB', timezone: 'Europe/London', latitude: 51.5074, longitude: -0.1278, languages: ['en'] }),
  drovante({
    nick: 'marek', firstName: 'Marek', lastName: 'Wolski', gender: 'male', birthDate: '1967-06-12', city: 'Gdańsk', country: 'PL', timezone: 'Europe/Warsaw', latitude: 54.352, longitude: 18.6466,
    hourlyPrice: 360, status: 'free', verified: true, followers: 208, languages: ['pl', 'en'],
    description: 'Ship owner for thirty years, adviser today. Bring me the contract you are afraid of; one hour usually pays for itself.',
    hashtags: ['business', 'contracts', 'shipping'], cover: photo('sea-dusk-wide'), photos: [photo('sea-gold'), photo('studio-night')],
  }),
  client({ nick: 'ida', firstName: 'Ida', lastName: 'Berg', gender: 'female', birthDate: '1994-02-14', city: 'Stockholm', country: 'SE', timezone: 'Europe/Stockholm', latitude: 59.3293, longitude: 18.0686, languages: ['sv', 'en'] }),
  client({ nick: 'max', firstName: 'Max', lastName: 'Keller', gender: 'male', birthDate: '1985-08-30', city: 'Berlin', country: 'DE', timezone: 'Europe/Berlin', latitude: 52.52, longitude: 13.405, languages: ['de', 'en'], avatar: null }),

  drovante({
    nick: 'amara', firstName: 'Amara', lastName: 'Okafor', gender: 'female', birthDate: '1995-07-21', city: 'Lagos', country: 'NG', timezone: 'Africa/Lagos', latitude: 6.5244, longitude: 3.3792,
    hourlyPrice: 24, status: 'free', verified: true, followers: 486, languages: ['en', 'fr'],
    description: 'Afrobeats steps for beginners. Push the sofa aside, I bring the music and the good mood.', hashtags: ['dance', 'afrobeats', 'fitness'], cover: photo('market-gold-wide'),
    photos: [photo('market-day'), photo('skyline-gold'), photo('sea-day')], promoVideo: promo('amara', 'Your first dance in ten minutes', ['dance', 'afrobeats']), stories: [filmed('market-day-walk'), shown('market-dusk')],
  }),
  drovante({
    nick: 'kenji', firstName: 'Kenji', lastName: 'Mori', gender: 'male', birthDate: '1991-03-09', city: 'Osaka', country: 'JP', timezone: 'Asia/Tokyo', latitude: 34.6937, longitude: 135.5023,
    hourlyPrice: 42, status: 'free', verified: true, followers: 731, languages: ['ja', 'en'],
    description: '夜の大阪を一緒に歩きましょう。 Night walks through Osaka, from noodle counters to quiet shrines.', hashtags: ['osaka', 'streetfood', 'nightwalk'], cover: photo('skyline-night-wide'),
    photos: [photo('skyline-night'), photo('market-dusk'), photo('kitchen-gold')], promoVideo: promo('kenji', 'Osaka after dark', ['osaka', 'nightwalk']), stories: [filmed('river-night')],
  }),
  drovante({
    nick: 'lucia.m', firstName: 'Lucía', lastName: 'Moreno', gender: 'female', birthDate: '1993-05-02', city: 'Seville', country: 'ES', timezone: 'Europe/Madrid', latitude: 37.3891, longitude: -5.9845,
    hourlyPrice: 30, status: 'free', followers: 154, languages: ['es', 'en'],
    description: 'Flamenco desde cero: compás, palmas y muchas risas. También en inglés.', hashtags: ['flamenco', 'baile', 'sevilla'], photos: [photo('old-town-gold'), photo('cafe-dusk')], stories: [shown('old-town-gold')],
  }),
  drovante({
    nick: 'mateo', firstName: 'Mateo', lastName: 'Restrepo', gender: 'male', birthDate: '1998-12-11', city: 'Medellín', country: 'CO', timezone: 'America/Bogota', latitude: 6.2442, longitude: -75.5812,
    hourlyPrice: 12, status: 'free', followers: 89, languages: ['es', 'en', 'pt'],
    description: 'Spanish while we walk: you learn the words for what you see. Coffee farm on Saturdays.', hashtags: ['spanish', 'lessons', 'coffee'], cover: photo('hillside-day-wide'),
    photos: [photo('hillside-day'), photo('cafe-day'), photo('park-day')], promoVideo: promo('mateo', 'Learn Spanish on a coffee farm', ['spanish', 'coffee']),
  }),
  drovante({
    nick: 'priya', firstName: 'Priya', lastName: 'Sharma', gender: 'female', birthDate: '1987-10-19', city: 'Jaipur', country: 'IN', timezone: 'Asia/Kolkata', latitude: 26.9124, longitude: 75.7873,
    hourlyPrice: 18, status: 'free', verified: true, followers: 320, languages: ['hi', 'en'],
    description: 'We cook dinner together, you in your kitchen and I in mine. Bring cumin, I explain the rest.', hashtags: ['cooking', 'vegetarian', 'spices'], cover: photo('kitchen-gold-wide'),
    photos: [photo('kitchen-gold'), photo('market-gold-square'), photo('dunes-dusk')], promoVideo: promo('priya', 'Dal like at home', ['cooking', 'spices']), stories: [filmed('kitchen-steam'), shown('kitchen-day')],
  }),
  drovante({
    nick: 'noor', firstName: 'Noor', lastName: 'Haddad', gender: 'female', birthDate: '1992-08-05', city: 'Amman', country: 'JO', timezone: 'Asia/Amman', latitude: 31.9539, longitude: 35.9106,
    hourlyPrice: 27, status: 'free', followers: 112, languages: ['ar', 'en'],
    description: 'أعلّمك الخط العربي خطوة بخطوة، من أول حرف إلى لوحة كاملة.', hashtags: ['calligraphy', 'arabic', 'art'], photos: [photo('library-dusk'), photo('dunes-gold')],
  }),
  drovante({
    nick: 'yusuf', firstName: 'Yusuf', lastName: 'Demir', gender: 'male', birthDate: '1983-04-25', city: 'Istanbul', country: 'TR', timezone: 'Europe/Istanbul', latitude: 41.0082, longitude: 28.9784,
    hourlyPrice: 33, status: 'free', verified: true, followers: 267, languages: ['tr', 'en', 'de'],
    description: 'My family has sold carpets in the bazaar since 1921. I find you the right one, and the right price.', hashtags: ['istanbul', 'bazaar', 'shopping'], cover: photo('market-day-wide'),
    photos: [photo('market-day'), photo('sea-dusk')], promoVideo: promo('yusuf', 'The bazaar without the tricks', ['istanbul', 'shopping']),
  }),
  drovante({
    nick: 'chloe', firstName: 'Chloé', lastName: 'Laurent', gender: 'female', birthDate: '1997-02-23', city: 'Paris', country: 'FR', timezone: 'Europe/Paris', latitude: 48.8566, longitude: 2.3522,
    hourlyPrice: 48, status: 'free', followers: 1204, verified: true, languages: ['fr', 'en'],
    description: 'Croissants, terrasses et petites adresses. On parle français, doucement, autour d’un café.', hashtags: ['paris', 'french', 'bakery'], cover: photo('cafe-gold-wide'),
    photos: [photo('cafe-day'), photo('old-town-day'), photo('cafe-dusk')], promoVideo: promo('chloe', 'Un café avec Chloé', ['paris', 'french']), stories: [shown('cafe-day'), shown('cafe-dusk')],
  }),
  drovante({
    nick: 'hugo', firstName: 'Hugo', lastName: 'Mercier', gender: 'male', birthDate: '1979-11-30', city: 'Lyon', country: 'FR', timezone: 'Europe/Paris', latitude: 45.764, longitude: 4.8357,
    hourlyPrice: 90, status: 'offline', verified: true, followers: 542, languages: ['fr', 'en'],
    description: 'Twenty years behind the stove. I rescue your sauce while it is still on yours.', hashtags: ['chef', 'cooking', 'wine'], photos: [photo('kitchen-day'), photo('market-gold-square')], stories: [filmed('kitchen-steam')],
  }),
  drovante({
    nick: 'ingrid', firstName: 'Ingrid', lastName: 'Solberg', gender: 'female', birthDate: '1989-06-17', city: 'Bergen', country: 'NO', timezone: 'Europe/Oslo', latitude: 60.3913, longitude: 5.3221,
    hourlyPrice: 60, status: 'free', followers: 398, languages: ['no', 'en', 'sv'],
    description: 'Fjord hikes on your screen, or a route planned for your own legs. Rain included.', hashtags: ['hiking', 'fjords', 'nature'], cover: photo('lake-day-wide'),
    photos: [photo('lake-day'), photo('camp-night'), photo('lake-dawn')], promoVideo: promo('ingrid', 'Up the mountain with me', ['hiking', 'nature']), stories: [shown('lake-day')],
  }),
  drovante({
    nick: 'aino', firstName: 'Aino', lastName: 'Laine', gender: 'female', birthDate: '1990-12-01', city: 'Rovaniemi', country: 'FI', timezone: 'Europe/Helsinki', latitude: 66.5039, longitude: 25.7294,
    hourlyPrice: 45, status: 'free', verified: true, followers: 860, languages: ['fi', 'en', 'sv'],
    description: 'When the sky turns green I go live. You stay warm, I hold the camera.', hashtags: ['aurora', 'lapland', 'night'], cover: photo('camp-night-wide'),
    photos: [photo('camp-night'), photo('lake-night')], promoVideo: promo('aino', 'Northern lights, live', ['aurora', 'lapland']), stories: [filmed('aurora'), shown('camp-night')],
  }),
  drovante({
    nick: 'tomas', firstName: 'Tomas', lastName: 'Kazlauskas', gender: 'male', birthDate: '1986-03-15', city: 'Vilnius', country: 'LT', timezone: 'Europe/Vilnius', latitude: 54.6872, longitude: 25.2797,
    hourlyPrice: 15, status: 'offline', followers: 17, languages: ['lt', 'en', 'ru'], avatar: null,
    description: 'Your bicycle makes a strange noise? Point the camera at it. Most things need one key and ten minutes.', hashtags: ['bicycle', 'repair'], photos: [photo('park-day')],
  }),
  drovante({
    nick: 'janis', firstName: 'Jānis', lastName: 'Ozols', gender: 'male', birthDate: '1981-09-22', city: 'Riga', country: 'LV', timezone: 'Europe/Riga', latitude: 56.9496, longitude: 24.1052,
    hourlyPrice: 21, status: 'free', followers: 64, languages: ['lv', 'en', 'ru'],
    description: 'Carpenter. I tell you which screw, which glue and when to stop.', hashtags: ['wood', 'diy', 'repair'], photos: [photo('atelier-day'), photo('old-town-dusk')],
  }),
  drovante({
    nick: 'sofia', firstName: 'Sofia', lastName: 'Almeida', gender: 'female', birthDate: '1994-07-07', city: 'Lisbon', country: 'PT', timezone: 'Europe/Lisbon', latitude: 38.7223, longitude: -9.1393,
    hourlyPrice: 36, status: 'free', verified: true, followers: 275, languages: ['pt', 'en', 'es'],
    description: 'Watercolours for people who "cannot draw". In one hour you have a postcard to send.', hashtags: ['painting', 'watercolour', 'art'], cover: photo('atelier-gold-wide'),
    photos: [photo('atelier-day'), photo('sea-day'), photo('old-town-gold')], promoVideo: promo('sofia', 'Paint the sea with me', ['painting', 'art']), stories: [shown('atelier-day')],
  }),
  drovante({
    nick: 'rafael', firstName: 'Rafael', lastName: 'Souza', gender: 'male', birthDate: '1996-01-14', city: 'Rio de Janeiro', country: 'BR', timezone: 'America/Sao_Paulo', latitude: -22.9068, longitude: -43.1729,
    hourlyPrice: 30, status: 'free', verified: true, followers: 943, languages: ['pt', 'en', 'es'],
    description: 'Bom dia from the beach! Surf check, samba rhythm or just ten minutes of sun.', hashtags: ['surf', 'samba', 'beach'], cover: photo('sea-day-wide'),
    photos: [photo('sea-day'), photo('sea-gold'), photo('skyline-gold')], promoVideo: promo('rafael', 'Ten minutes of Rio', ['surf', 'beach']), stories: [filmed('beach-day'), shown('sea-gold')],
  }),
  drovante({
    nick: 'mei', firstName: 'Mei', lastName: 'Lin', gender: 'female', birthDate: '1991-05-28', city: 'Taipei', country: 'TW', timezone: 'Asia/Taipei', latitude: 25.033, longitude: 121.5654,
    hourlyPrice: 27, status: 'free', followers: 188, languages: ['zh', 'en'],
    description: '一起喝茶吧。 A quiet hour of mountain tea, from the first leaf to the third cup.', hashtags: ['tea', 'mandarin', 'calm'], photos: [photo('hillside-mist'), photo('lake-mist')], stories: [shown('hillside-mist')],
  }),
  drovante({
    nick: 'minjun', firstName: 'Min-jun', lastName: 'Park', gender: 'male', birthDate: '2000-08-16', city: 'Seoul', country: 'KR', timezone: 'Asia/Seoul', latitude: 37.5665, longitude: 126.978,
    hourlyPrice: 54, status: 'free', verified: true, followers: 2310, languages: ['ko', 'en'],
    description: 'Producer. Send me your demo, we open it together and I show you what makes it move.', hashtags: ['music', 'beats', 'studio'], cover: photo('studio-dusk-wide'),
    photos: [photo('studio-night'), photo('skyline-night')], promoVideo: promo('minjun', 'Your song, one hour later', ['music', 'studio']), stories: [filmed('river-night')],
  }),
  drovante({
    nick: 'olena', firstName: 'Olena', lastName: 'Kovalenko', gender: 'female', birthDate: '1984-04-03', city: 'Lviv', country: 'UA', timezone: 'Europe/Kyiv', latitude: 49.8397, longitude: 24.0297,
    hourlyPrice: 18, status: 'free', verified: true, followers: 301, languages: ['uk', 'pl', 'en'],
    description: 'Уроки фортепіано для дорослих. It is never too late for the first song.', hashtags: ['piano', 'music', 'lessons'], photos: [photo('old-town-dusk'), photo('library-gold-square')],
  }),
  drovante({
    nick: 'giulia', firstName: 'Giulia', lastName: 'Ferri', gender: 'female', birthDate: '1978-10-10', city: 'Bologna', country: 'IT', timezone: 'Europe/Rome', latitude: 44.4949, longitude: 11.3426,
    hourlyPrice: 39, status: 'free', followers: 655, verified: true, languages: ['it', 'en'],
    description: 'Tortellini si imparano guardando le mani. Ti faccio vedere le mie.', hashtags: ['pasta', 'cucina', 'italian'], cover: photo('kitchen-gold-wide'), photos: [photo('kitchen-day'), photo('hillside-gold'), photo('market-day')], stories: [shown('kitchen-gold')],
  }),
  drovante({
    nick: 'katarina', firstName: 'Katarina', lastName: 'Horvat', gender: 'female', birthDate: '1992-06-26', city: 'Split', country: 'HR', timezone: 'Europe/Zagreb', latitude: 43.5081, longitude: 16.4402,
    hourlyPrice: 24, status: 'offline', followers: 143, languages: ['hr', 'en', 'it'],
    description: 'Morning yoga with a view of the sea. Twenty minutes are enough to change a day.', hashtags: ['yoga', 'morning', 'calm'], cover: photo('sea-day-wide'), photos: [photo('sea-gold'), photo('lake-dawn')],
  }),
  drovante({
    nick: 'zsofi', firstName: 'Zsófi', lastName: 'Nagy', gender: 'female', birthDate: '1995-09-12', city: 'Budapest', country: 'HU', timezone: 'Europe/Budapest', latitude: 47.4979, longitude: 19.0402,
    hourlyPrice: 21, status: 'free', followers: 96, languages: ['hu', 'en', 'de'],
    description: 'Which bath, which bar, which bridge? Ask somebody who lives between them.', hashtags: ['budapest', 'nightlife', 'citywalk'], photos: [photo('skyline-dusk'), photo('cafe-dusk')], stories: [filmed('town-evening')],
  }),
  drovante({
    nick: 'wayan', firstName: 'Wayan', lastName: 'Putra', gender: 'male', birthDate: '1988-02-08', city: 'Ubud', country: 'ID', timezone: 'Asia/Makassar', latitude: -8.5069, longitude: 115.2625,
    hourlyPrice: 9, status: 'free', followers: 412, languages: ['id', 'en'],
    description: 'Selamat pagi! Breathing, stretching and the sound of the fields.', hashtags: ['meditation', 'yoga', 'bali'], cover: photo('hillside-day-wide'), photos: [photo('hillside-gold'), photo('lake-mist')],
  }),
  drovante({
    nick: 'sari', firstName: 'Sari', lastName: 'Wijaya', gender: 'female', birthDate: '1999-03-31', city: 'Jakarta', country: 'ID', timezone: 'Asia/Jakarta', latitude: -6.2088, longitude: 106.8456,
    hourlyPrice: 15, status: 'offline', followers: 28, languages: ['id', 'en'], avatar: null,
    description: 'Stuck in a spreadsheet? Share your screen and we untangle it.', hashtags: ['spreadsheets', 'office', 'help'], photos: [photo('studio-day')],
  }),
  drovante({
    nick: 'liam', firstName: 'Liam', lastName: 'Byrne', gender: 'male', birthDate: '1976-03-17', city: 'Galway', country: 'IE', timezone: 'Europe/Dublin', latitude: 53.2707, longitude: -9.0568,
    hourlyPrice: 24, status: 'free', verified: true, followers: 519, languages: ['en'],
    description: 'Bedtime stories for children and for tired grown-ups. Dragons on request.', hashtags: ['stories', 'reading', 'family'], cover: photo('library-dusk-wide'), photos: [photo('library-dusk'), photo('hillside-mist')], stories: [shown('library-dusk')],
  }),
  drovante({
    nick: 'grace', firstName: 'Grace', lastName: 'Wanjiru', gender: 'female', birthDate: '1993-11-05', city: 'Nairobi', country: 'KE', timezone: 'Africa/Nairobi', latitude: -1.2921, longitude: 36.8219,
    hourlyPrice: 42, status: 'free', verified: true, followers: 777, languages: ['en', 'sw'],
    description: 'Safari guide. At six in the morning the animals are awake, and so am I.', hashtags: ['safari', 'wildlife', 'sunrise'], cover: photo('dunes-gold-wide'),
    photos: [photo('dunes-gold'), photo('camp-dusk'), photo('hillside-gold')], promoVideo: promo('grace', 'Sunrise with Grace', ['safari', 'sunrise']), stories: [shown('camp-dusk')],
  }),
  drovante({
    nick: 'kofi', firstName: 'Kofi', lastName: 'Mensah', gender: 'male', birthDate: '1990-05-20', city: 'Accra', country: 'GH', timezone: 'Africa/Accra', latitude: 5.6037, longitude: -0.187,
    hourlyPrice: 18, status: 'free', followers: 231, languages: ['en'],
    description: 'Rhythm lessons with whatever stands on your table. Drums are optional.', hashtags: ['drums', 'rhythm', 'music'], photos: [photo('sea-dusk'), photo('market-dusk')],
  }),
  drovante({
    nick: 'ava', firstName: 'Ava', lastName: 'Tremblay', gender: 'female', birthDate: '1982-12-19', city: 'Montreal', country: 'CA', timezone: 'America/Toronto', latitude: 45.5017, longitude: -73.5673,
    hourlyPrice: 120, status: 'free', verified: true, followers: 1089, languages: ['en', 'fr'],
    description: 'Tax and money questions in plain words. You leave with a list of three things to do.', hashtags: ['money', 'taxes', 'advice'], cover: photo('skyline-day-wide'), photos: [photo('skyline-gold'), photo('studio-day')],
  }),
  drovante({
    nick: 'jackson', firstName: 'Jackson', lastName: 'Reed', gender: 'male', birthDate: '1974-07-04', city: 'Austin', country: 'US', timezone: 'America/Chicago', latitude: 30.2672, longitude: -97.7431,
    hourlyPrice: 66, status: 'offline', followers: 350, languages: ['en', 'es'],
    description: 'Brisket hotline. I have saved more barbecues than the fire department.', hashtags: ['barbecue', 'grill', 'guitar'], photos: [photo('dunes-dusk'), photo('studio-night')],
  }),
  drovante({
    nick: 'camila', firstName: 'Camila', lastName: 'Rossi', gender: 'female', birthDate: '1989-08-24', city: 'Buenos Aires', country: 'AR', timezone: 'America/Argentina/Buenos_Aires', latitude: -34.6037, longitude: -58.3816,
    hourlyPrice: 33, status: 'free', verified: true, followers: 624, languages: ['es', 'en', 'it'],
    description: 'Tango empieza caminando. Un paso, una pausa, otro paso.', hashtags: ['tango', 'dance', 'buenosaires'], cover: photo('old-town-gold-wide'), photos: [photo('old-town-dusk'), photo('skyline-gold')], stories: [shown('skyline-dusk')],
  }),
  drovante({
    nick: 'diego', firstName: 'Diego', lastName: 'Hernández', gender: 'male', birthDate: '1985-05-05', city: 'Mexico City', country: 'MX', timezone: 'America/Mexico_City', latitude: 19.4326, longitude: -99.1332,
    hourlyPrice: 21, status: 'free', followers: 407, languages: ['es', 'en'],
    description: 'Murales, mercados y los mejores tacos. Tú eliges la esquina, yo camino.', hashtags: ['streetart', 'tacos', 'mexico'], cover: photo('market-gold-wide'), photos: [photo('market-dusk'), photo('atelier-day')], stories: [filmed('market-day-walk')],
  }),
  drovante({
    nick: 'leila', firstName: 'Leila', lastName: 'Benali', gender: 'female', birthDate: '1996-10-02', city: 'Marrakesh', country: 'MA', timezone: 'Africa/Casablanca', latitude: 31.6295, longitude: -7.9811,
    hourlyPrice: 18, status: 'free', followers: 256, languages: ['ar', 'fr', 'en'],
    description: 'Je choisis pour vous au souk: lampes, épices, cuir. Envoi possible partout.', hashtags: ['marrakech', 'shopping', 'spices'], photos: [photo('dunes-day'), photo('market-day')],
  }),
  drovante({
    nick: 'omar', firstName: 'Omar', lastName: 'Mansour', gender: 'male', birthDate: '1980-01-09', city: 'Cairo', country: 'EG', timezone: 'Africa/Cairo', latitude: 30.0444, longitude: 31.2357,
    hourlyPrice: 30, status: 'free', verified: true, followers: 834, languages: ['ar', 'en'],
    description: 'مرشد سياحي وعاشق للتاريخ. أحكي لك مصر كما لم تسمعها من قبل.', hashtags: ['history', 'egypt', 'stories'], cover: photo('dunes-gold-wide'), photos: [photo('dunes-gold'), photo('skyline-dusk')], stories: [shown('dunes-gold')],
  }),
  drovante({
    nick: 'nina', firstName: 'Nina', lastName: 'Walsh', gender: 'female', birthDate: '1998-04-29', city: 'Melbourne', country: 'AU', timezone: 'Australia/Melbourne', latitude: -37.8136, longitude: 144.9631,
    hourlyPrice: 6, status: 'free', followers: 73, languages: ['en'],
    description: 'Barista on a break. I will look at your espresso and tell you the truth, kindly.', hashtags: ['coffee', 'barista'], photos: [photo('cafe-gold'), photo('park-gold-square')], stories: [shown('cafe-dusk')],
  }),
  drovante({
    nick: 'thandi', firstName: 'Thandi', lastName: 'Dlamini', gender: 'female', birthDate: '1987-09-24', city: 'Cape Town', country: 'ZA', timezone: 'Africa/Johannesburg', latitude: -33.9249, longitude: 18.4241,
    hourlyPrice: 240, status: 'offline', verified: true, followers: 3420, languages: ['en', 'zu', 'af'],
    description: 'I have spoken on the big stages. Let us make your five minutes the ones people remember.', hashtags: ['speaking', 'stage', 'coaching'], cover: photo('lake-day-wide'), photos: [photo('lake-dawn'), photo('studio-dusk')],
  }),
];

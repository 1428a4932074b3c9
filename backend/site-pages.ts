// The pages about the service that the app shows: short, and true for a service that runs on one machine.
import type { Text } from './server/backend.ts';

type Page = Record<keyof Text, { title: string; paragraphs: [heading: string, text: string][] }>;

const PAGES: Record<number, Page> = {
  1: {
    en: {
      title: 'Terms of Service',
      paragraphs: [
        ['What Drovo is', 'Drovo brings together people who need something done and Drovantes who do it: live by video, or in person. The agreement about a job is between the two of you; we provide the app, the call and the payment.'],
        ['Your account', 'You may offer your time as a Drovante from the age of 18. One person has one account. Keep your password to yourself: whatever happens through your account counts as done by you.'],
        ['What a call costs', 'A Drovante sets an hourly price and you see it before you call. The first minute of a video connection is free. After that every second is charged from your wallet, until one of you hangs up or the money is used up.'],
        ['Your wallet', 'You pay in before you call. Promotional money is spent first and cannot be paid out. A Drovante can pay out what was earned at any time.'],
        ['What is not allowed', 'Whoever threatens, deceives or harasses others, or offers something that is against the law, gets a yellow card. Whoever goes on, or does serious harm, loses the account.'],
        ['Leaving', 'You can delete your account in the settings whenever you like. Your profile disappears at once from every device; what is left in your wallet should be paid out before.'],
      ],
    },
    pl: {
      title: 'Regulamin',
      paragraphs: [
        ['Czym jest Drovo', 'Drovo łączy osoby, które potrzebują pomocy, z Drovantami, którzy jej udzielają: na żywo przez wideo albo osobiście. Umowę o zlecenie zawieracie między sobą; my zapewniamy aplikację, połączenie i płatność.'],
        ['Twoje konto', 'Swój czas jako Drovant możesz oferować od 18. roku życia. Jedna osoba ma jedno konto. Nikomu nie podawaj hasła: to, co dzieje się przez Twoje konto, uznaje się za Twoje działanie.'],
        ['Ile kosztuje połączenie', 'Drovant ustala stawkę godzinową i widzisz ją przed połączeniem. Pierwsza minuta połączenia wideo jest bezpłatna. Potem każda sekunda jest pobierana z Twojego portfela, aż ktoś się rozłączy albo skończą się środki.'],
        ['Twój portfel', 'Wpłacasz, zanim zadzwonisz. Środki promocyjne są wydawane jako pierwsze i nie można ich wypłacić. Drovant może wypłacić zarobione pieniądze w każdej chwili.'],
        ['Czego nie wolno', 'Kto grozi, oszukuje lub nęka innych albo oferuje coś niezgodnego z prawem, dostaje żółtą kartkę. Kto nie przestaje lub wyrządza poważną szkodę, traci konto.'],
        ['Odejście', 'Konto możesz usunąć w ustawieniach, kiedy zechcesz. Profil znika od razu ze wszystkich urządzeń; środki z portfela wypłać wcześniej.'],
      ],
    },
    ar: {
      title: 'شروط الخدمة',
      paragraphs: [
        ['ما هو دروفو', 'يجمع دروفو بين من يحتاج إلى إنجاز أمر ما ومن ينجزه: مباشرة بالفيديو أو وجهًا لوجه. الاتفاق على العمل بينكما، ونحن نوفر التطبيق والمكالمة والدفع.'],
        ['حسابك', 'يمكنك عرض وقتك كدروفانتي من سن 18 عامًا. لكل شخص حساب واحد. احتفظ بكلمة مرورك لنفسك: كل ما يحدث عبر حسابك يُحسب عليك.'],
        ['كم تكلف المكالمة', 'يحدد الدروفانتي سعرًا للساعة وتراه قبل أن تتصل. الدقيقة الأولى من مكالمة الفيديو مجانية. بعد ذلك تُخصم كل ثانية من محفظتك حتى ينهي أحدكما المكالمة أو ينفد الرصيد.'],
        ['محفظتك', 'تشحن رصيدك قبل الاتصال. يُنفق الرصيد الترويجي أولًا ولا يمكن سحبه. يمكن للدروفانتي سحب ما كسبه في أي وقت.'],
        ['ما لا يُسمح به', 'من يهدد الآخرين أو يخدعهم أو يضايقهم أو يعرض ما يخالف القانون يحصل على بطاقة صفراء. ومن يستمر أو يسبب ضررًا جسيمًا يفقد حسابه.'],
        ['المغادرة', 'يمكنك حذف حسابك من الإعدادات متى شئت. يختفي ملفك فورًا من كل الأجهزة؛ اسحب ما بقي في محفظتك قبل ذلك.'],
      ],
    },
  },
  2: {
    en: {
      title: 'Privacy Policy',
      paragraphs: [
        ['What we keep', 'Your e-mail address, your nick, what you write in your profile, the pictures and videos that you upload, your messages, your calls with their times and prices, and the movements of your wallet.'],
        ['What others see', 'Your profile and whether you are there. Your e-mail address, your phone number and your wallet are seen by you alone. Who chooses to be invisible looks absent to everybody.'],
        ['Where you are', 'Your position appears on the map only after you have put it there, and only for as long as you chose. Distances are worked out on your own phone.'],
        ['Calls', 'Picture and sound go from phone to phone. A recording is made only when one of you saves the call.'],
        ['Your rights', 'You can read and change your data in the app, and delete it with your account.'],
      ],
    },
    pl: {
      title: 'Polityka prywatności',
      paragraphs: [
        ['Co przechowujemy', 'Twój adres e-mail, nick, treść profilu, przesłane zdjęcia i filmy, wiadomości, połączenia z ich czasem i ceną oraz operacje w portfelu.'],
        ['Co widzą inni', 'Twój profil i to, czy jesteś dostępny. Adres e-mail, numer telefonu i portfel widzisz tylko Ty. Kto wybierze niewidoczność, dla wszystkich wygląda na nieobecnego.'],
        ['Gdzie jesteś', 'Twoja pozycja pojawia się na mapie dopiero, gdy ją tam umieścisz, i tylko na wybrany czas. Odległości oblicza Twój własny telefon.'],
        ['Połączenia', 'Obraz i dźwięk płyną z telefonu do telefonu. Nagranie powstaje tylko wtedy, gdy jedno z Was zapisze połączenie.'],
        ['Twoje prawa', 'Swoje dane możesz czytać i zmieniać w aplikacji oraz usunąć je razem z kontem.'],
      ],
    },
    ar: {
      title: 'سياسة الخصوصية',
      paragraphs: [
        ['ما نحتفظ به', 'بريدك الإلكتروني واسمك المستعار وما تكتبه في ملفك والصور والفيديوهات التي ترفعها ورسائلك ومكالماتك بأوقاتها وأسعارها وحركات محفظتك.'],
        ['ما يراه الآخرون', 'ملفك وهل أنت متاح. أما بريدك ورقم هاتفك ومحفظتك فلا يراها سواك. ومن يختار الاختفاء يبدو غائبًا للجميع.'],
        ['أين أنت', 'لا يظهر موقعك على الخريطة إلا بعد أن تضعه أنت، وللمدة التي اخترتها فقط. تُحسب المسافات على هاتفك.'],
        ['المكالمات', 'تنتقل الصورة والصوت من هاتف إلى هاتف. ولا يُحفظ تسجيل إلا إذا حفظ أحدكما المكالمة.'],
        ['حقوقك', 'يمكنك قراءة بياناتك وتغييرها في التطبيق وحذفها مع حسابك.'],
      ],
    },
  },
  4: {
    en: {
      title: 'Community Guidelines',
      paragraphs: [
        ['Be kind', 'There is a person on the other side. Say hello, listen, and say thank you, also when it did not work out.'],
        ['Be honest', 'Show yourself as you are and offer only what you can do. Agree on what is to be done before the minutes run.'],
        ['Keep it clean', 'No nudity, no violence, no hate, nothing that harms children. Not in pictures, not in videos, not in messages, not in a call.'],
        ['Keep it here', 'Pay through the app: only then can we help when something goes wrong.'],
        ['Speak up', 'Report whoever does not keep to this, or block them. Nobody learns who reported them.'],
      ],
    },
    pl: {
      title: 'Zasady społeczności',
      paragraphs: [
        ['Bądź życzliwy', 'Po drugiej stronie jest człowiek. Przywitaj się, wysłuchaj i podziękuj, także wtedy, gdy się nie udało.'],
        ['Bądź uczciwy', 'Pokaż się takim, jakim jesteś, i oferuj tylko to, co potrafisz. Ustalcie, co jest do zrobienia, zanim zaczną płynąć minuty.'],
        ['Zachowaj przyzwoitość', 'Żadnej nagości, przemocy ani nienawiści, niczego, co krzywdzi dzieci. Ani na zdjęciach i filmach, ani w wiadomościach, ani podczas połączenia.'],
        ['Zostań w aplikacji', 'Płać przez aplikację: tylko wtedy możemy pomóc, gdy coś pójdzie nie tak.'],
        ['Reaguj', 'Zgłoś lub zablokuj każdego, kto łamie te zasady. Nikt nie dowie się, kto go zgłosił.'],
      ],
    },
    ar: {
      title: 'إرشادات المجتمع',
      paragraphs: [
        ['كن لطيفًا', 'هناك إنسان على الطرف الآخر. ألقِ التحية واستمع واشكر، حتى إن لم ينجح الأمر.'],
        ['كن صادقًا', 'أظهر نفسك كما أنت واعرض ما تستطيع فعله فقط. اتفقا على المطلوب قبل أن تبدأ الدقائق.'],
        ['حافظ على الاحترام', 'لا عُري ولا عنف ولا كراهية ولا ما يؤذي الأطفال. لا في الصور ولا في الفيديوهات ولا في الرسائل ولا في المكالمات.'],
        ['ابقَ في التطبيق', 'ادفع عبر التطبيق: عندها فقط يمكننا المساعدة إذا حدث خطأ ما.'],
        ['تكلّم', 'أبلغ عمّن لا يلتزم بذلك أو احظره. لن يعرف أحد من أبلغ عنه.'],
      ],
    },
  },
};

/** 1 terms, 2 privacy policy, 4 community guidelines. */
export function sitePage(number: number, language: string): { title: string; content: string } | null {
  const page = PAGES[number];
  if (!page) return null;
  const { title, paragraphs } = page[language in page ? language as keyof Text : 'en'];
  return { title, content: paragraphs.map(([heading, text]) => `<h3>${heading}</h3><p>${text}</p>`).join('\n') };
}

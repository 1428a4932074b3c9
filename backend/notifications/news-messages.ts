import type { Text } from '../server/backend.ts';

interface Message { title: Text; subtitle: Text; content: Text }

/** Newest first. */
export const MESSAGES: Message[] = [
  {
    title: { en: 'Stories are here', pl: 'Relacje już są', ar: 'القصص وصلت' },
    subtitle: { en: 'Show what you are doing today, in a photo or a short video.', pl: 'Pokaż, co dziś robisz: na zdjęciu lub krótkim filmie.', ar: 'شارك ما تفعله اليوم بصورة أو فيديو قصير.' },
    content: {
      en: '<h3>Stories are here</h3><p>Add a <b>photo</b> or a <b>short video</b>: it appears above the list of people.</p><ul><li>See who has watched it.</li><li>Answer a high five with a ready-made reply.</li></ul>',
      pl: '<h3>Relacje już są</h3><p>Dodaj <b>zdjęcie</b> lub <b>krótki film</b>: pojawi się nad listą osób.</p><ul><li>Sprawdź, kto je obejrzał.</li><li>Odpowiedz na piątkę gotowym tekstem.</li></ul>',
      ar: '<h3>القصص وصلت</h3><p>أضف <b>صورة</b> أو <b>فيديو قصيرًا</b> وسيظهر فوق قائمة الأشخاص.</p><ul><li>اعرف من شاهدها.</li><li>رد على التحية برد جاهز.</li></ul>',
    },
  },
  {
    title: { en: 'The first minute is free', pl: 'Pierwsza minuta jest darmowa', ar: 'الدقيقة الأولى مجانية' },
    subtitle: { en: 'Say hello first, pay when you stay.', pl: 'Najpierw się przywitaj, płać, gdy zostajesz.', ar: 'ألقِ التحية أولًا، وادفع إن بقيت.' },
    content: {
      en: '<p>Every video connection starts with a free minute. The clock on the screen shows when it ends, and every second after that is counted.</p>',
      pl: '<p>Każde połączenie wideo zaczyna się darmową minutą. Zegar na ekranie pokazuje, kiedy się kończy; potem liczy się każda sekunda.</p>',
      ar: '<p>يبدأ كل اتصال فيديو بدقيقة مجانية. تعرض الساعة على الشاشة موعد انتهائها، وبعدها تُحتسب كل ثانية.</p>',
    },
  },
  {
    title: { en: 'Find people near you', pl: 'Znajdź osoby w pobliżu', ar: 'اعثر على أشخاص بالقرب منك' },
    subtitle: { en: 'The map shows who is around and free right now.', pl: 'Mapa pokazuje, kto jest w pobliżu i ma teraz czas.', ar: 'تعرض الخريطة من هو قريب ومتاح الآن.' },
    content: {
      en: '<p>Open the map, move it where you like and tap a pin to see who is behind it.</p>',
      pl: '<p>Otwórz mapę, przesuń ją, dokąd chcesz, i dotknij pinezki, aby zobaczyć, kto się za nią kryje.</p>',
      ar: '<p>افتح الخريطة وحرّكها إلى حيث تريد ثم المس الدبوس لترى من وراءه.</p>',
    },
  },
  {
    title: { en: 'A better promo video', pl: 'Lepsze wideo promocyjne', ar: 'فيديو ترويجي أفضل' },
    subtitle: { en: 'Three small things that make people stop and look.', pl: 'Trzy drobiazgi, które przyciągają wzrok.', ar: 'ثلاثة أمور صغيرة تلفت الأنظار.' },
    content: {
      en: '<ol><li>Film against the wall, not against the window.</li><li>Say in one sentence what you offer.</li><li>Stay under thirty seconds.</li></ol>',
      pl: '<ol><li>Stań naprzeciw okna, nie tyłem do niego.</li><li>Powiedz w jednym zdaniu, co oferujesz.</li><li>Zmieść się w trzydziestu sekundach.</li></ol>',
      ar: '<ol><li>صوّر والنافذة أمامك لا خلفك.</li><li>قل في جملة واحدة ما تقدمه.</li><li>لا تتجاوز ثلاثين ثانية.</li></ol>',
    },
  },
  {
    title: { en: 'Stay safe', pl: 'Dbaj o bezpieczeństwo', ar: 'حافظ على سلامتك' },
    subtitle: { en: 'Keep payments inside the app and report what feels wrong.', pl: 'Płać tylko w aplikacji i zgłaszaj to, co budzi niepokój.', ar: 'ادفع داخل التطبيق فقط وأبلغ عما يثير قلقك.' },
    content: {
      en: '<p>Nobody from Drovo will ever ask for your password. If somebody wants money outside the app, <b>report them</b> from their profile.</p>',
      pl: '<p>Nikt z Drovo nigdy nie poprosi o twoje hasło. Jeśli ktoś chce pieniędzy poza aplikacją, <b>zgłoś go</b> z jego profilu.</p>',
      ar: '<p>لن يطلب أحد من Drovo كلمة مرورك أبدًا. إذا طلب أحدهم مالًا خارج التطبيق <b>فأبلغ عنه</b> من ملفه الشخصي.</p>',
    },
  },
  {
    title: { en: 'Your code, your reward', pl: 'Twój kod, twoja nagroda', ar: 'رمزك، مكافأتك' },
    subtitle: { en: 'Invite friends with your nick as the code.', pl: 'Zapraszaj znajomych; kodem jest twój nick.', ar: 'ادعُ أصدقاءك واجعل اسمك المستعار رمزًا.' },
    content: {
      en: '<p>Who registers with your nick as the recommendation code brings you a share of their earnings, for good.</p>',
      pl: '<p>Kto poda twój nick jako kod polecenia przy rejestracji, przynosi ci udział w swoich zarobkach, na zawsze.</p>',
      ar: '<p>من يسجل مستخدمًا اسمك المستعار رمزًا للتوصية يمنحك نصيبًا من أرباحه إلى الأبد.</p>',
    },
  },
  {
    title: { en: 'Dark mode', pl: 'Tryb ciemny', ar: 'الوضع الداكن' },
    subtitle: { en: 'Easier on your eyes in the evening.', pl: 'Wieczorem lżej dla oczu.', ar: 'أريح لعينيك في المساء.' },
    content: {
      en: '<p>Switch it on in the settings. Your other devices follow.</p>',
      pl: '<p>Włącz go w ustawieniach. Pozostałe urządzenia zrobią to samo.</p>',
      ar: '<p>فعّله من الإعدادات، وستتبعه أجهزتك الأخرى.</p>',
    },
  },
  {
    title: { en: 'Verified profiles', pl: 'Zweryfikowane profile', ar: 'الملفات الموثقة' },
    subtitle: { en: 'What the green check mark means.', pl: 'Co oznacza zielony znaczek.', ar: 'ما معنى العلامة الخضراء.' },
    content: {
      en: '<p>The address of a verified user was confirmed with a code sent by post.</p>',
      pl: '<p>Adres zweryfikowanego użytkownika potwierdzono kodem wysłanym pocztą.</p>',
      ar: '<p>تم تأكيد عنوان المستخدم الموثق برمز أُرسل بالبريد.</p>',
    },
  },
  {
    title: { en: 'Speak with the world', pl: 'Rozmawiaj ze światem', ar: 'تحدث مع العالم' },
    subtitle: { en: 'Drovo in twenty-five languages.', pl: 'Drovo w dwudziestu pięciu językach.', ar: 'Drovo بخمس وعشرين لغة.' },
    content: {
      en: '<p>Choose the language of the app in the settings, and the languages that you speak in your profile.</p>',
      pl: '<p>Język aplikacji wybierzesz w ustawieniach, a języki, którymi mówisz, w swoim profilu.</p>',
      ar: '<p>اختر لغة التطبيق من الإعدادات، واللغات التي تتحدثها من ملفك الشخصي.</p>',
    },
  },
  {
    title: { en: 'Tips say thank you', pl: 'Napiwek mówi „dziękuję”', ar: 'الإكرامية تقول شكرًا' },
    subtitle: { en: 'After a connection you can add a little more.', pl: 'Po połączeniu możesz dorzucić coś ekstra.', ar: 'يمكنك إضافة القليل بعد الاتصال.' },
    content: {
      en: '<p>The whole tip goes to the person who helped you.</p>',
      pl: '<p>Cały napiwek trafia do osoby, która ci pomogła.</p>',
      ar: '<p>تذهب الإكرامية كاملة إلى من ساعدك.</p>',
    },
  },
  {
    title: { en: 'Welcome to Drovo', pl: 'Witaj w Drovo', ar: 'مرحبًا بك في Drovo' },
    subtitle: { en: 'Somebody, somewhere, is free to help you.', pl: 'Ktoś gdzieś ma czas, żeby ci pomóc.', ar: 'هناك دائمًا من هو متاح لمساعدتك.' },
    content: {
      en: '<p>Look around, follow the people you like and call whoever is active.</p>',
      pl: '<p>Rozejrzyj się, obserwuj osoby, które lubisz, i dzwoń do tych, które są aktywne.</p>',
      ar: '<p>تجوّل، وتابع من يعجبك، واتصل بمن هو نشط.</p>',
    },
  },
];

import {
  callOutline, chatbubbleEllipsesOutline, chatbubbleOutline, downloadOutline, ellipsisHorizontalOutline, logoFacebook, logoInstagram,
  logoSnapchat, logoTwitter, logoWhatsapp, mailOutline,
} from 'ionicons/icons';

/** Apps by their package name, with what stands under their tile. */
const APPS = {
  'com.facebook.katana': { label: 'Facebook', icon: logoFacebook },
  'com.facebook.orca': { label: 'Messenger', icon: chatbubbleEllipsesOutline },
  'com.instagram.android': { label: 'Instagram', icon: logoInstagram },
  'com.whatsapp': { label: 'WhatsApp', icon: logoWhatsapp },
  'com.android.email': { label: 'Email', icon: mailOutline },
  'com.snapchat.android': { label: 'Snapchat', icon: logoSnapchat },
  'com.viber.voip': { label: 'Viber', icon: callOutline },
  'com.twitter.android': { label: 'Twitter', icon: logoTwitter },
  'com.android.mms': { label: 'SMS', icon: chatbubbleOutline },
};

/** "other" is whatever the person chooses on the system's share sheet. */
export const SHARE_TARGETS = {
  ...APPS,
  save: { label: 'zapisz', icon: downloadOutline },
  other: { label: 'other', icon: ellipsisHorizontalOutline },
};

export type ShareTarget = keyof typeof SHARE_TARGETS;

export const SHARE_APPS = Object.keys(APPS) as (keyof typeof APPS)[];
export const INSTAGRAM = 'com.instagram.android';

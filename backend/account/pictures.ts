// The pictures of a profile: avatar, cover, gallery, and the covers and texts of the promo video.
import type { PictureReply, PromoImagesReply } from '../../contract/replies.ts';
import { MOST_PHOTOS, type UiLanguage } from '../../contract/words.ts';
import { PROMO_TEXTS } from '../promo/promo.ts';
import { personAt } from '../server/answers.ts';
import { address } from '../server/asking.ts';
import { type Backend, Refused } from '../server/backend.ts';
import { number, oneOf, take } from '../server/fields.ts';
import { say, type Text } from '../texts/texts.ts';
import { tellFollowers } from '../town/relations.ts';
import type { Person, PromoVideo } from '../town/town.ts';

const NO_PICTURE: Text = 'This picture cannot be used. Take a JPEG or PNG of up to 12 MB';
const GALLERY_FULL: Text = 'A gallery holds [photos] photos. Delete one first';

export function pictures(backend: Backend): void {
  const { people } = backend;

  // For routes that can't do without a picture. It throws before its caller assigns anything, so a
  // refused picture leaves the old one in place.
  const saved = (picture: unknown, language: UiLanguage): string => {
    const path = backend.files.savePicture(picture);
    if (!path) throw new Refused({ status: 'validation', message: say(language, NO_PICTURE) });
    return path;
  };

  // Avatar and cover

  const avatar = (me: Person): PictureReply => ({ ...people.avatar(me), picture_size: me.avatar ? 100 : null });

  backend.route('GET /user/profile/picture/', ({ me }) => avatar(me));
  backend.pictureRoute('PUT /user/profile/picture/', ({ me, body, language }) => {
    const path = saved(body['picture'], language);
    // The same picture sent again comes back with the same path. Stopping here keeps followers
    // from hearing of it twice.
    if (path === me.avatar?.path) return avatar(me);
    me.avatar = { path, path_thumbnail: path };
    tellFollowers(backend, me, 'profile-picture');
    return avatar(me);
  });
  backend.route('POST /delete/account/avatar/', ({ me }) => {
    me.avatar = null;
  });

  backend.route('GET /user/profile/cover/', ({ me }) => ({ path: address(me.cover) }));
  backend.pictureRoute('PUT /user/profile/cover/', ({ me, body, language }) => {
    me.cover = saved(body['picture'], language);
  });

  // Gallery

  /** The side of the account that asks: its gallery is the one that changes. */
  const side = (type: string | undefined): 'drovante' | 'client' => {
    // Throws on anything else, because the result is used as a key of the photo: `photo[type]` is
    // read and written with it.
    if (type !== 'drovante' && type !== 'client') throw new Refused({ status: 'validation' });
    return type;
  };

  backend.route('GET /user/photo/', ({ me }) => ({ photos: people.photos(me) }));
  backend.route('GET /user/photo/:id', ({ params }) => ({ photos: people.photos(personAt(backend, params['id'])) }));
  backend.pictureRoute('POST /user/photo/', ({ me, body, query, language }) => {
    const type = side(query['type']);
    // Saved before the gallery is looked at, since the path is what shows whether this picture is
    // there already.
    const path = saved(body['picture'], language);
    const gallery = me.photos.filter(photo => photo[type]);
    // Sent again, since the answer got lost.
    if (gallery.some(photo => photo.path === path)) return;
    // Stands after the test for a repeat: the twelfth photo sent again must be answered with ok,
    // not with a full gallery.
    if (gallery.length >= MOST_PHOTOS) throw new Refused({ status: 'error', message: say(language, GALLERY_FULL, { photos: MOST_PHOTOS }) });
    // A picture that is already on the other side gets a second entry with its own id here, so
    // each side can delete its own.
    me.photos.push({ id: backend.town.newPhotoId(), path, path_thumbnail: path, drovante: type === 'drovante', client: type === 'client' });
  });
  backend.route('DELETE /user/photo/:id', ({ me, params, query }) => {
    const type = side(query['type']);
    const photo = me.photos.find(({ id }) => id === Number(params['id']));
    // One that is gone already may be asked for again, when the answer got lost.
    if (!photo) return;
    // A photo can be on both sides. Deleted as "drovante", it stays for "client", and the filter
    // below drops it once neither side shows it.
    photo[type] = false;
    me.photos = me.photos.filter(({ drovante, client }) => drovante || client);
  });

  backend.route('POST /delete/account/cover-video/:id', ({ me, params }) => {
    // The id in the path is the position of the video. The others keep their positions, so a gap
    // stays, and a repeated request finds nothing to remove.
    me.coverVideos = me.coverVideos.filter(({ order_position }) => order_position !== Number(params['id']));
  });

  // Promo video: its file comes through the upload server, texts and covers come here, those of a new one before the file.

  const promoChanges = (body: Record<string, unknown>): Partial<PromoVideo> => {
    const { taken, refused } = take<PromoVideo>(body, {
      ...PROMO_TEXTS, rotate: oneOf([0, 90]), width: number(0, 10_000), height: number(0, 10_000),
    });
    // Refuses before any cover is saved, so a bad text leaves no file behind.
    if (refused.length) throw new Refused({ status: 'validation' });
    // A cover that has not changed comes back as the address where it lies.
    const covers = { cover: body['coverVertical'], coverSmall: body['coverHorizontal'], coverWhole: body['coverOriginal'] };
    for (const [name, picture] of Object.entries(covers)) {
      // Unlike `saved`, this passes over a picture that can't be used: the name is left out of the
      // changes, and the cover stored before stays.
      const path = typeof picture === 'string' && picture.startsWith('data:') ? backend.files.savePicture(picture) : null;
      if (path) taken[name as keyof typeof covers] = path;
    }
    return taken;
  };

  backend.pictureRoute('PUT /user/profile/promo/video/', ({ me, body }) => {
    // Goes to the present video, or to the waiting one while there is none. The changes are
    // complete before they are assigned, so a refusal alters nothing.
    Object.assign(me.promo ?? me.nextPromo, promoChanges(body));
  });
  backend.pictureRoute('PUT /user/profile/promo/video/waiting', ({ me, body }) => {
    // Goes to the waiting video even when there is a present one, which keeps its texts and covers
    // until the new file arrives.
    Object.assign(me.nextPromo, promoChanges(body));
  });
  backend.pictureRoute('PUT /user/profile/promo/', ({ me, body, language }) => {
    (me.promo ?? me.nextPromo).cover = saved(body['picture'], language);
  });
  const images = ({ promo, nextPromo }: Person): PromoImagesReply => {
    const { cover, coverSmall, coverWhole } = promo ?? nextPromo;
    // Without a whole cover the small one stands in for it.
    return { path_promo: address(cover), path_promo_small: address(coverSmall), path_promo_clear: address(coverWhole ?? coverSmall) };
  };
  backend.route('GET /user/profile/promo/images', ({ me }) => images(me));
  backend.route('GET /user/profile/promo/', ({ me }) => images(me));
  backend.route('GET /user/profile/promo/video/', ({ me }) => images(me));
  backend.route('POST /delete/account/promo-story/', ({ me }) => {
    me.promo = null;
    // The waiting texts and covers go too; otherwise `images` would fall back to them and still
    // show a cover. It becomes {} and not null because the routes above assign into it.
    me.nextPromo = {};
  });
}

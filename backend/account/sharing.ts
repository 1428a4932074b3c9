// Links, codes and files with which somebody shows a profile outside the app.
import { createHash } from 'node:crypto';
import encodeQR from 'qr';
import { otherPerson, refusal } from '../server/answers.ts';
import { address } from '../server/asking.ts';
import { type Backend, ofTown } from '../server/backend.ts';
import type { Person } from '../town/town.ts';

/** The same at every start, so that a printed code stays good. */
const codeOf = ({ id }: Person): string => createHash('sha256').update(`drovo profile ${id}`).digest('base64');

/** By user: the promo video that was last rendered for Instagram. */
const renderings = ofTown(() => new Map<number, string>());

export function sharing(backend: Backend): void {
  const { people, options } = backend;
  const link = (person: Person): { url: string } => ({ url: `${options.appURL || address('/').slice(0, -1)}/?share_profile=${encodeURIComponent(codeOf(person))}` });
  const behind = (me: Person, code: unknown) => {
    const person = [...backend.town.people.values()].find(each => codeOf(each) === code);
    if (!person || person.blocked || people.areBlocked(me.id, person.id)) {
      throw refusal('Nobody was found behind this code');
    }
    return people.userRecord(me, person);
  };

  // As a page takes it.
  backend.route('GET /qr/', ({ me }) => ({ qr: encodeQR(JSON.stringify({ hash: codeOf(me) }), 'svg').replace(/ xmlns="[^"]*"/, '') }));
  backend.route('GET /qr/user/:hash', ({ me, params }) => behind(me, params['hash']));
  backend.route('POST /qr/user/deep-link', ({ me, body }) => behind(me, body['hash']));

  backend.route('GET /share/', ({ me }) => link(me));
  backend.route('GET /share/my-profile', ({ me }) => link(me));
  backend.route('GET /share/profile/:id', ({ me, params }) => link(otherPerson(backend, me, params['id'])));

  // While another one is on its way, the stored promo video is as good as ever.
  backend.route('GET /share/promo-video', ({ me }) => me.promo ? { state: 'ready', url: address(me.promo.path) } : { state: 'empty' });
  backend.route('GET /share/promo-video-instagram', ({ me }) => {
    if (!me.promo) return { state: 'empty', doProcessing: false };
    const isRendered = renderings(backend.town).get(me.id) === me.promo.path;
    return isRendered ? { state: 'ready', url: address(me.promo.path), doProcessing: false } : { state: 'empty', doProcessing: true };
  });
  backend.route('POST /promo/video/processing/uploading-instagram', ({ me }) => {
    if (me.promo) renderings(backend.town).set(me.id, me.promo.path);
  });
}

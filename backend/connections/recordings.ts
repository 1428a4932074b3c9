// Recorded calls: for the two people of the call, until each of them removes it from their collection.
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import staticFiles from '@fastify/static';
import type { FastifyInstance } from 'fastify';
import type { SavedVideo } from '../../contract/replies.ts';
import { pairRoom } from '../../contract/words.ts';
import { TOWN_MEDIA } from '../files/files.ts';
import { refusal, summaryOf } from '../server/answers.ts';
import { type Backend, Refused, tokenOf } from '../server/backend.ts';
import type { Person } from '../town/town.ts';
import { toDollars } from '../wallet/ledger.ts';
import { connections, otherOf } from './connections.ts';
import { type PaidConnection, paidConnections, transactionRecord } from './paid-connections.ts';

const FOLDER = join(TOWN_MEDIA, 'recordings');
/** Only names found here are ever opened. Nothing records new calls. */
const FILES = new Set(readdirSync(FOLDER));

const recorded = (backend: Backend, me: Person): PaidConnection[] => paidConnections(backend.town).of(me.id)
  .filter(({ video, videoDeletedBy }) => video && FILES.has(video) && !videoDeletedBy.has(me.id));

export function recordings(backend: Backend): void {
  // The Drovante's call page names the recording while the call still runs.
  backend.route('POST /transaction-history/latest/video', ({ me, body }) => {
    const call = connections(backend.town).accepted(me.id);
    const video = String(body['video']);
    if (call?.drovante !== me.id || !/^\d+_\d+_\d+$/.test(video) || !video.startsWith(`${pairRoom(call.client, me.id)}_`)) {
      throw new Refused({ status: 'error' });
    }
    call.video = video;
  });

  backend.route('GET /transaction-history/video', ({ me }) => ({
    history: recorded(backend, me).map((connection): SavedVideo => {
      const otherId = otherOf(connection, me.id);
      const other = backend.town.people.get(otherId);
      return {
        video: connection.video!,
        user: {
          ...summaryOf(backend, otherId),
          ...(other && { location: other.profile.location, is_my_favourite: backend.people.userCard(me, other).is_in_my_favourite }),
        },
        sender: backend.people.userSummary(me),
        value: toDollars(connection.cents),
        connection_time: transactionRecord(backend, connection).connection_time,
        created_at: new Date(connection.at).toISOString(),
      };
    }),
  }));

  backend.route('DELETE /transaction-history/video/:video', ({ me, params }) => {
    // One that is gone already may be asked for again, when the answer got lost.
    const connection = paidConnections(backend.town).of(me.id).find(({ video }) => video === params['video']);
    if (!connection) throw refusal('This video was not found');
    connection.videoDeletedBy.add(me.id);
  });
}

/** Files are asked for by their name without its ending. */
export async function recordingFiles(backend: Backend, server: FastifyInstance): Promise<void> {
  await server.register(staticFiles, { root: FOLDER, serve: false });
  server.get<{ Params: { name: string } }>('/uploads/:name', (request, reply) => {
    const me = backend.town.signedIn(tokenOf(request));
    if (!me) return reply.code(401).send({ status: 'error' });
    const video = recorded(backend, me).find(connection => connection.video!.replace('.webm', '') === request.params.name)?.video;
    return video ? reply.sendFile(video) : reply.code(404).send({ status: 'error' });
  });
}

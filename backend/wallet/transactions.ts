// The history of money, and the tips and stars after a connection.
import { LEAST_RATED_CENTS } from '../../contract/words.ts';
import { connections } from '../connections/connections.ts';
import { type PaidConnection, paidConnections, transactionRecord } from '../connections/paid-connections.ts';
import { otherPerson, pageOf, refusal } from '../server/answers.ts';
import type { Backend } from '../server/backend.ts';
import type { Person } from '../town/town.ts';
import { historyOf } from './history.ts';
import { shareEarnings } from './invitations.ts';
import { type Ledger, ledger, toCents } from './ledger.ts';
import { ratingOf } from './ratings.ts';

const PAGE = 20;
const NO_TRANSACTION = 'This connection was not found';

export function transactions(backend: Backend): void {
  const { people } = backend;
  // Looked up on each call, so that it belongs to the town the backend holds at that moment.
  const money = (): Ledger => ledger(backend.town);
  const paid = () => paidConnections(backend.town);

  // The mean is rounded to one decimal for display: 5.4333 becomes 5.4. The counter is whole
  // already.
  const rating = (person: Person) => {
    const { value, counter } = ratingOf(backend, person);
    return { rating_value: Math.round(10 * value) / 10, rating_counter: counter };
  };
  // The same value goes out twice, as rating and as rating_value, next to the counter.
  people.addFacts((_viewer, person) => ({ rating: rating(person).rating_value, ...rating(person) }));
  backend.route('GET /user/rating/', ({ me }) => rating(me));

  backend.route('GET /transaction-history/latest', ({ me }) => {
    const known = connections(backend.town);
    // May be a connection that only rings; the next lines tell the two apart.
    const running = known.of(me.id);
    // What only rings doesn't hide what the last one has earned. But the price of a job has to be known before it can begin.
    const isRunning = running && (running.opensOn || running !== known.ringingAt(me.id));
    // While one is running the list is left empty, so latest stays undefined and no older record
    // is looked at.
    const [latest] = isRunning ? [] : paid().of(me.id);
    // A connection that only rings still gives its price here, before that of the last paid one.
    const hourly_price = running?.hourlyPrice ?? latest?.hourlyPrice;
    // The transaction has three forms: the string 'null' while a connection runs, a record when
    // there is a last one, and a real null when there is none. The connection is left out when no
    // price is known.
    return {
      transaction: isRunning ? 'null' : latest ? transactionRecord(backend, latest) : null,
      ...(hourly_price !== undefined && { connection: { hourly_price } }),
      wallet: money().wallet(me.id),
    };
  });
  backend.route('GET /transaction-history/latest/all', ({ me, query }) => ({
    transactions: pageOf(historyOf(backend, me), query['page'], PAGE).map(line => line.entry()),
  }));
  backend.route('GET /transaction-history/latest/five', ({ me }) => ({ transactions: historyOf(backend, me).slice(0, 5).map(line => line.entry()) }));
  backend.route('GET /user/transaction/', ({ me }) => ({ transactions: historyOf(backend, me).map(line => line.entry()) }));

  /** Tips and stars come from the one who paid. */
  const paidBy = (me: Person, id: unknown): PaidConnection => {
    const connection = paid().find(id);
    // An unknown id and somebody else's connection get the same refusal, so the answer doesn't
    // tell whether the id exists.
    if (connection?.client !== me.id) throw refusal(NO_TRANSACTION);
    return connection;
  };

  backend.route('POST /transaction-history/latest/tip/:transaction', ({ me, params, body }) => {
    const connection = paidBy(me, params['transaction']);
    const cents = toCents(body['tip']);
    // Zero is refused here as well as what can't be read as an amount, so a stored tip is never 0
    // and the next check can rely on it.
    if (!cents) throw refusal('This is not an amount');
    if (connection.tip) throw refusal('You have already given a tip');
    // Paid before the tip is noted: if the payment throws, the connection has no tip and it can be
    // tried again.
    money().pay(me.id, otherPerson(backend, me, connection.drovante).id, cents, 'tip', { transaction: connection.id });
    connection.tip = cents;
    shareEarnings(backend, connection.drovante);
  });

  backend.route('POST /transaction-history/latest/stars/:user/:transaction', ({ me, params, body }) => {
    const connection = paidBy(me, params['transaction']);
    const stars = Number(body['stars']);
    // The user in the path has to be the Drovante of this connection. One that cost less than
    // LEAST_RATED_CENTS can't be rated and is answered as if it didn't exist.
    if (connection.drovante !== Number(params['user']) || connection.cents < LEAST_RATED_CENTS) throw refusal(NO_TRANSACTION);
    // The text "6" passes, as it is turned into a number first; 4.5, 0, 7 and a missing value
    // don't.
    if (!Number.isInteger(stars) || stars < 1 || stars > 6) {
      throw refusal('Give one to six stars');
    }
    // Unlike a tip, stars may be given again: the later ones replace the earlier.
    connection.stars = stars;
  });
}

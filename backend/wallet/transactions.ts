// The history of money, tips and stars after a connection, and what a Drovante has earned.
import type { EarningsMonth, MonthEarnings, RankingSummary, WeekSummary } from '../../contract/replies.ts';
import { connections } from '../connections/connections.ts';
import { type PaidConnection, paidConnections, transactionRecord } from '../connections/paid-connections.ts';
import { newsPage } from '../notifications/news.ts';
import { ago, otherPerson, pageOf, refusal, summaryOf } from '../server/answers.ts';
import type { Backend } from '../server/backend.ts';
import type { Person } from '../town/town.ts';
import { type Ledger, ledger, type Movement, toCents, toDollars } from './ledger.ts';
import { promoCoinPage, promoCoinSum } from './promo-coins.ts';

const PAGE = 20;
const NO_TRANSACTION = { en: 'This connection was not found', pl: 'Nie znaleziono tego połączenia', ar: 'لم يتم العثور على هذا الاتصال' };

/** Ratings by people who are not of this town, like its followers elsewhere. */
function ratingElsewhere({ id, followersElsewhere }: Person): { value: number; counter: number; stars6: number } {
  const counter = Math.floor(followersElsewhere / 5);
  const value = 5 + (id * 7 % 10) / 10;
  return { value, counter, stars6: Math.floor(counter * (value - 5)) };
}

function ratingOf(backend: Backend, person: Person): { value: number; counter: number; stars6: number } {
  const [here, elsewhere] = [paidConnections(backend.town).rating(person.id), ratingElsewhere(person)];
  const counter = here.counter + elsewhere.counter;
  const sum = here.value * here.counter + elsewhere.value * elsewhere.counter;
  return { value: counter ? Math.round(10 * sum / counter) / 10 : 0, counter, stars6: here.stars6 + elsewhere.stars6 };
}

export function transactions(backend: Backend): void {
  const { people } = backend;
  const money = (): Ledger => ledger(backend.town);
  const paid = () => paidConnections(backend.town);

  people.addFacts((_viewer, person) => {
    const { value, counter } = ratingOf(backend, person);
    return { rating: value, rating_value: value, rating_counter: counter };
  });
  backend.route('GET /user/rating/', ({ me }) => {
    const { value, counter } = ratingOf(backend, me);
    return { rating_value: value, rating_counter: counter };
  });

  const row = (connection: PaidConnection) => ({
    ...transactionRecord(backend, connection),
    is_from_transaction: 1 as const,
    connection_type: connection.type,
    provision_value: 0,
    tip_provision_value: 0,
    ago: ago(connection.at),
  });

  /** A movement that belongs to no connection: money in, money out, a gift. */
  const movementRow = (me: Person, movement: Movement) => {
    const isGift = movement.kind === 'gift';
    const leaves = movement.from === me.id;
    const dollars = toDollars(movement.cents);
    const [from, to] = [summaryOf(backend, movement.from ?? me.id), summaryOf(backend, movement.to ?? me.id)];
    return {
      id: movement.id,
      value: leaves ? -dollars : dollars,
      connection_time: '00:00:00',
      tip: null,
      rating: null,
      promo_coin: null,
      sender: from,
      user: to,
      ...(isGift && { cash_sender: from, cash_receiver: to }),
      is_from_transaction: 0 as const,
      is_send_cash: isGift && leaves ? 1 : 0,
      is_receive_cash: isGift && !leaves ? 1 : 0,
      is_from_verification: movement.kind === 'verification',
      is_from_bonus5_dollar: movement.kind === 'bonus',
      connection_type: null,
      payout_status: movement.kind === 'payout' ? 'completed' : null,
      original_value: dollars,
      paypal_provision: 0,
      provision_value: 0,
      tip_provision_value: 0,
      ago: ago(movement.at),
    };
  };

  const isOfConnection = ({ kind }: Movement): boolean => kind === 'payment-video' || kind === 'payment-location' || kind === 'tip';

  /** Newest first; `until` and `from` in ms. */
  const rows = (me: Person, from = 0, until = Infinity) => [
    ...paid().of(me.id).map(connection => ({ at: connection.at, row: () => row(connection) })),
    ...money().of(me.id).filter(movement => !isOfConnection(movement)).map(movement => ({ at: movement.at, row: () => movementRow(me, movement) })),
  ].filter(({ at }) => at >= from && at < until).sort((a, b) => b.at - a.at);

  backend.route('GET /transaction-history/latest', ({ me }) => {
    const running = connections(backend.town).accepted(me.id);
    const [latest] = running ? [] : paid().of(me.id);
    const hourly_price = running?.hourlyPrice ?? latest?.hourlyPrice;
    return {
      transaction: latest ? transactionRecord(backend, latest) : null,
      connection: hourly_price === undefined ? null : { hourly_price },
      wallet: money().wallet(me.id),
    };
  });
  backend.route('GET /transaction-history/latest/all', ({ me, query }) => ({
    transactions: pageOf(rows(me), query['page'], PAGE).map(entry => entry.row()),
  }));
  backend.route('GET /transaction-history/latest/five', ({ me }) => ({ transactions: rows(me).slice(0, 5).map(entry => entry.row()) }));
  backend.route('GET /user/transaction/', ({ me }) => ({ transactions: rows(me).map(entry => entry.row()) }));

  /** Tips and stars come from the one who paid. */
  const paidBy = (me: Person, id: unknown): PaidConnection => {
    const connection = paid().find(id);
    if (connection?.client !== me.id) throw refusal(NO_TRANSACTION);
    return connection;
  };

  backend.route('POST /transaction-history/latest/tip/:transaction', ({ me, params, body }) => {
    const connection = paidBy(me, params['transaction']);
    const cents = toCents(body['tip']);
    if (!cents) throw refusal({ en: 'This is not an amount', pl: 'To nie jest kwota', ar: 'هذا ليس مبلغًا صالحًا' });
    if (connection.tip) throw refusal({ en: 'You have already given a tip', pl: 'Napiwek został już przekazany', ar: 'لقد قدمت إكرامية بالفعل' });
    money().pay(me.id, otherPerson(backend, me, connection.drovante).id, cents, 'tip', { transaction: connection.id });
    connection.tip = cents;
  });

  backend.route('POST /transaction-history/latest/stars/:user/:transaction', ({ me, params, body }) => {
    const connection = paidBy(me, params['transaction']);
    const stars = Number(body['stars']);
    if (connection.drovante !== Number(params['user'])) throw refusal(NO_TRANSACTION);
    if (!Number.isInteger(stars) || stars < 1 || stars > 6) {
      throw refusal({ en: 'Give one to six stars', pl: 'Przyznaj od jednej do sześciu gwiazdek', ar: 'امنح من نجمة إلى ست نجوم' });
    }
    connection.stars = stars;
  });

  const ranking = (me: Person): RankingSummary => {
    const { value, counter, stars6 } = ratingOf(backend, me);
    const all = paid().of(me.id).filter(({ drovante }) => drovante === me.id).length;
    return { loaded: true, rating: value, rated_connections: counter, stars6, all_connections: all + ratingElsewhere(me).counter };
  };

  /** From the first money to this month. */
  const months = (me: Person): EarningsMonth[] => {
    const now = new Date();
    const first = new Date(rows(me).at(-1)?.at ?? now);
    const count = 12 * (now.getUTCFullYear() - first.getUTCFullYear()) + now.getUTCMonth() - first.getUTCMonth() + 1;
    return Array.from({ length: Math.min(count, 24) }, (_, index) => {
      const month = new Date(Date.UTC(now.getUTCFullYear(), now.getUTCMonth() - index, 1));
      return {
        month: String(month.getUTCMonth() + 1).padStart(2, '0'),
        year: month.getUTCFullYear(),
        current_year: month.getUTCFullYear() === now.getUTCFullYear(),
      };
    }).reverse();
  };

  backend.route('GET /ranking/', ({ me }) => ranking(me));
  backend.route('GET /ranking/months-years', ({ me }) => months(me));
  backend.route('GET /ranking/transactions/:year/:month', ({ me, params }): MonthEarnings => {
    const month = calendarMonth(params);
    const weeks = month.weeks.map(({ label, from, until }) => ({ label, value: earned(me, from, until).sum_total }));
    const now = Date.now();
    return {
      current_week: (month.weeks.find(week => now >= week.from && now < week.until) ?? month.weeks[0]!).label,
      chart: { sum: earned(me, month.from, month.until).sum_total, weeks },
      transactions: rows(me, month.from, month.until).map(entry => entry.row()),
    };
  });
  backend.route('GET /ranking/summary/:year/:month/:week', ({ me, params }) => {
    const week = calendarMonth(params).weeks.find(({ label }) => label === params['week']);
    if (!week) throw refusal(NO_MONTH);
    return earned(me, week.from, week.until);
  });

  const earned = (me: Person, from: number, until: number): WeekSummary => {
    const income = money().of(me.id).filter(movement => movement.to === me.id && movement.at >= from && movement.at < until);
    const sum = (kind: Movement['kind']): number => income.filter(movement => movement.kind === kind).reduce((cents, movement) => cents + movement.cents, 0);
    const [video, person, tip, gift, affiliate] = [sum('payment-video'), sum('payment-location'), sum('tip'), sum('gift'), sum('affiliate')] as const;
    return {
      sum_total: toDollars(video + person + tip + gift + affiliate),
      sum_drovante_video: toDollars(video),
      sum_drovante_person: toDollars(person),
      sum_tip: toDollars(tip),
      sum_send_cash: toDollars(gift),
      sum_affiliate: toDollars(affiliate),
      sum_provision: 0,
      sum_promo_coin: promoCoinSum(backend, me, from, until),
    };
  };

  backend.route('GET /my-account/page/ranking', ({ me }) => ({
    wallet_response: { wallet: money().wallet(me.id) },
    promo_coin_response: promoCoinPage(backend, me, 1),
    ranking_response: ranking(me),
    fast_message_response: newsPage(backend, me, 1),
    months_years_response: months(me),
  }));
}

const NO_MONTH = { en: 'There is no such month', pl: 'Nie ma takiego miesiąca', ar: 'لا يوجد شهر كهذا' };

interface Span { from: number; until: number }

/** A month with its weeks "1-7" to "29-31", in UTC. */
function calendarMonth(params: Record<string, string>): Span & { weeks: (Span & { label: string })[] } {
  const [year, month] = [Number(params['year']), Number(params['month'])];
  if (!Number.isInteger(year) || year < 2000 || year > 9999 || !Number.isInteger(month) || month < 1 || month > 12) throw refusal(NO_MONTH);
  const day = (number: number): number => Date.UTC(year, month - 1, number);
  const days = new Date(Date.UTC(year, month, 0)).getUTCDate();
  const weeks = [1, 8, 15, 22, 29].filter(first => first <= days).map(first => {
    const last = Math.min(first + 6, days);
    return { label: first === last ? String(first) : `${first}-${last}`, from: day(first), until: day(last + 1) };
  });
  return { from: day(1), until: day(days + 1), weeks };
}

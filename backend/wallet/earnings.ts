// What somebody has earned, by month and week of their own calendar. Every sum is one of the ledger's.
import type { EarningsMonth, MonthEarnings, RankingSummary, WeekSummary } from '../../contract/replies.ts';
import { paidConnections } from '../connections/paid-connections.ts';
import { newsPage } from '../notifications/news.ts';
import { refusal } from '../server/answers.ts';
import type { Backend } from '../server/backend.ts';
import { dayOf } from '../server/time.ts';
import type { Person } from '../town/town.ts';
import { historyOf } from './history.ts';
import { ledger, type MovementKind, toDollars } from './ledger.ts';
import { promoCoinPage, promoCoinSum } from './promo-coins.ts';
import { ratingElsewhere, ratingOf } from './ratings.ts';

/**
 * Counts the current month too.
 */
const MOST_MONTHS = 24;
const NO_MONTH = 'There is no such month';

/** Days as "YYYY-MM-DD", both included: as texts they stand in the order of time. */
interface Span { from: string; until: string }

/** A month with its weeks "1-7" to "29-31". */
function calendarMonth(params: Record<string, string>): Span & { weeks: (Span & { label: string })[] } {
  const [year, month] = [Number(params['year']), Number(params['month'])];
  // A missing part becomes NaN and is refused here. Years need four digits because days are
  // compared as texts.
  if (!Number.isInteger(year) || year < 2000 || year > 9999 || !Number.isInteger(month) || month < 1 || month > 12) throw refusal(NO_MONTH);
  // The month counts from 1 but Date.UTC counts from 0, so day 0 of that index is the last day of
  // the month meant: for 2027 and 2 it is 28 February.
  const days = new Date(Date.UTC(year, month, 0)).getUTCDate();
  const day = (number: number): string => `${year}-${String(month).padStart(2, '0')}-${String(number).padStart(2, '0')}`;
  // A week that would start after the end of the month drops out. February 2027 has four weeks, up
  // to "22-28"; in a leap year a fifth holds one day and is labelled "29".
  const weeks = [1, 8, 15, 22, 29].filter(first => first <= days).map(first => {
    const last = Math.min(first + 6, days);
    return { label: first === last ? String(first) : `${first}-${last}`, from: day(first), until: day(last) };
  });
  return { from: day(1), until: day(days), weeks };
}

export function earnings(backend: Backend): void {
  // Takes anything with a time in ms, so one rule sorts movements, connections, history lines and
  // promo coins into days of the person's own calendar.
  const within = (me: Person, { from, until }: Span) => ({ at }: { at: number }): boolean => {
    const day = dayOf(at, me);
    return from <= day && day <= until;
  };

  const earned = (me: Person, span: Span): WeekSummary => {
    // A movement without a connection, such as a gift, counts on its own day.
    const isWithin = within(me, span);
    // A tip stands with its connection in the list, so it counts on that day.
    const income = ledger(backend.town).of(me.id).filter(movement =>
      movement.to === me.id && isWithin(paidConnections(backend.town).find(movement.transaction) ?? movement));
    // Top-ups, bonuses, promo codes and corrections pass the filter above, but no sum asks for
    // their kinds, so they don't count as earned.
    const sum = (kind: MovementKind): number => income.filter(movement => movement.kind === kind).reduce((cents, movement) => cents + movement.cents, 0);
    const [video, person, tip, gift, affiliate] = [sum('payment-video'), sum('payment-location'), sum('tip'), sum('gift'), sum('affiliate')] as const;
    return {
      sum_total: toDollars(video + person + tip + gift + affiliate),
      sum_drovante_video: toDollars(video),
      sum_drovante_person: toDollars(person),
      sum_tip: toDollars(tip),
      sum_send_cash: toDollars(gift),
      sum_affiliate: toDollars(affiliate),
      sum_provision: 0,
      sum_promo_coin: promoCoinSum(backend, me, isWithin),
    };
  };

  const ranking = (me: Person): RankingSummary => {
    const { value, counter, stars6 } = ratingOf(backend, me);
    // Connections in which this person was the client are left out.
    const here = paidConnections(backend.town).of(me.id).filter(({ drovante }) => drovante === me.id).length;
    return { loaded: true, rating: value, rated_connections: counter, stars6, all_connections: here + ratingElsewhere(me).counter };
  };

  /** From the first money to this month. */
  const months = (me: Person): EarningsMonth[] => {
    // Numbers the months without a break, so that they can be subtracted across years: March 2027
    // is 12 * 2027 + 2 = 24326. Divided by 12 this gives back the year 2027, and the remainder 2
    // plus 1 is month 3.
    const monthsAt = (at: number): number => {
      const [year = 0, month = 0] = dayOf(at, me).split('-').map(Number);
      return 12 * year + month - 1;
    };
    const last = monthsAt(Date.now());
    // The last line of the history is the oldest. Without any history the list holds just the
    // current month. With a first line in November 2026, March 2027 gives 24326 - 24322 + 1 = 5
    // months, those without money included.
    const first = Math.max(monthsAt(historyOf(backend, me).at(-1)?.at ?? Date.now()), last - MOST_MONTHS + 1);
    return Array.from({ length: last - first + 1 }, (_, index) => {
      const year = Math.floor((first + index) / 12);
      return { month: String((first + index) % 12 + 1).padStart(2, '0'), year, current_year: year === Math.floor(last / 12) };
    });
  };

  backend.route('GET /ranking/', ({ me }) => ranking(me));
  backend.route('GET /ranking/months-years', ({ me }) => months(me));
  backend.route('GET /ranking/transactions/:year/:month', ({ me, params }): MonthEarnings => {
    const month = calendarMonth(params);
    const weeks = month.weeks.map(week => ({ label: week.label, value: earned(me, week).sum_total }));
    // Found only when the month asked for is the current one. For another month the reply names
    // the last week with income, and the first week if there was none.
    const today = month.weeks.find(week => within(me, week)({ at: Date.now() }));
    return {
      current_week: (today ?? weeks.findLast(({ value }) => value) ?? weeks[0]!).label,
      chart: { sum: earned(me, month).sum_total, weeks },
      transactions: historyOf(backend, me).filter(within(me, month)).map(line => line.entry()),
    };
  });
  backend.route('GET /ranking/summary/:year/:month/:week', ({ me, params }) => {
    // The label has to be one that calendarMonth makes for this very month: "29-31" is refused for
    // April, whose last week is "29-30".
    const week = calendarMonth(params).weeks.find(({ label }) => label === params['week']);
    if (!week) throw refusal(NO_MONTH);
    return earned(me, week);
  });

  // Built from the same functions as the single routes, so the ranking and the months here follow
  // the same rules as there.
  backend.route('GET /my-account/page/ranking', ({ me }) => ({
    wallet_response: { wallet: ledger(backend.town).wallet(me.id) },
    promo_coin_response: promoCoinPage(backend, me),
    ranking_response: ranking(me),
    fast_message_response: newsPage(backend, me, 1),
    months_years_response: months(me),
  }));
}

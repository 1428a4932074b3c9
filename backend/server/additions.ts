// What this backend does beyond the server that it stands in for, each for a reason of the app's own. The app gets along
// without: `control.additions(false)` takes all of it away. Who somebody is, what they may do and what it costs is no addition.

/** Requests that only this backend knows. */
const ROUTES: ReadonlySet<string> = new Set([
  // What became of money whose answer got lost.
  'POST /wallet/transfer/outcome',
  // The PIN that guards where money goes.
  'GET /user/pin/', 'POST /user/pin/', 'POST /user/pin/change', 'POST /user/pin/check',
]);

/** Members of what comes and goes, wherever in the record they stand, by request, event or frame. */
const MEMBERS: Readonly<Record<string, readonly string[]>> = {
  // Names a transfer, so that it moves money once however often it is sent.
  'POST /wallet/send-cash/:user': ['token'], 'POST /wallet/withdraw': ['token'], 'POST /promo-code/': ['token'],
  // Says that a paid top-up may be told of again when the answer got lost.
  'POST /wallet/validate/add-cash': ['is_credited_once'],
};

/** Events of the socket channel that only this backend sends or hears. */
const EVENTS: ReadonlySet<string> = new Set([]);

/** Elsewhere nobody acknowledges more than these. */
const ACKNOWLEDGED: ReadonlySet<string> = new Set(['connection-test', 'connection-end']);

export class Additions {
  on = true;

  /** Whether this request or event is known. */
  knows(name: string): boolean {
    return this.on || !(ROUTES.has(name) || EVENTS.has(name));
  }

  acknowledges(event: string): boolean {
    return this.on || ACKNOWLEDGED.has(event);
  }

  /** A record as it comes or goes under this name. */
  plain<T>(name: string, record: T): T {
    const members = !this.on && MEMBERS[name];
    if (!members || !record) return record;
    return JSON.parse(JSON.stringify(record, (key, value: unknown) => members.includes(key) ? undefined : value)) as T;
  }
}

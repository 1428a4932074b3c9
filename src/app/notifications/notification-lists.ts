/*
 * Holds the signed-in user's two paged lists, connections and notifications, and keeps their rows
 * up to date. Connections are synchronised into the device's database and read back from there,
 * while notifications come straight from the backend. Rows are found by their time_token and
 * replaced by changed copies, so the signals derived from them follow. Until a list has rows or is
 * complete, the shown signals give what UserProvider holds.
 */
import { computed, inject, Injectable, type Signal, signal } from '@angular/core';
import type { ConnectionRecord, NotificationRecord, UserRecord } from '@contract/records';
import { AppDatabase } from '../core/database/app-database';
import type { ConnectionEntry } from '../core/database/connection-history';
import { ageOf } from '../core/language/age';
import { ApiNotifications } from '../core/requests/api-notifications';
import { UserProvider } from '../core/users/user-provider';
import { PagedRows } from '../ui/paged-rows';
import { Toasts } from '../ui/toasts';
import { NotificationCounter } from './shared/notification-counter.service';

/** The backend's, and that of the history on this device. */
const PAGE_SIZE = 20;

/**
 * The key by which both lists find a row to change, and also the position from which older
 * connections are asked for.
 */
const token = ({ time_token }: NotificationRecord): number => time_token;

/** What has happened to the signed-in user: their connections, and what others did. */
@Injectable()
export class NotificationLists {
  private readonly api = inject(ApiNotifications);
  private readonly database = inject(AppDatabase);
  private readonly user = inject(UserProvider);
  private readonly toasts = inject(Toasts);
  private readonly counter = inject(NotificationCounter);

  readonly connections = new PagedRows<ConnectionEntry>(page => this.readConnections(page), token, PAGE_SIZE);
  readonly notifications = new PagedRows<NotificationRecord>(
    page => this.api.getPaginated(page).then(reply => reply.notifications), token, PAGE_SIZE);
  readonly isReloading = signal(false);
  /** The connections are those of another time. */
  private isOld = false;

  // Until the first page is here, those of the last run.
  readonly shownConnections = shown(this.connections, this.user.connections);
  readonly shownNotifications = shown(this.notifications, this.user.notifications);

  /**
   * The method can be passed bare because it does not use "this". isNew reads the current user, so
   * the next line needs the arrow.
   */
  readonly newConnections = computed(() => this.connections.rows().filter(this.isNewConnection));
  readonly newNotifications = computed(() => this.notifications.rows().filter(notice => this.isNew(notice)));

  isNewConnection({ type, connection_canceled_was_read }: ConnectionRecord): boolean {
    return type === 'connection-cancel' && !connection_canceled_was_read;
  }

  /**
   * Each side has a flag of its own: was_read belongs to the user, was_read_by_sender to the
   * sender.
   */
  isNew({ user, sender, was_read, was_read_by_sender }: NotificationRecord): boolean {
    const me = this.user.currentUser().id;
    return (user.id === me && !was_read) || (sender.id === me && !was_read_by_sender);
  }

  async reload(): Promise<void> {
    this.isReloading.set(true);
    const lists = [this.connections, this.notifications];
    await Promise.all(lists.map(list => list.refresh()));
    this.isReloading.set(false);
    // Both lists share one message, shown when either has failed or when the connections came from
    // the device alone.
    if (this.isOld || lists.some(list => list.state() === 'failed')) void this.toasts.failure(null);
  }

  /** The backend writes the age as a text, which was right when it came. */
  growOlder(): void {
    for (const list of [this.connections, this.notifications] as PagedRows<NotificationRecord>[]) {
      // Where ageOf has no answer, the text that came with the row stays.
      list.rows.update(rows => rows.map(row => ({ ...row, ago: ageOf(row) || row.ago })));
    }
  }

  /** Without the backend, what the device has kept. */
  private async readConnections(page: number): Promise<ConnectionEntry[]> {
    const { connections } = this.database;
    // A function and not a value, because each synchronisation may change what the database holds
    // for this page. Pages count from 1 here and from 0 there.
    const kept = () => connections.getMoreConnections(page - 1);
    try {
      if (page === 1) {
        this.isOld = false;
        await connections.syncConnections();
      }
      const [first] = await kept();
      // The bound is one above the page's first row, so that row lies below it; an empty page
      // passes undefined.
      let older = await connections.syncConnectionsEarlier(first && first.time_token + 1);
      // The backend decides how many come at once.
      while (older.length && older.at(-1)!.time_token > ((await kept())[PAGE_SIZE - 1]?.time_token ?? 0)) {
        // Goes on from the last row received until the replies reach down to the page's 20th kept
        // row. If that row has token 400 and a reply ends at 450, another is fetched from 450; one
        // ending at 390 stops the loop. With fewer than 20 rows kept the limit is 0, so it runs
        // until a reply is empty.
        older = await connections.syncConnectionsEarlier(older.at(-1)!.time_token);
      }
    } catch (error) {
      // With nothing kept for this page the caller gets the error; otherwise the kept rows are
      // returned and marked as old.
      if (!(await kept()).length) throw error;
      this.isOld = true;
    }
    return kept();
  }

  /** Somebody has a new name or picture. */
  changeUser({ id, nick, path_thumbnail, verified }: UserRecord): void {
    const known = { nick, path_thumbnail, verified };
    for (const list of [this.connections, this.notifications] as PagedRows<NotificationRecord>[]) {
      for (const row of list.rows()) {
        // The changes build on the row they are given and not on the loop's copy, so one cannot
        // undo the other.
        if (row.user.id === id) list.change(token(row), ({ user, ...rest }) => ({ ...rest, user: { ...user, ...known } }));
        if (row.sender.id === id) list.change(token(row), ({ sender, ...rest }) => ({ ...rest, sender: { ...sender, ...known } }));
      }
    }
  }

  async seeConnections(seen: readonly ConnectionEntry[]): Promise<void> {
    for (const entry of seen) {
      this.connections.change(token(entry), row => ({ ...row, connection_canceled_was_read: true }));
      await this.database.connections.updateWasReadOfCanceledConnection(entry._id);
    }
  }

  async seeNotifications(seen: readonly NotificationRecord[]): Promise<void> {
    const tokens = seen.map(token);
    // Only the two ends of the range are sent. The list must not be empty, as Math.min of nothing
    // is Infinity. The rows change after the backend has accepted it.
    await this.api.notificationsUpdateReaded(Math.min(...tokens), Math.max(...tokens));
    for (const id of tokens) this.notifications.change(id, row => ({ ...row, was_read: true, was_read_by_sender: true }));
    this.counter.refresh();
  }
}

/**
 * The check for "complete" lets a list that is truly empty show as empty instead of bringing back
 * the earlier rows.
 */
const shown = <T>(list: PagedRows<T>, before: Signal<readonly T[]>): Signal<readonly T[]> =>
  computed(() => list.rows().length || list.state() === 'complete' ? list.rows() : before());

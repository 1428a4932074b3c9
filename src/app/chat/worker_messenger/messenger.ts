import type { BackendFrame, OutgoingMessage, PostMessageReply } from '@contract/messenger';
import { refuses } from '@contract/records';
import { Waits } from '../../core/helpers/waits';
import { withNumbers } from '../../core/requests/numbers';
import { inTurn } from '../../platform/in-turn';
import { stamped } from '../shared/outgoing';
import { Line } from './line';
import type { Account, FromWorker, Queued, ToWorker } from './messages';
import { Outbox } from './outbox';

const ANSWER_MS = 20_000;
/** These say nothing about the message itself. */
const NOT_NOW = [401, 408, 425, 429];
/** The others wait behind a message that the backend fails over. After so many failures it is refused. */
const MOST_FAILURES = 5;

/**
 * Brings every message to the backend exactly once and in order. One stays in the saved queue, under the token
 * by which the backend knows it again, until the backend has it and the others are told.
 */
export class Messenger {
  private account: Account | null = null;
  private queue: Queued[] = [];
  private loaded: Promise<void> = Promise.resolve();
  private isOnline = true;
  private isSending = false;
  private attempt?: AbortController;
  private wasConnected = false;
  private readonly waits = new Waits();
  private readonly line = new Line(frame => this.hear(frame));

  constructor(private readonly tell: (message: FromWorker) => void, private readonly outbox = new Outbox()) {}

  async take(message: ToWorker): Promise<void> {
    switch (message.type) {
      case 'login': return this.login(message.data);
      case 'send-message': return this.add(message.data);
      case 'announce-message':
        await this.add(message.data, 'stored');
        return this.announce();
      case 'retry-message': return this.retry(message.data);
      case 'forget-refused':
        this.queue = this.queue.filter(({ state }) => state !== 'refused');
        return this.outbox.removeRefused();
      case 'logout': return this.forget();
      case 'end':
        this.stop();
        return this.outbox.close();
      case 'enable-ping': return this.line.heartbeat(true);
      case 'disable-ping': return this.line.heartbeat(false);
      case 'network-disconnected':
        this.isOnline = false;
        return;
      case 'network-connected':
        this.isOnline = true;
        // Both belong to the network that is gone.
        this.attempt?.abort();
        this.line.reopen();
        return this.start();
      case 'background-mode-deactivate':
        if (!this.line.isOpen) this.line.reopen();
        return this.start();
    }
  }

  private async login(account: Account): Promise<void> {
    const isNew = this.account?.userId !== account.userId;
    this.account = account;
    if (isNew) this.loaded = this.load(account.userId);
    const { token, deviceId, userId: name } = account;
    if (!this.line.login({ type: 'login', deviceId, name, token })) this.line.open(account.socket);
    await this.loaded;
    void this.announce();
    this.start();
  }

  private async load(userId: number): Promise<void> {
    const saved = await this.outbox.read(userId);
    const known = new Set(this.queue.map(({ localToken }) => localToken));
    this.queue = [...saved.filter(({ localToken }) => !known.has(localToken)), ...this.queue];
    if (saved.length) this.tell({ type: 'queue', data: saved.filter(({ state }) => state !== 'stored') });
  }

  private async add(message: OutgoingMessage, state: Queued['state'] = 'waiting'): Promise<void> {
    const { local_token: localToken, sender } = message.forApi;
    if (this.queue.some(queued => queued.localToken === localToken)) return;
    const queued: Queued = { ...message, localToken, userId: sender, order: this.nextOrder(), state };
    this.queue.push(queued);
    this.start();
    await this.outbox.save(queued);
  }

  private async retry(localToken: string): Promise<void> {
    const refused = this.queue.find(queued => queued.localToken === localToken && queued.state === 'refused');
    if (!refused) return;
    await this.queueAgain(refused);
    this.start();
  }

  /** Behind those that wait already. */
  private async queueAgain(message: Queued): Promise<void> {
    Object.assign(message, { state: 'waiting', order: this.nextOrder(), failures: 0 });
    this.queue = [...this.queue.filter(queued => queued !== message), message];
    // Another tab may have sent it. And during the question its user may have signed out.
    if (!await this.outbox.wasSentElsewhere(message) && this.queue.includes(message)) await this.outbox.save(message);
  }

  private nextOrder(): number {
    return Math.max(Date.now(), (this.queue.at(-1)?.order ?? 0) + 1);
  }

  /** One message at a time, so that they arrive in their order. */
  private start(): void {
    this.waits.reset();
    void this.send();
  }

  private async send(): Promise<void> {
    if (this.isSending) return;
    this.isSending = true;
    try {
      await this.loaded;
      for (let next = this.next(); next; next = this.next()) {
        if (!await inTurn('messages', () => this.post(next))) {
          this.waits.later(() => void this.send());
          break;
        }
        this.waits.reset();
      }
    } finally {
      this.isSending = false;
    }
  }

  private next(): Queued | undefined {
    return this.isOnline && this.account ? this.queue.find(({ state }) => state === 'waiting') : undefined;
  }

  /** Answers whether the backend has decided about it. */
  private async post(message: Queued): Promise<boolean> {
    const wasSentElsewhere = await this.outbox.wasSentElsewhere(message);
    // Signed out meanwhile: the queue is another one.
    if (!this.queue.includes(message)) return true;
    if (wasSentElsewhere) {
      this.queue = this.queue.filter(queued => queued !== message);
      this.tell({ type: 'sent-elsewhere', data: message.localToken });
      return true;
    }
    const { messages, token } = this.account!;
    const attempt = this.attempt = new AbortController();
    let reply: PostMessageReply;
    try {
      const response = await fetch(`${messages}${message.forApi.receiver}`, {
        method: 'POST',
        headers: { 'Content-Type': 'application/json', 'Authorization': `Bearer ${token}` },
        body: JSON.stringify(message.forApi),
        signal: AbortSignal.any([attempt.signal, AbortSignal.timeout(ANSWER_MS)]),
      });
      // Other errors of a server speak of the server alone.
      const failures = response.status === 500 ? message.failures = (message.failures ?? 0) + 1 : 0;
      // The money has moved: the word about it is never given up, but lets the others pass.
      if (failures === MOST_FAILURES && message.forApi.type === 'send-cash') {
        if (this.queue.includes(message)) await this.queueAgain(message);
        return false;
      }
      if (failures < MOST_FAILURES && (response.status >= 500 || NOT_NOW.includes(response.status))) return false;
      reply = response.ok ? readReply(await response.text()) : { status: 'error' };
    } catch {
      return false;
    }
    if (!this.queue.includes(message)) return true;
    // Money has moved whatever becomes of the word about it: nobody may read "not sent".
    if (refuses(reply) && message.forApi.type !== 'send-cash') await this.refused(message, reply);
    else await this.stored(message, reply);
    return true;
  }

  private async stored(message: Queued, { chat }: PostMessageReply): Promise<void> {
    message.forSocket = stamped(message.forSocket, chat);
    message.state = 'stored';
    const removed = this.announce();
    this.tell({ type: 'send-message', data: message.forSocket });
    if (this.queue.includes(message)) await this.outbox.save(message);
    await removed;
  }

  private async refused(message: Queued, reply: PostMessageReply): Promise<void> {
    message.state = 'refused';
    this.tell({ type: 'message-refused', data: { localToken: message.localToken, reply } });
    await this.outbox.save(message);
  }

  /** Tells the other devices what has been stored, as soon as there is a socket for it. */
  private async announce(): Promise<void> {
    const told = this.queue.filter(({ state }) => state === 'stored')
      .filter(message => this.line.send({ type: 'send-message', data: message.forSocket }));
    this.queue = this.queue.filter(message => !told.includes(message));
    await Promise.all(told.map(message => this.outbox.remove(message)));
  }

  private hear(frame: BackendFrame): void {
    switch (frame.type) {
      case 'connected':
        this.tell({ type: 'connected' });
        if (this.wasConnected) this.tell({ type: 'synchronization-worker' });
        this.wasConnected = true;
        break;
      case 'login':
        this.tell({ type: 'logged-in' });
        break;
      case 'send-message':
        this.tell({ type: 'message-received', data: frame.data });
        break;
      case 'messages-read':
        this.tell({ type: 'messages-read', data: frame.data });
    }
  }

  private async forget(): Promise<void> {
    this.stop();
    await this.outbox.clear();
  }

  private stop(): void {
    this.queue = [];
    this.account = null;
    this.wasConnected = false;
    this.waits.stop();
    this.line.close();
  }
}

/** The message is stored, whatever the answer says of it. */
function readReply(text: string): PostMessageReply {
  try {
    return withNumbers(JSON.parse(text)) ?? {};
  } catch {
    return {};
  }
}

import { inject, Service, signal } from '@angular/core';
import { KeyValueStore } from '../../core/storage/key-value-store';

/** Who came new with a social account chooses a nick before the app opens, also after a restart. */
@Service()
export class Naming {
  private readonly storage = inject(KeyValueStore);
  /** The one that the server proposes; null while nobody has to choose. */
  readonly nick = signal<string | null>(null);

  async begin(nick: string): Promise<void> {
    await this.storage.set('proposed_nick', nick);
    this.nick.set(nick);
  }

  /** Answers whether the last run of the app has left it undone. */
  async resume(): Promise<boolean> {
    this.nick.set(await this.storage.get('proposed_nick'));
    return this.nick() !== null;
  }

  /** The server has the chosen one: the next start opens the app. */
  settle(): Promise<void> {
    return this.storage.remove('proposed_nick');
  }

  end(): void {
    this.nick.set(null);
    void this.settle();
  }
}

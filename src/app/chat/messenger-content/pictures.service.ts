import { DestroyRef, inject, Injectable } from '@angular/core';
import { Media, type Source } from '../../media/shared/media.service';
import { Previews } from '../../media/shared/previews.service';
import { Downloads } from '../../platform/downloads';
import { asDataAddress } from '../../platform/media-files';
import { Gallery } from '../../profiles/shared/gallery.service';
import { Toasts } from '../../ui/toasts';
import { ApiChat } from '../shared/api-chat';
import { newLocalToken } from '../shared/outgoing';
import { UnsentPictures } from '../shared/unsent-pictures.service';
import { Conversation } from './conversation.service';

/** Neither side is longer, in px. */
const MAX_SIDE = 1000;

/** Where saved pictures lie in the phone's gallery. */
const ALBUM = 'drovante-images';

/** The last part of a picture's address, by which the backend knows it. */
const nameOf = (content: string): string => content.split('/').at(-1)!;

/** Such an address opens for the two people of the conversation alone, with their proof; any other opens by itself. */
const isPrivate = (content: string): boolean => /\/chat\/file\/download\/[^/]+$/.test(content);

/** The pictures of the open conversation. */
@Injectable()
export class Pictures {
  private readonly conversation = inject(Conversation);
  private readonly api = inject(ApiChat);
  private readonly media = inject(Media);
  private readonly previews = inject(Previews);
  private readonly downloads = inject(Downloads);
  private readonly gallery = inject(Gallery);
  private readonly toasts = inject(Toasts);
  private readonly unsent = inject(UnsentPictures);

  /** By name: addresses that this page can show. */
  private readonly loaded = new Map<string, Promise<string>>();

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      for (const address of this.loaded.values()) void address.then(URL.revokeObjectURL, () => undefined);
    });
  }

  /** Takes or picks one, shows it, and sends it after a yes. */
  async sendFileDialog(source: Source): Promise<void> {
    const [picture] = await this.media.pickPhotos(source, 1, MAX_SIDE);
    if (!picture) return;
    const key = newLocalToken();
    const address = URL.createObjectURL(picture);
    this.loaded.set(nameOf(address), Promise.resolve(address));
    if (!await this.previews.photo(address)) return;
    this.unsent.add(this.conversation.preview({ type: 'chat-file', local_token: key, content: address }), picture);
    await this.send(key);
  }

  /** Of one that was refused or got lost: the same once more. */
  async send(key: string): Promise<void> {
    const { item, picture } = this.unsent.all().find(({ item }) => item.key === key)!;
    this.unsent.mark(key, 'waiting');
    try {
      const { file, mime_type } = await this.api.sendFile(await asDataAddress(picture));
      // What is on the screen already isn't fetched.
      this.loaded.set(nameOf(file), this.load(item.content));
      await this.conversation.post({ type: 'chat-file', local_token: key, content: file, mime_type });
      this.unsent.remove(key);
    } catch (error) {
      this.unsent.mark(key, 'refused');
      void this.toasts.failure(error, 'nieWyslano');
    }
  }

  /** An address that this page can show. */
  load(content: string): Promise<string> {
    const name = nameOf(content);
    const known = this.loaded.get(name) ?? this.find(content, name);
    this.loaded.set(name, known);
    known.catch(() => this.loaded.delete(name));
    return known;
  }

  private async find(content: string, name: string): Promise<string> {
    const unsent = this.unsent.all().find(({ item }) => item.content === content);
    if (!unsent && !isPrivate(content)) return content;
    return URL.createObjectURL(unsent?.picture ?? await this.api.downloadFile(name));
  }

  async downloadChatFile(content: string): Promise<void> {
    try {
      await this.downloads.save(await this.load(content), nameOf(content), {}, ALBUM);
      void this.toasts.show('plikZostalPobranyDoGalerii');
    } catch {
      void this.toasts.show('brakUprawnienDoZapisaniaPliku');
    }
  }

  /** For both. */
  async removeFile(content: string): Promise<void> {
    await this.api.removeFile(content).then(() => this.conversation.takeOut(content), error => this.toasts.failure(error));
  }

  /** Over the whole screen, which the phone's own viewer couldn't: it has no proof. */
  openFile(address: string): void {
    const photo = { id: 0, path: address, path_thumbnail: address, drovante: false, client: false };
    void this.gallery.open([photo], photo);
  }
}

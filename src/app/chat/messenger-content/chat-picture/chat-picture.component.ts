import { Component, inject, input, signal } from '@angular/core';
import { IonIcon, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline, downloadOutline, refreshOutline } from 'ionicons/icons';
import { NearDirective } from '../../../ui/near.directive';
import type { ChatItem } from '../chat-item';
import { Pictures } from '../pictures.service';

/** A picture of the conversation. Both sides can open, save and remove it. */
@Component({
  selector: 'chat-picture',
  imports: [IonIcon, IonSpinner, NearDirective, TranslatePipe],
  templateUrl: './chat-picture.component.html',
  styleUrl: './chat-picture.component.css',
})
export class ChatPictureComponent {
  protected readonly pictures = inject(Pictures);
  readonly item = input.required<ChatItem>();
  protected readonly address = signal<string | null>(null);
  protected readonly hasFailed = signal(false);
  /** No second tap while it is being removed. */
  protected readonly isLeaving = signal(false);
  protected readonly icons = { save: downloadOutline, remove: closeOutline, again: refreshOutline };

  protected async load(): Promise<void> {
    if (this.address()) return;
    this.hasFailed.set(false);
    await this.pictures.load(this.item().content).then(address => this.address.set(address), () => this.fail());
  }

  protected fail(): void {
    this.address.set(null);
    this.hasFailed.set(true);
  }

  protected async remove(): Promise<void> {
    this.isLeaving.set(true);
    await this.pictures.removeFile(this.item().content);
    this.isLeaving.set(false);
  }
}

/*
 * Lists the news page by page and shows a chosen entry in FastNewsPanel. PagedRows holds the rows
 * and the loading state, and the template asks it for the next page when the marker under the list
 * comes near. A tap and the message input both end in showFastNews, which opens the entry and then
 * refreshes the list.
 */
import { Component, inject, input, type OnInit } from '@angular/core';
import { IonIcon, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronForward, newspaperOutline } from 'ionicons/icons';
import type { FastNews } from '@contract/replies';
import { FastNewsPanel } from '../../notifications/shared/fast-news.service';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { NearDirective } from '../../ui/near.directive';
import { PagedRows } from '../../ui/paged-rows';
import { ApiNews } from '../shared/api-news';

const PAGE = 10;

/** The news, the unread ones framed. A tap opens one in full, which marks it as read. */
@Component({
  selector: 'drovo-news',
  imports: [FailurePanelComponent, IonIcon, IonSpinner, NearDirective, TranslatePipe],
  template: `
    @for (entry of fastMessages.rows(); track entry.id) {
      @let item = entry.fast_message_object;
      <button type="button" [class.unread]="!entry.is_read" (click)="showFastNews(entry)">
        <span class="sign">
          @if (item.path; as icon) {
            <img [src]="icon" alt="" />
          } @else {
            <ion-icon [icon]="icons.newspaperOutline" aria-hidden="true" />
          }
        </span>
        <span class="text">
          <b>{{ item.title }}</b>
          <small class="soft">{{ item.subtitle }}</small>
        </span>
        <ion-icon [icon]="icons.chevronForward" aria-hidden="true" flip-rtl />
      </button>
    }
    @switch (fastMessages.state()) {
      @case ('complete') {}
      @case ('failed') { <app-failure-panel (retry)="fastMessages.load()" /> }
      @default {
        <p (near)="fastMessages.next()" [after]="fastMessages.state()"><ion-spinner name="crescent" [attr.aria-label]="'trwaLadowanie' | translate" /></p>
      }
    }
  `,
  styleUrl: './drovo-news.component.css',
})
export class DrovoNewsComponent implements OnInit {
  private readonly api = inject(ApiNews);
  private readonly panel = inject(FastNewsPanel);
  /** The id of one to open. */
  readonly message = input<number>();
  /**
   * An answer of null counts as a page without rows. The id tells the rows apart.
   */
  protected readonly fastMessages = new PagedRows(async page => await this.api.fastMessagePaginate(page) ?? [], entry => entry.id, PAGE);
  protected readonly icons = { chevronForward, newspaperOutline };

  /**
   * The input isn't set yet in the constructor, so it is read here, and only once: a later change
   * opens nothing. The list and the single entry are fetched side by side, so the entry needn't be
   * on a page that has been loaded.
   */
  ngOnInit(): void {
    void this.fastMessages.restart();
    const message = this.message();
    // One that is gone meanwhile leaves the list.
    if (message) void this.api.fastMessageById(message).then(entry => this.showFastNews(entry), () => undefined);
  }

  protected async showFastNews(entry: FastNews): Promise<void> {
    // The order matters: a refresh before the opening would fetch the entry while it still counts
    // as unread.
    await this.panel.open(entry);
    await this.fastMessages.refresh();
  }
}

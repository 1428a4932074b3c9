import { Component, inject, input, linkedSignal, type OnInit } from '@angular/core';
import { IonButton, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiTags } from '../../core/requests/api-tags';
import { EditorFrameComponent } from '../../ui/editor-frame/editor-frame.component';
import { TakesFocusDirective } from '../../ui/takes-focus.directive';
import { HashtagsFieldComponent } from '../hashtags-field/hashtags-field.component';
import { Editor } from '../shared/editor';

/** Edits the hashtags of one's own profile. */
@Component({
  selector: 'edit-tags',
  imports: [EditorFrameComponent, HashtagsFieldComponent, IonButton, IonSpinner, TakesFocusDirective, TranslatePipe],
  template: `
    <editor-frame [title]="'wprowadzTagi' | translate" (back)="panel.dismiss()">
      <p class="soft">{{ 'imWiecejTagowTym' | translate }}</p>
      <hashtags-field takesFocus [limit]="1000" [label]="'#' + ('wpiszTagi' | translate) + ' '" [(text)]="text">
        <ion-button class="quiet in-row" (click)="text.set('')">{{ 'wyczysc' | translate }}</ion-button>
      </hashtags-field>
      <div>
        <ion-button class="quiet" (click)="panel.dismiss()">{{ 'anuluj' | translate }}</ion-button>
        <ion-button class="main-action" [disabled]="form.isSending()" (click)="confirm([text()])">
          @if (form.isSending()) {
            <ion-spinner name="crescent" [attr.aria-label]="'trwaLadowanie' | translate" />
          } @else {
            {{ 'zapisz' | translate }}
          }
        </ion-button>
      </div>
    </editor-frame>
  `,
  styles: `
    p {
      margin: 0;
      line-height: 1.45;
    }
    div {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: 12px;
      margin-top: 12px;
    }
    div ion-button {
      min-height: 50px;
    }
  `,
})
export class EditTagsComponent extends Editor<string[]> implements OnInit {
  private readonly api = inject(ApiTags);
  readonly start = input.required<string>();
  protected readonly text = linkedSignal(this.start);

  ngOnInit(): void {
    void this.readSaved();
  }

  /** Late, it fills only what nobody has touched. */
  private async readSaved(): Promise<void> {
    const { tags: [saved] } = await this.api.getProfileTags().catch(() => ({ tags: [] as string[] }));
    if (saved && this.text() === this.start()) this.text.set(saved);
  }
}

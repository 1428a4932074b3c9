import { Component, input, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { EditorFrameComponent } from '../../ui/editor-frame/editor-frame.component';
import { Editor } from '../shared/editor';
import { PriceFieldComponent } from '../shared/price-field/price-field.component';

/** Edits what an hour with a Drovante costs, in dollars. */
@Component({
  selector: 'edit-price',
  imports: [EditorFrameComponent, PriceFieldComponent, TranslatePipe],
  template: `
    <editor-frame [title]="'stawkaZaGodzine' | translate" [changed]="field.isSettled()" [saving]="form.isSending()"
      (back)="panel.dismiss()" (save)="confirm(price())">
      <!-- On a phone the keyboard and the list need its room. -->
      <div class="info" [hidden]="field.isChoosing()">
        <p>{{ 'edycjaStawki' | translate }}</p>
        <p>{{ 'edycjaStawkiWarunki' | translate }}</p>
      </div>
      <price-field #field [(price)]="price" />
      @if (form.error('price'); as error) {
        <p class="error" role="alert">{{ error }}</p>
      }
    </editor-frame>
  `,
  styles: `
    .info {
      padding: 12px 16px;
      border-radius: var(--drovo-radius);
      background: var(--drovo-field);
      font-size: 14px;
      line-height: 1.45;
    }
    .info p {
      margin: 0;
    }
    .info p + p {
      margin-top: 8px;
    }
  `,
})
export class EditPriceComponent extends Editor<number> {
  readonly start = input.required<number>();
  protected readonly price = linkedSignal(this.start);
}

import { Component, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { UserProvider } from '../../core/users/user-provider';
import { EditorFrameComponent } from '../../ui/editor-frame/editor-frame.component';
import { TakesFocusDirective } from '../../ui/takes-focus.directive';
import { Editor } from '../shared/editor';
import type { PickedPlace } from '../shared/picked-place';
import { PlaceFieldComponent } from '../shared/place-field/place-field.component';

/** Edits where somebody lives. */
@Component({
  selector: 'edit-location',
  imports: [EditorFrameComponent, PlaceFieldComponent, TakesFocusDirective, TranslatePipe],
  template: `
    <editor-frame [title]="'twojaLokalizacja' | translate" [changed]="!!picked() && picked()!.location !== start() && !place.isChoosing()"
      [saving]="form.isSending()" (back)="panel.dismiss()" (save)="confirm(picked()!)">
      @if (start(); as location) {
        <p class="current"><bdi>{{ location }}</bdi><small class="soft">{{ 'twojaLokalizacja' | translate }}</small></p>
      }
      <place-field #place takesFocus [location]="picked()?.location ?? ''" [error]="form.error('location')" (picked)="picked.set($event)" />
      @if (isDrovante()) {
        <small class="soft">{{ 'WprowadzDokladnyAdres' | translate }}</small>
      }
    </editor-frame>
  `,
  styles: `
    .current {
      display: grid;
      gap: 4px;
      margin: 0;
      text-align: center;
      overflow-wrap: anywhere;
    }
    small {
      font-size: 14px;
      line-height: 1.45;
    }
  `,
})
export class EditLocationComponent extends Editor<PickedPlace> {
  private readonly user = inject(UserProvider).currentUser;
  readonly start = input.required<string>();
  protected readonly picked = signal<PickedPlace | null>(null);
  protected readonly isDrovante = computed(() => this.user().is_drovante);
}

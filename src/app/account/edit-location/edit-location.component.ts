import { Component, computed, debounced, inject, input, linkedSignal, resource, signal } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { UserProvider } from '../../core/users/user-provider';
import { Places } from '../../platform/places';
import { EditorFrameComponent } from '../../ui/editor-frame/editor-frame.component';
import { SuggestionsComponent } from '../../ui/suggestions/suggestions.component';
import { TakesFocusDirective } from '../../ui/takes-focus.directive';
import { TextFieldComponent } from '../../ui/text-field/text-field.component';
import { Editor } from '../shared/editor';
import { type PickedPlace, pickedPlace } from '../shared/picked-place';

/** Edits where somebody lives. What is typed only finds places: one of them is picked. */
@Component({
  selector: 'edit-location',
  imports: [EditorFrameComponent, SuggestionsComponent, TakesFocusDirective, TextFieldComponent, TranslatePipe],
  template: `
    <editor-frame [title]="'twojaLokalizacja' | translate" [changed]="!!picked() && picked()!.location !== start()"
      [saving]="form.isSending()" (back)="panel.dismiss()" (save)="confirm(picked()!)">
      @if (start(); as location) {
        <p class="current"><bdi>{{ location }}</bdi><small class="soft">{{ 'twojaLokalizacja' | translate }}</small></p>
      }
      <app-suggestions [texts]="texts()" (picked)="pick($event)" (left)="typed.set(picked()?.location ?? '')">
        <app-text-field takesFocus label="wpiszMiastoWKtorymPrzebywasz" enterKey="done" [error]="problem()" [(value)]="typed" />
      </app-suggestions>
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
  private readonly places = inject(Places);
  private readonly translate = inject(TranslateService);
  private readonly user = inject(UserProvider).currentUser;
  readonly start = input.required<string>();
  protected readonly typed = signal('');
  protected readonly picked = signal<PickedPlace | null>(null);
  protected readonly isDrovante = computed(() => this.user().is_drovante);

  private readonly wanted = debounced(this.typed, 200);
  private readonly found = resource({
    params: () => this.wanted.value() === this.picked()?.location ? undefined : this.wanted.value().trim() || undefined,
    loader: async ({ params, abortSignal }) => (await this.places.suggest(params, abortSignal)).map(pickedPlace),
  });
  private readonly suggestions = linkedSignal<PickedPlace[] | null, PickedPlace[]>({
    source: () => this.found.hasValue() ? this.found.value() : this.found.isLoading() ? null : [],
    // The list doesn't go and come with every letter.
    computation: (found, before) => found ?? before?.value ?? [],
  });
  protected readonly texts = computed(() => this.suggestions().map(({ location }) => location));
  protected readonly problem = computed(() =>
    this.found.error() ? this.translate.instant('bladWykonywaniaZapytania') as string : this.form.error('location'));

  protected pick(index: number): void {
    this.picked.set(this.suggestions()[index]!);
  }
}

import { Component, computed, inject, output, signal } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { refuses, type Reply } from '@contract/records';
import type { SocialProof } from '@contract/replies';
import { SocialLoginComponent } from '../../../accounts/shared/social-login/social-login.component';
import { Form } from '../../../ui/form';
import { FormButtonsComponent } from '../../../ui/form-buttons/form-buttons.component';
import { TakesFocusDirective } from '../../../ui/takes-focus.directive';
import { TextFieldComponent } from '../../../ui/text-field/text-field.component';
import { Toasts } from '../../../ui/toasts';
import { Pin } from '../../../wallet/shared/pin.service';
import { ApiSettings } from '../../api-settings';
import { Configuration } from '../configuration.service';

const SHORTEST = 6;

/** The own password: the current one, if somebody has ever chosen it, and the new one twice. */
@Component({
  selector: 'change-password',
  imports: [FormButtonsComponent, SocialLoginComponent, TakesFocusDirective, TextFieldComponent, TranslatePipe],
  template: `
    <form takesFocus novalidate (submit)="$event.preventDefault(); changePassword()">
      @for (field of fields(); track field.name) {
        <app-text-field type="password" [name]="field.name" [label]="field.label" [autocomplete]="field.autocomplete" [enterKey]="field.enterKey"
          [error]="problems()[field.name] ? (problems()[field.name]! | translate) : form.error(field.name)"
          [value]="field.value()" (valueChange)="field.value.set($event); isBegun.set(true)" [(isMasked)]="isActiveToggleTextPassword" />
      }
      @if (proofText(); as text) {
        <social-login [showTerms]="false" [actionDeleteData]="true" (confirmed)="changePassword($event)"><span role="alert">{{ text }}</span></social-login>
      }
      <form-buttons [isSending]="form.isSending()" (left)="done.emit()" />
    </form>
  `,
  styleUrl: '../../panel-form.css',
})
export class ChangePasswordComponent {
  private readonly api = inject(ApiSettings);
  private readonly configuration = inject(Configuration);
  private readonly translate = inject(TranslateService);
  private readonly toasts = inject(Toasts);
  private readonly pin = inject(Pin);
  /** Changed, or left as it was. */
  readonly done = output();
  protected readonly form = new Form();
  protected readonly isActiveToggleTextPassword = signal(true);
  protected readonly isBegun = signal(false);
  /** Why a first password takes a sign-in at the provider; empty until the backend wants one. */
  protected readonly proofText = signal('');

  /** By the names of the request. */
  private readonly current = { name: 'current', label: 'biezaceHaslo', autocomplete: 'current-password', enterKey: 'next', value: signal('') } as const;
  private readonly wanted = { name: 'new', label: 'noweHaslo', autocomplete: 'new-password', enterKey: 'next', value: signal('') } as const;
  private readonly again = { name: 'replayNew', label: 'powtorzHaslo', autocomplete: 'new-password', enterKey: 'done', value: signal('') } as const;
  protected readonly fields = computed(() => {
    const { current } = this.configuration;
    const isGenerated = current.hasValue() && current.value().is_generated_password;
    return isGenerated ? [this.wanted, this.again] : [this.current, this.wanted, this.again];
  });

  /** Dictionary keys. */
  protected readonly problems = computed((): Partial<Record<string, string>> => {
    if (!this.isBegun()) return {};
    const found = this.fields().filter(({ value }) => value().length < SHORTEST)
      .map(({ name, value }) => [name, value() ? 'hasloZaKrotkie' : 'proszePodacHaslo']);
    const [wanted, again] = [this.wanted.value(), this.again.value()];
    if (Math.min(wanted.length, again.length) >= SHORTEST && wanted !== again) {
      found.push(['new', 'haslaNieSaIdentyczne'], ['replayNew', 'haslaNieSaIdentyczne']);
    }
    return Object.fromEntries(found);
  });

  protected changePassword(proof?: SocialProof): Promise<void> {
    this.isBegun.set(true);
    return this.form.submit(async (): Promise<Reply | void> => {
      if (Object.keys(this.problems()).length) return {};
      const passwords = { current: this.current.value(), new: this.wanted.value(), replayNew: this.again.value() };
      const reply = await this.pin.allow(() => this.api.changePassword({ ...passwords, ...proof }));
      if (reply.error === 'pin' || reply.error === 'proof') return this.proofText.set(reply.message ?? '');
      if (refuses(reply)) return reply.errors ? reply : { errors: { current: this.translate.instant('podajPoprawneHaslo') } };
      this.configuration.current.reload();
      void this.toasts.show('gotowe');
      this.done.emit();
    });
  }
}

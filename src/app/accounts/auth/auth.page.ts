import { Component, inject, signal } from '@angular/core';
import { IonButton, IonContent, IonInput } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiService } from '../../core/api.service';
import { Device } from '../../platform/device';
import { Toasts } from '../../ui/toasts';
import { Session, type SignInReply } from '../shared/session.service';

@Component({
  selector: 'page-auth',
  imports: [IonButton, IonContent, IonInput, TranslatePipe],
  template: `
    <ion-content class="ion-padding">
      <form class="narrow" (submit)="$event.preventDefault(); login()">
        <img src="assets/logo.svg" width="72" height="76" alt="Drovo" />
        <ion-input name="email" fill="outline" autocomplete="username" autocapitalize="off"
          [label]="'emailNick' | translate" labelPlacement="floating" (ionInput)="emailNick = $event.detail.value ?? ''" />
        <ion-input name="password" fill="outline" type="password" autocomplete="current-password"
          [label]="'haslo' | translate" labelPlacement="floating" (ionInput)="password = $event.detail.value ?? ''" />
        @for (message of messages(); track message) {
          <p role="alert">{{ message }}</p>
        }
        <ion-button class="main-action" type="submit" expand="block" [disabled]="busy()">{{ 'zalogujSie' | translate }}</ion-button>
      </form>
    </ion-content>
  `,
  styles: `
    form {
      min-height: 100%;
      display: grid;
      align-content: center;
      gap: 16px;
    }
    img {
      justify-self: center;
      margin-bottom: 16px;
    }
    p {
      margin: 0;
      color: var(--drovo-busy);
    }
  `,
})
export class AuthPage {
  private readonly api = inject(ApiService);
  private readonly device = inject(Device);
  private readonly session = inject(Session);
  private readonly toasts = inject(Toasts);
  protected emailNick = '';
  protected password = '';
  protected readonly busy = signal(false);
  protected readonly messages = signal<string[]>([]);

  protected async login(): Promise<void> {
    if (this.busy()) return;
    this.busy.set(true);
    try {
      const { uuid } = await this.device.identity();
      const reply = await this.api.post<Partial<SignInReply> & { errors?: Record<string, string[]> }>('/login/', {
        email: this.emailNick, password: this.password, fcm_token: null, device_id: uuid,
      });
      if (reply.status === 'ok' && reply.token) await this.session.start(reply as SignInReply);
      else this.messages.set(Object.values(reply.errors ?? {}).flat());
    } catch (error) {
      await this.toasts.failure(error);
    } finally {
      this.busy.set(false);
    }
  }
}

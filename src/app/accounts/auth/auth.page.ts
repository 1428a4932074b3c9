import { Component, inject } from '@angular/core';
import { ActiveModule } from '../../core/active-module';
import { AuthContentComponent } from '../auth-content/auth-content.component';

@Component({
  selector: 'page-auth',
  imports: [AuthContentComponent],
  template: '<auth-content />',
})
export class AuthPage {
  private readonly open = inject(ActiveModule).auth;

  ionViewWillEnter(): void {
    this.open.set(true);
  }

  ionViewWillLeave(): void {
    this.open.set(false);
  }
}

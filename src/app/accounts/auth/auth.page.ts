import { Component } from '@angular/core';
import { AuthContentComponent } from '../auth-content/auth-content.component';

@Component({
  selector: 'page-auth',
  imports: [AuthContentComponent],
  template: '<auth-content />',
})
export class AuthPage {}

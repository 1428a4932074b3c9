import { Component } from '@angular/core';

@Component({ selector: 'page-my-account-drovante', template: '' })
export class MyAccountDrovantePage {}

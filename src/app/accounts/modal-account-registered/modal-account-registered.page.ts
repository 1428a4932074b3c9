import { Component, type ElementRef, inject, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { Panel } from '../../core/panels/panel';

/** Greets a new user: what a Drovante earns, then what a client gets. The app opens under it meanwhile. */
@Component({
  selector: 'page-modal-account-registered',
  imports: [IonButton, TranslatePipe],
  templateUrl: './modal-account-registered.page.html',
  styleUrl: './modal-account-registered.page.css',
  host: { role: 'dialog', 'aria-modal': 'true', 'aria-label': 'Drovo' },
})
export class ModalAccountRegisteredPage {
  protected readonly panel = inject(Panel);
  private readonly second = viewChild.required<ElementRef<HTMLElement>>('second');

  protected nextSlide(): void {
    this.second().nativeElement.scrollIntoView({ behavior: 'smooth', inline: 'start' });
  }
}

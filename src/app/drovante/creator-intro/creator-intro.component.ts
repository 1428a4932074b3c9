import { Component, inject, model, output } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { PlaceFieldComponent } from '../../account/shared/place-field/place-field.component';
import { PriceFieldComponent } from '../../account/shared/price-field/price-field.component';
import { CreatorPersonComponent } from '../creator-person/creator-person.component';
import { CreatorData } from '../drovo-creator/creator-data';

const SWIPE_PX = 60;

/** Asks for what every Drovante has to tell, one thing on each of three slides. A swipe leads back, only the button ahead. */
@Component({
  selector: 'creator-intro',
  imports: [CreatorPersonComponent, IonButton, PlaceFieldComponent, PriceFieldComponent, TranslatePipe],
  templateUrl: './creator-intro.component.html',
  styleUrl: './creator-intro.component.css',
  host: { '(touchstart)': 'startSwipe($event)', '(touchend)': 'endSwipe($event)' },
})
export class CreatorIntroComponent {
  protected readonly data = inject(CreatorData);
  /** 1 to 3; 4 when all is told. */
  readonly preStep = model.required<number>();
  readonly left = output();
  private swipeStart = 0;

  protected slideNext({ detail }: MouseEvent): void {
    // A double tap is meant for one slide.
    if (detail > 1) return;
    this.preStep.update(slide => slide + 1);
  }

  protected startSwipe({ touches }: TouchEvent): void {
    this.swipeStart = touches[0]!.clientX;
  }

  protected endSwipe({ changedTouches }: TouchEvent): void {
    const way = (changedTouches[0]!.clientX - this.swipeStart) * (document.dir === 'rtl' ? -1 : 1);
    if (way > SWIPE_PX && this.preStep() > 1) this.preStep.update(slide => slide - 1);
  }
}

import { NgTemplateOutlet } from '@angular/common';
import { Component, contentChild, input, TemplateRef } from '@angular/core';
import { IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { peopleOutline } from 'ionicons/icons';
import { AvatarComponent } from '../avatar/avatar.component';
import { EmptyComponent } from '../empty/empty.component';
import { FailurePanelComponent } from '../failure-panel/failure-panel.component';
import { NearDirective } from '../near.directive';
import type { PagedRows } from '../paged-rows';

interface Person {
  id: number;
  nick: string;
  path_thumbnail: string | null;
}

/** People page by page, each with what the template inside offers for them. Its host gives it a height. */
@Component({
  selector: 'people-list',
  imports: [AvatarComponent, EmptyComponent, FailurePanelComponent, IonSpinner, NearDirective, NgTemplateOutlet, TranslatePipe],
  template: `
    <ul>
      @for (person of people().rows(); track person.id) {
        <li class="list-row">
          <app-avatar [picture]="person.path_thumbnail" [name]="person.nick" [size]="52" />
          <span class="text"><b dir="auto">{{ person.nick }}</b></span>
          <ng-container [ngTemplateOutlet]="action()" [ngTemplateOutletContext]="{ $implicit: person }" />
        </li>
      }
    </ul>
    @switch (people().state()) {
      @case ('complete') {
        @if (!people().rows().length) {
          <app-empty [icon]="emptyIcon" [title]="empty() | translate" />
        }
      }
      @case ('failed') { <app-failure-panel (retry)="people().load()" /> }
      @default {
        <p (near)="people().next()" [after]="people().state()"><ion-spinner name="crescent" [attr.aria-label]="'trwaLadowanie' | translate" /></p>
      }
    }
  `,
  styles: `
    :host {
      display: block;
      height: 100%;
      overflow-y: auto;
    }
    ul {
      margin: 0;
      padding: 0;
      list-style: none;
    }
    p {
      margin: 0;
      padding: 24px;
      text-align: center;
    }
  `,
})
export class PeopleListComponent {
  readonly people = input.required<Pick<PagedRows<Person>, 'rows' | 'state' | 'next' | 'load'>>();
  /** Dictionary key of what is said when there is nobody. */
  readonly empty = input.required<string>();
  protected readonly action = contentChild.required<TemplateRef<{ $implicit: Person }>>(TemplateRef);
  protected readonly emptyIcon = peopleOutline;
}

import { NgTemplateOutlet } from '@angular/common';
import { Component, contentChild, input, TemplateRef } from '@angular/core';
import { peopleOutline } from 'ionicons/icons';
import { AvatarComponent } from '../avatar/avatar.component';
import type { PagedRows } from '../paged-rows';
import { RowsEndComponent } from '../rows-end/rows-end.component';

interface Person {
  id: number;
  nick: string;
  path_thumbnail: string | null;
}

/** People page by page, each with what the template inside offers for them. Its host gives it a height. */
@Component({
  selector: 'people-list',
  imports: [AvatarComponent, NgTemplateOutlet, RowsEndComponent],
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
    <rows-end [of]="people()" [empty]="empty()" [icon]="emptyIcon" />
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
  `,
})
export class PeopleListComponent {
  readonly people = input.required<Pick<PagedRows<Person>, 'rows' | 'state' | 'next' | 'load'>>();
  /** Dictionary key of what is said when there is nobody. */
  readonly empty = input.required<string>();
  protected readonly action = contentChild.required<TemplateRef<{ $implicit: Person }>>(TemplateRef);
  protected readonly emptyIcon = peopleOutline;
}

/*
 * Fetches one page of text by its number and gives it to the template as a title with content. The
 * number is an input and the request hangs on it, so a new number loads another page in the same
 * component.
 */
import { Component, inject, input, resource } from '@angular/core';
import { IonContent, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { Panel } from '../../core/panels/panel';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { MarkupComponent } from '../../ui/markup/markup.component';
import { PageHeaderComponent } from '../../ui/page-header/page-header.component';
import { ApiHelp } from '../shared/api-help';

/** A page that the backend writes, such as the terms. */
@Component({
  selector: 'page-information',
  imports: [FailurePanelComponent, IonContent, IonSpinner, MarkupComponent, PageHeaderComponent, TranslatePipe],
  templateUrl: './information.page.html',
  styleUrl: './information.page.css',
})
export class InformationPage {
  protected readonly panel = inject(Panel);
  private readonly api = inject(ApiHelp);
  /** The terms have the first number. */
  readonly pageId = input(1);
  /**
   * Reading the input in params makes it the trigger: a change from 1 to 2 starts a new load with
   * id 2.
   */
  protected readonly page = resource({ params: () => this.pageId(), loader: ({ params: id }) => this.load(id) });

  private async load(id: number): Promise<{ title: string; content: string }> {
    const { site } = await this.api.getPageCMS(id);
    // A reply may come without a page. Throwing turns that into the resource's error state, just
    // like a failed request, and spares the template a null check.
    if (!site) throw new Error('There is no such page');
    return site;
  }
}

/*
 * Loads the help topics once when the page is created and shows them as a list in which one answer
 * at most is open. The resource carries the loading and error states for the template, while a
 * signal holds the open topic.
 */
import { Component, inject, resource, signal } from '@angular/core';
import { IonContent, IonIcon, IonSkeletonText } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronForward } from 'ionicons/icons';
import type { HelpTopic } from '@contract/replies';
import { Panel } from '../../core/panels/panel';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { MarkupComponent } from '../../ui/markup/markup.component';
import { PageHeaderComponent } from '../../ui/page-header/page-header.component';
import { ApiHelp } from '../shared/api-help';

/** Questions that people ask, each with an answer that opens below it. */
@Component({
  selector: 'page-help-centre',
  imports: [FailurePanelComponent, IonContent, IonIcon, IonSkeletonText, MarkupComponent, PageHeaderComponent, TranslatePipe],
  templateUrl: './help-centre.page.html',
  styleUrl: './help-centre.page.css',
})
export class HelpCentrePage {
  private readonly api = inject(ApiHelp);
  protected readonly panel = inject(Panel);
  /**
   * A reply without topics becomes an empty list, which is different from a failed request: that
   * one ends in the resource's error state.
   */
  protected readonly topics = resource({ loader: async () => (await this.api.getHelpCentre()).help_centres ?? [] });
  protected readonly expanded = signal<HelpTopic | null>(null);
  protected readonly icon = chevronForward;

  /** A link in an answer opens, and leaves the answer open. */
  protected expandItem(topic: HelpTopic, { defaultPrevented }: Event): void {
    // Topics are compared by identity. With A open, a tap on B opens B and closes A; a second tap
    // on B leaves none open.
    if (!defaultPrevented) this.expanded.update(open => open === topic ? null : topic);
  }
}

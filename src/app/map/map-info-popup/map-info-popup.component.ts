import { Component, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** What the colours of the pins mean, for the first seconds. */
@Component({
  selector: 'map-info-popup',
  imports: [TranslatePipe],
  template: `
    @if (showLegend()) {
      <table class="card" (animationend)="showLegend.set(false)">
        <tr>
          <th>{{ 'lokalizacjaNaZywo' | translate }}</th>
          <th colspan="3">{{ 'ostatniaZnanaLokalizacja' | translate }}</th>
        </tr>
        <tr>
          @for (pin of pins; track pin.icon) {
            <td><img [src]="'assets/map/' + pin.icon + '.svg'" width="20" height="20" alt="" />{{ pin.text | translate }}</td>
          }
        </tr>
      </table>
    }
  `,
  styles: `
    :host {
      display: block;
      width: 100%;
    }
    table {
      width: 100%;
      max-width: var(--drovo-content-width);
      padding: 8px 4px;
      border-collapse: separate;
      border-spacing: 0;
      font-size: 12px;
      line-height: 1.3;
      text-align: center;
      animation: fade 800ms 15s forwards;
    }
    th {
      font-weight: 600;
      vertical-align: bottom;
    }
    th:first-child {
      width: 30%;
    }
    td {
      padding: 4px 0 0;
      overflow-wrap: break-word;
    }
    img {
      display: block;
      margin: 0 auto 2px;
    }
    @keyframes fade {
      to {
        opacity: 0;
      }
    }
  `,
})
export class MapInfoPopupComponent {
  protected readonly showLegend = signal(true);
  /**
   * The order matters: the first header cell stands over the first pin, and the second one spans
   * the other three. `icon` is the tracking key and has to be unique; `text` couldn't serve, since
   * two pins share one.
   */
  protected readonly pins = [
    { icon: 'map_active_gps', text: 'aktywnySzukaj' },
    { icon: 'map_green', text: 'aktywnySzukaj' },
    { icon: 'map_red', text: 'zajety' },
    { icon: 'map_black', text: 'niedostepny' },
  ];
}

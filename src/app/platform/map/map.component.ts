import { afterNextRender, Component, DestroyRef, effect, type ElementRef, inject, input, output, signal, viewChild } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { MapBounds } from '@contract/replies';
import { ENVIRONMENT } from '../environment';
import type { Coordinates } from '../geolocation';
import { pause } from '../pause';
import type { Camera, MapView } from './map-view';
import type { Colours } from './outline';

/** Somebody on a map. Whoever's position changes glides there; pins are known by their id. */
export interface MapPin extends Coordinates {
  id: number;
  title: string;
  /** Address of the picture, which is centred on the position. */
  icon: string;
  /**
   * The colour's token ("--drovo-active") for the ring of a photo. It is shown round, under the other pins and never in a group.
   * Drawings have none and keep their size.
   */
  ring?: string;
}

export interface MapRest {
  bounds: MapBounds;
  zoom: number;
}

/** What can be tapped on the resting map. */
export interface MapTarget {
  key: string;
  name: string;
  x: number;
  y: number;
}

/** Of the earth's degrees to a px, at the zoom of a continent. */
const WIDEST = 360 / 2048;

/** So long a map waits to be told where it opens. */
const PATIENCE_MS = 300;

/**
 * People on a map, which needs neither key nor network and follows dark mode. Its host gives it a size. Zoom goes from 2,
 * a continent, to 18, a house.
 */
@Component({
  selector: 'app-map',
  template: `
    <div class="frame" #frame></div>
    <div #buttons>
      @for (target of targets(); track target.key) {
        <button type="button" [style.left.px]="target.x" [style.top.px]="target.y" [attr.aria-label]="target.name" (click)="press(target, $event)"></button>
      }
    </div>
  `,
  styleUrl: './map.component.css',
})
export class MapComponent {
  readonly pins = input<readonly MapPin[]>([]);
  /** Pins closer than so many px are drawn as a group with their number; 0: never. */
  readonly grid = input(0);
  /** The ends of a dotted line. One that lies on a pin glides with it. */
  readonly line = input<readonly [Coordinates, Coordinates] | null>(null);
  readonly pinTap = output<MapPin>();
  /** Pins at one point: only at the greatest zoom is there no way to come closer. */
  readonly groupTap = output<MapPin[]>();
  readonly rested = output<MapRest>();
  /** The map can't be loaded, or the device can't draw it. */
  readonly missing = output();

  private readonly environment = inject(ENVIRONMENT);
  private readonly translate = inject(TranslateService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly frame = viewChild.required<ElementRef<HTMLElement>>('frame');
  private readonly buttons = viewChild.required<ElementRef<HTMLElement>>('buttons');
  private readonly view = signal<MapView | null>(null);
  /** Until somebody says more: wide enough that people are in sight. */
  private camera: Camera = { center: [19, 50], zoom: 5 };
  private readonly placed = Promise.withResolvers<void>();
  private isDark = hasDarkMode();
  protected readonly targets = signal<readonly MapTarget[]>([]);

  constructor() {
    const isRendered = new Promise<void>(resolve => afterNextRender(resolve));
    this.open(isRendered).catch((error: unknown) => {
      console.warn(error);
      this.missing.emit();
    });
    effect(() => this.view()?.draw(this.pins(), this.grid(), this.line()));
    const theme = new MutationObserver(() => void this.paint());
    theme.observe(document.documentElement, { attributeFilter: ['class'] });
    this.destroyRef.onDestroy(() => {
      theme.disconnect();
      this.view()?.remove();
    });
  }

  /** Without a zoom the present one stays. The position is shown `raised` px above the middle. */
  show(position: Coordinates, zoom?: number, raised = 0): void {
    this.move({ center: [position.longitude, position.latitude], ...(zoom !== undefined && { zoom }), offset: [0, -raised] });
  }

  /** As close as all of them can be seen. When they are all over the world, that is in their midst. */
  fit(positions: readonly Coordinates[]): void {
    if (!positions.length) return;
    const inOrder = (side: keyof Coordinates) => positions.map(position => position[side]).sort((a, b) => a - b);
    const [latitudes, longitudes] = [inOrder('latitude'), inOrder('longitude')];
    const [west, south, east, north] = [longitudes[0]!, latitudes[0]!, longitudes.at(-1)!, latitudes.at(-1)!];
    const middle = positions.length >> 1;
    this.move(east - west > this.frame().nativeElement.clientWidth * WIDEST
      ? { center: [longitudes[middle]!, latitudes[middle]!], zoom: 2 }
      : { bounds: [west, south, east, north] });
  }

  private move(camera: Camera): void {
    const view = this.view();
    if (view) return view.move(camera);
    this.camera = { zoom: this.camera.zoom, ...camera };
    this.placed.resolve();
  }

  private async open(isRendered: Promise<void>): Promise<void> {
    const colours = this.colours();
    // Reading the map's program keeps the page busy: whoever asks for people where the map opens does so before.
    await Promise.race([this.placed.promise, pause(PATIENCE_MS)]);
    const [{ MapView }, style] = await Promise.all([import('./map-view'), colours, isRendered]);
    if (this.destroyRef.destroyed) return;
    const view = new MapView(this.frame().nativeElement, this.buttons().nativeElement, style, this.environment, {
      title: this.translate.instant('mapa') as string,
      camera: this.camera,
      tapped: pin => this.pinTap.emit(pin),
      opened: (pins, isClosest) => isClosest ? this.groupTap.emit(pins) : this.fit(pins),
      rested: rest => this.rested.emit(rest),
      drawn: targets => this.targets.set(targets),
    });
    this.view.set(view);
    // It always opens around the middle.
    if (this.camera.offset) view.move(this.camera);
    // It may have changed meanwhile.
    void this.paint();
  }

  private async paint(): Promise<void> {
    const view = this.view();
    if (!view || this.isDark === hasDarkMode()) return;
    view.paint(await this.colours());
  }

  /** Without them the pins stand on plain ground. */
  private async colours(): Promise<Colours> {
    this.isDark = hasDarkMode();
    const response = await fetch(`assets/map/${this.isDark ? 'dark' : 'light'}.json`).catch(() => null);
    return response?.ok ? response.json() as Promise<Colours> : { content: [] };
  }

  /** The map itself hears what a finger taps; the keyboard has no place on it. */
  protected press({ x, y }: MapTarget, event: MouseEvent): void {
    if (event.detail) return;
    event.stopPropagation();
    void this.view()?.tap(x, y);
  }
}

const hasDarkMode = (): boolean => document.documentElement.classList.contains('dark-mode');

import { afterNextRender, Component, inject, signal } from '@angular/core';
import { Platform } from '@ionic/angular';
import { ENVIRONMENT } from '../../../platform/environment';

/** A clip that plays in a loop. Its first picture is there before it and stays for whoever wants no motion. */
@Component({
  selector: 'auth-backdrop',
  template: `
    @if (videoUrl(); as url) {
      <video [src]="url" [muted]="true" [class.playing]="isPlaying()" autoplay loop playsinline disablepictureinpicture
        disableremoteplayback (playing)="isPlaying.set(true)"></video>
    }
  `,
  styleUrl: './backdrop.component.css',
  // The on-screen keyboard makes the page lower; the picture behind it keeps still.
  host: { 'aria-hidden': 'true', '[style.min-height.px]': 'height' },
})
export class BackdropComponent {
  private readonly environment = inject(ENVIRONMENT);
  private readonly ios = inject(Platform).is('ios');
  protected readonly height = window.innerHeight;
  protected readonly videoUrl = signal<string | null>(null);
  protected readonly isPlaying = signal(false);

  constructor() {
    if (matchMedia('(prefers-reduced-motion: reduce)').matches) return;
    // Whoever wants to sign in doesn't wait for it.
    afterNextRender(() => setTimeout(() => this.videoUrl.set(this.address()), 300));
  }

  private address(): string {
    const { apiServerURL, streamPort } = this.environment;
    if (!this.ios) return `${apiServerURL}/auth.webm`;
    const { protocol, hostname } = new URL(apiServerURL);
    return `${protocol}//${hostname}${streamPort}/streams/auth.m3u8`;
  }
}

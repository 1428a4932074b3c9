import { inject, Service } from '@angular/core';
import { ToastController } from '@ionic/angular/toast-controller';
import { TranslateService } from '@ngx-translate/core';
import { NativeEventChannel, type RecordedStory } from '../native-events';
import { NativeStore } from '../native-store';
import { CameraScreenComponent, type Capture } from './camera-screen/camera-screen.component';
import { chooseFiles, examineVideo, toJpeg } from './files';
import { PhotoViewComponent } from './photo-view/photo-view.component';
import { Screens } from './screens';
import { Uploader } from './uploader';

/** A gallery has so many places. */
const GALLERY_SIZE = 12;

type Source = 'camera' | 'gallery';

/** Takes or chooses pictures and videos and reports them as the phone does, by the address of a local file. */
@Service()
export class Pickers {
  private readonly events = inject(NativeEventChannel);
  private readonly store = inject(NativeStore);
  private readonly screens = inject(Screens);
  private readonly uploader = inject(Uploader);
  private readonly toasts = inject(ToastController);
  private readonly translate = inject(TranslateService);

  async avatar(source: Source): Promise<void> {
    const [content] = await this.pictures(source);
    if (content) this.events.deliver('avatar_new_file', { content });
  }

  async coverImage(source: Source): Promise<void> {
    const [url] = await this.pictures(source);
    if (url) this.events.deliver('cover_image_new_file', { url });
  }

  /** As many as the asking screen allows; its number counts once. */
  async photos(source: Source): Promise<void> {
    const most = Number(await this.store.get('photosCounter') ?? GALLERY_SIZE);
    void this.store.remove('photosCounter');
    if (most < 1) return;
    const urls = await this.pictures(source, most);
    if (urls.length) this.events.deliver('gallery_new_file', { urls });
  }

  async coverVideo(): Promise<void> {
    const video = await this.video('camera');
    if (video) this.events.deliver('cover_video_new_file', { url: addressOf(video.file) });
  }

  async promoVideo(source: Source): Promise<void> {
    const video = await this.video(source);
    if (video) this.events.deliver('promo_video_new_file', { url: addressOf(video.file), flip: video.mirrored });
  }

  /** The recorder stays open until the story has arrived, so that a failed one can be sent again. */
  async story(): Promise<void> {
    let files: RecordedStory[] = [];
    const sent = await this.screens.open<Capture[]>(CameraScreenComponent, {
      modes: ['video', 'photo'],
      send: async ([story]: Capture[], progress: (share: number) => void) => {
        files = [await describe(story!)];
        await this.uploader.uploadStory(story!.file, files[0]!, progress);
      },
    });
    if (sent) {
      this.events.deliver('show_loader_promo_stories', { files });
      this.events.deliver('new_promo_stories', { files });
      this.events.deliver('hide_loader_promo_stories', { files });
    }
    this.events.deliver('closed_activity_video_recorder');
  }

  async show(address: string): Promise<void> {
    await this.screens.open(PhotoViewComponent, { address });
  }

  private async pictures(source: Source, most = 1): Promise<string[]> {
    if (source === 'camera') {
      const shots = await this.screens.open<Capture[]>(CameraScreenComponent, { modes: ['photo'], most });
      return (shots ?? []).map(shot => addressOf(shot.file));
    }
    const pictures = await this.readable(await chooseFiles('image/*', most > 1), toJpeg, most);
    return pictures.map(({ read }) => addressOf(read));
  }

  private async video(source: Source): Promise<Capture | null> {
    if (source === 'camera') return (await this.screens.open<Capture[]>(CameraScreenComponent, { modes: ['video'] }))?.[0] ?? null;
    const [video] = await this.readable(await chooseFiles('video/*'), examineVideo);
    return video ? { kind: 'video', file: video.file, mirrored: false } : null;
  }

  /** One after another, since large photos fill the memory. Leaves out what can't be read, and says so. */
  private async readable<T>(files: File[], read: (file: File) => Promise<T>, most = 1): Promise<{ file: File; read: T }[]> {
    const found: { file: File; read: T }[] = [];
    let isBroken = false;
    for (const file of files) {
      if (found.length === most) break;
      try {
        found.push({ file, read: await read(file) });
      } catch {
        isBroken = true;
      }
    }
    if (isBroken) {
      const message = this.translate.instant('nieMoznaOtworzycPliku');
      void this.toasts.create({ message, duration: 3000, position: 'bottom', cssClass: 'drovo-toast' }).then(toast => toast.present());
    }
    return found;
  }
}

/** The app tells videos from pictures by the ending, which a browser's local addresses have only behind a "#". */
function addressOf(file: Blob): string {
  return `${URL.createObjectURL(file)}#file.${file.type.replace(/.*\//, '').replace('jpeg', 'jpg')}`;
}

async function describe({ kind, file, mirrored }: Capture): Promise<RecordedStory> {
  const url = addressOf(file);
  if (kind === 'photo') {
    const { width, height } = await createImageBitmap(file);
    return { url, orientation: 0, width, height, flip: '0', video_cover: url };
  }
  const { width, height, still } = await examineVideo(file);
  return { url, orientation: 0, width, height, flip: mirrored ? '1' : '0', video_cover: addressOf(still) };
}

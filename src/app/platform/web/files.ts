// Files that the person chooses, in the form in which the app expects them.

/** Neither side of a picture is longer. */
const MAX_SIDE = 1920;

export interface VideoFacts {
  width: number;
  height: number;
  /** The first frame as JPEG. */
  still: Blob;
}

/** Empty when the person chose none. */
export function chooseFiles(accept: string, several = false): Promise<File[]> {
  return new Promise(resolve => {
    const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple: several, hidden: true });
    const finish = () => {
      input.remove();
      resolve([...(input.files ?? [])]);
    };
    input.addEventListener('change', finish);
    input.addEventListener('cancel', finish);
    document.body.append(input);
    input.click();
  });
}

/** Turned upright and no larger than needed. Fails for a file that isn't a picture. */
export async function toJpeg(file: Blob): Promise<Blob> {
  const picture = await createImageBitmap(file);
  const scale = Math.min(1, MAX_SIDE / Math.max(picture.width, picture.height));
  const jpeg = await draw(picture, picture.width * scale, picture.height * scale);
  picture.close();
  return jpeg;
}

export function draw(source: CanvasImageSource, width: number, height: number, mirrored = false): Promise<Blob> {
  const canvas = Object.assign(document.createElement('canvas'), { width: Math.round(width), height: Math.round(height) });
  const context = canvas.getContext('2d')!;
  if (mirrored) context.setTransform(-1, 0, 0, 1, canvas.width, 0);
  context.drawImage(source, 0, 0, canvas.width, canvas.height);
  return new Promise((resolve, reject) => canvas.toBlob(
    blob => blob ? resolve(blob) : reject(new Error('The picture is too large to be drawn')), 'image/jpeg', 0.9));
}

/** Fails for a file that this browser can't play. */
export async function examineVideo(file: Blob): Promise<VideoFacts> {
  const video = Object.assign(document.createElement('video'), { muted: true, playsInline: true, preload: 'auto' });
  const url = video.src = URL.createObjectURL(file);
  try {
    await new Promise((resolve, reject) => {
      video.onloadeddata = resolve;
      video.onerror = () => reject(new Error(video.error?.message ?? 'Not a video'));
      // Phones load nothing before it plays.
      video.play().catch(() => undefined);
    });
    const { videoWidth: width, videoHeight: height } = video;
    return { width, height, still: await draw(video, width, height) };
  } finally {
    video.removeAttribute('src');
    URL.revokeObjectURL(url);
  }
}

import { asDataAddress, draw } from '../../platform/media-files';

const HEIGHT = 1500;

/** A JPEG data address of the photo, upright; what was stored as its height becomes 1500 px. Fails when it is no image. */
export async function scalePhoto(dataAddress: string): Promise<string> {
  const file = await (await fetch(dataAddress)).blob();
  const photo = await createImageBitmap(file);
  const scale = HEIGHT / await storedHeight(dataAddress);
  const scaled = await draw(photo, photo.width * scale, photo.height * scale);
  photo.close();
  return asDataAddress(scaled);
}

/** A phone held upright stores its photos lying down. Only the layout tells their own height. */
async function storedHeight(dataAddress: string): Promise<number> {
  const image = new Image();
  image.style.cssText = 'position: fixed; visibility: hidden; max-width: none; max-height: none; image-orientation: none';
  image.src = dataAddress;
  await image.decode();
  document.body.append(image);
  const { height } = image;
  image.remove();
  return height;
}

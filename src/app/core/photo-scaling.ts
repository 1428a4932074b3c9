const HEIGHT = 1500;

/** A JPEG data address of the photo, upright; what was stored as its height becomes 1500 px. Fails when it is no image. */
export async function scalePhoto(dataAddress: string): Promise<string> {
  const file = await (await fetch(dataAddress)).blob();
  const photo = await createImageBitmap(file);
  const scale = HEIGHT / await storedHeight(dataAddress);
  const canvas = document.createElement('canvas');
  canvas.width = Math.round(photo.width * scale);
  canvas.height = Math.round(photo.height * scale);
  const context = canvas.getContext('2d')!;
  // JPEG has no transparency and would show black.
  context.fillStyle = 'white';
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.drawImage(photo, 0, 0, canvas.width, canvas.height);
  photo.close();
  return canvas.toDataURL('image/jpeg', 0.9);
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

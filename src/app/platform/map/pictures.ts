/** Pixels a point. */
export const SHARPNESS = 2;
const PHOTO = 30;
const STREET = 64;

/** A picture as its address names it; with a colour it is a photo, round in a ring. "streets" is the pattern of the ground. */
export async function picture(address: string, colour?: string): Promise<ImageData> {
  if (address === 'streets') return streets(colour!);
  if (colour) return photo(await load(address).catch(() => null), colour);
  const drawing = await load(address);
  return draw(drawing.width, drawing.height, canvas => canvas.drawImage(drawing, 0, 0, drawing.width, drawing.height));
}

const photo = (image: HTMLImageElement | null, ring: string) => draw(PHOTO, PHOTO, canvas => {
  canvas.arc(PHOTO / 2, PHOTO / 2, PHOTO / 2 - 1.5, 0, 2 * Math.PI);
  canvas.fillStyle = canvas.strokeStyle = ring;
  canvas.fill();
  if (image) {
    const side = Math.min(image.width, image.height);
    canvas.save();
    canvas.clip();
    canvas.drawImage(image, (image.width - side) / 2, (image.height - side) / 2, side, side, 0, 0, PHOTO, PHOTO);
    canvas.restore();
  }
  canvas.lineWidth = 3;
  canvas.stroke();
});

const streets = (colour: string) => draw(STREET, STREET, canvas => {
  canvas.strokeStyle = colour;
  canvas.lineWidth = 4;
  canvas.strokeRect(0, 0, STREET, STREET);
});

function draw(width: number, height: number, paint: (canvas: CanvasRenderingContext2D) => void): ImageData {
  const canvas = Object.assign(document.createElement('canvas'), { width: width * SHARPNESS, height: height * SHARPNESS });
  const context = canvas.getContext('2d')!;
  context.scale(SHARPNESS, SHARPNESS);
  paint(context);
  return context.getImageData(0, 0, canvas.width, canvas.height);
}

async function load(address: string): Promise<HTMLImageElement> {
  // Pixels of another server's picture can be read only when it was asked for so.
  const image = Object.assign(new Image(), { crossOrigin: 'anonymous', src: address });
  await image.decode();
  return image;
}

export interface Redrawing {
  /** A higher picture becomes smaller. */
  maxHeight?: number;
  /** Written into the lower left corner. */
  lines?: string[];
  /** Of the JPEG, 1 being the best. */
  quality?: number;
}

/** On iPhones a larger canvas stays black. */
const MAX_PIXELS = 1 << 24;

/** Draws a picture anew, upright and as JPEG. */
export async function redrawPicture(
  picture: Blob,
  { maxHeight = Infinity, lines = [], quality = 0.92 }: Redrawing,
): Promise<Blob> {
  const image = await createImageBitmap(picture);
  const scale = Math.min(1, maxHeight / image.height, Math.sqrt(MAX_PIXELS / (image.width * image.height)));
  const canvas = document.createElement('canvas');
  canvas.width = Math.floor(image.width * scale);
  canvas.height = Math.floor(image.height * scale);
  const context = canvas.getContext('2d')!;
  context.drawImage(image, 0, 0, canvas.width, canvas.height);
  image.close();
  write(context, lines);
  return toJpeg(canvas, quality);
}

/** Lays the picture on white first: in a JPEG what is transparent turns black. */
export function toJpeg(canvas: HTMLCanvasElement, quality: number): Promise<Blob> {
  const context = canvas.getContext('2d')!;
  context.save();
  context.resetTransform();
  context.globalCompositeOperation = 'destination-over';
  context.shadowColor = 'transparent';
  context.fillStyle = '#fff';
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.restore();
  return new Promise((resolve, reject) =>
    canvas.toBlob((picture) => (picture ? resolve(picture) : reject(new Error('照片无法保存'))), 'image/jpeg', quality),
  );
}

function write(context: CanvasRenderingContext2D, lines: string[]): void {
  const { width, height } = context.canvas;
  const size = Math.max(12, Math.round(Math.min(width, height) / 24));
  context.font = `${size}px sans-serif`;
  context.textBaseline = 'bottom';
  context.fillStyle = '#fff';
  context.shadowColor = '#000';
  context.shadowBlur = size / 4;
  lines.forEach((line, index) =>
    context.fillText(line, size, height - size - (lines.length - 1 - index) * size * 1.4, width - 2 * size),
  );
}

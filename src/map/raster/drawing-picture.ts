import { loadable } from '@app/api/stored-file';
import { Velmor } from '@app/core/velmor';
import { fetchFile } from '@app/platform/files/fetch-file';
import { drawPdfPage } from './draw-pdf-page';

/** Smooth drawings are small enough to be moved without a jolt; lossless ones show every line. */
export type Quality = 'smooth' | 'lossless';

/** The most pixels that a drawing is given; the larger number is the most that every phone can draw. */
const PIXELS: Record<Quality, number> = { smooth: 6_000_000, lossless: 16_000_000 };

export interface DrawingPicture {
  element: HTMLElement;
  width: number;
  height: number;
}

/** Reads a drawing: an image, or a PDF of which the first page counts. */
export async function loadPicture(address: string, quality: Quality): Promise<DrawingPicture> {
  const content = await fetchFile(loadable(address));
  const isPdf = (await content.slice(0, 5).text()) === '%PDF-';
  return isPdf ? drawPdfPage(content, PIXELS[quality], Velmor.config.get('pdf:zoom')) : loadImage(content, quality);
}

async function loadImage(content: Blob, quality: Quality): Promise<DrawingPicture> {
  const image = new Image();
  image.src = URL.createObjectURL(content);
  try {
    await image.decode();
  } finally {
    URL.revokeObjectURL(image.src);
  }
  const { naturalWidth: width, naturalHeight: height } = image;
  const scale = Math.sqrt(PIXELS.smooth / (width * height));
  if (quality === 'lossless' || scale >= 1) return { element: image, width, height };

  const canvas = document.createElement('canvas');
  canvas.width = Math.round(width * scale);
  canvas.height = Math.round(height * scale);
  canvas.getContext('2d')!.drawImage(image, 0, 0, canvas.width, canvas.height);
  return { element: canvas, width, height };
}

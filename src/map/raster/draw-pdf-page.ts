import { openPdf } from '@app/platform/files/open-pdf';
import type { DrawingPicture } from './drawing-picture';

/** Draws the first page with as many pixels as allowed, or at the zoom that is asked for if that takes fewer. */
export async function drawPdfPage(content: Blob, pixels: number, zoom = 0): Promise<DrawingPicture> {
  const pdf = await openPdf({ data: await content.arrayBuffer() });
  try {
    const page = await pdf.getPage(1);
    const { width, height } = page.getViewport({ scale: 1 });
    const largest = Math.sqrt(pixels / (width * height));
    const viewport = page.getViewport({ scale: zoom > 0 ? Math.min(zoom, largest) : largest });
    const canvas = document.createElement('canvas');
    canvas.width = Math.floor(viewport.width);
    canvas.height = Math.floor(viewport.height);
    await page.render({ canvas, viewport }).promise;
    return { element: canvas, width, height };
  } finally {
    await pdf.loadingTask.destroy();
  }
}

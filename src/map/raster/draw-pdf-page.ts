import type { DrawingPicture } from './drawing-picture';

const folder = (name: string) => new URL(`pdfjs/${name}/`, document.baseURI).href;

/** Draws the first page with as many pixels as allowed, or at the zoom that is asked for if that takes fewer. */
export async function drawPdfPage(content: Blob, pixels: number, zoom = 0): Promise<DrawingPicture> {
  const pdfjs = await import('pdfjs-dist');
  pdfjs.GlobalWorkerOptions.workerSrc ||= new URL('pdfjs/pdf.worker.min.mjs', document.baseURI).href;
  const loading = pdfjs.getDocument({
    data: await content.arrayBuffer(),
    cMapUrl: folder('cmaps'),
    standardFontDataUrl: folder('standard_fonts'),
    wasmUrl: folder('wasm'),
  });
  try {
    const page = await (await loading.promise).getPage(1);
    const { width, height } = page.getViewport({ scale: 1 });
    const largest = Math.sqrt(pixels / (width * height));
    const viewport = page.getViewport({ scale: zoom > 0 ? Math.min(zoom, largest) : largest });
    const canvas = document.createElement('canvas');
    canvas.width = Math.floor(viewport.width);
    canvas.height = Math.floor(viewport.height);
    await page.render({ canvas, viewport }).promise;
    return { element: canvas, width, height };
  } finally {
    await loading.destroy();
  }
}

import type { PDFPageProxy } from 'pdfjs-dist';
import { openPdf } from '@app/platform/files/open-pdf';

/** 150 pixels an inch; a document's own unit is a 72nd of one. */
const SCALE = 150 / 72;

/** The pages of a document as HTML text, one picture each. Only one page at a time is drawn, on one canvas. */
export async function drawPrintPages(url: string): Promise<string> {
  const pdf = await openPdf({ url });
  const canvas = document.createElement('canvas');
  const pages: string[] = [];
  try {
    for (let number = 1; number <= pdf.numPages; number++)
      pages.push(await drawPage(await pdf.getPage(number), canvas));
    return pages.join('');
  } finally {
    canvas.width = canvas.height = 0;
    await pdf.loadingTask.destroy();
  }
}

async function drawPage(page: PDFPageProxy, canvas: HTMLCanvasElement): Promise<string> {
  const viewport = page.getViewport({ scale: SCALE });
  canvas.width = Math.floor(viewport.width);
  canvas.height = Math.floor(viewport.height);
  await page.render({ canvas, viewport, intent: 'print', background: '#fff' }).promise;
  page.cleanup();
  // iPhones print closer to the edge than they can.
  const width = /\(i[^;]+;( U;)? CPU.+Mac OS X/.test(navigator.userAgent) ? 95 : 100;
  return `<div style="text-align: center; break-inside: avoid"><img src="${canvas.toDataURL()}" style="width: ${width}%; max-height: 290mm; object-fit: contain"></div>`;
}

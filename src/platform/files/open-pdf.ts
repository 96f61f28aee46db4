import type { PDFDocumentProxy } from 'pdfjs-dist';

const folder = (name: string) => new URL(`pdfjs/${name}/`, document.baseURI).href;

/** Opens a document by its address or its content. `loadingTask.destroy()` frees it. */
export async function openPdf(source: { url: string } | { data: ArrayBuffer }): Promise<PDFDocumentProxy> {
  // The plain build needs a newer web view than many phones have.
  const pdfjs = await import('pdfjs-dist/legacy/build/pdf.mjs');
  pdfjs.GlobalWorkerOptions.workerSrc ||= `${folder('legacy/build')}pdf.worker.min.mjs`;
  const loading = pdfjs.getDocument({
    ...source,
    cMapUrl: folder('cmaps'),
    standardFontDataUrl: folder('standard_fonts'),
    wasmUrl: folder('wasm'),
  });
  try {
    return await loading.promise;
  } catch (error) {
    await loading.destroy();
    throw error;
  }
}

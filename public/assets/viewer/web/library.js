import * as pdfjs from '../../../pdfjs/legacy/build/pdf.min.mjs';

// The viewer's components look for the library here.
globalThis.pdfjsLib = pdfjs;

export { pdfjs };

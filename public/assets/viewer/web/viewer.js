// Shows a PDF document in a frame: viewer.html?file= and its address, encoded.
import { pdfjs } from './library.js';
import { EventBus, PDFLinkService, PDFViewer } from '../../../pdfjs/legacy/web/pdf_viewer.mjs';

const folder = (name) => new URL(`../../../pdfjs/${name}/`, import.meta.url).href;
pdfjs.GlobalWorkerOptions.workerSrc = `${folder('legacy/build')}pdf.worker.min.mjs`;

const state = document.querySelector('#state');
const container = document.querySelector('#container');
const eventBus = new EventBus();
const linkService = new PDFLinkService({ eventBus, externalLinkTarget: 2 });
const viewer = new PDFViewer({
  container,
  eventBus,
  linkService,
  annotationMode: pdfjs.AnnotationMode.ENABLE,
  removePageBorders: true,
});
linkService.setViewer(viewer);

const fitWidth = () => (viewer.currentScaleValue = 'page-width');
eventBus.on('pagesinit', fitWidth);
addEventListener('resize', fitWidth);

// Two fingers zoom around their middle. The manager tells where that is on the screen, not in this frame.
let middle;
addEventListener(
  'touchmove',
  ({ touches: [{ clientX, clientY }, second] }) =>
    (middle = second && [(clientX + second.clientX) / 2, (clientY + second.clientY) / 2]),
  { capture: true, passive: true },
);
// The viewer rounds each step, and small ones would be lost.
let scale = 1;
new pdfjs.TouchManager({
  container,
  onPinchStart: () => (scale = viewer.currentScale),
  onPinching(_, before, distance) {
    scale *= distance / before;
    viewer.updateScale({ scaleFactor: scale / viewer.currentScale, origin: middle, drawingDelay: 400 });
  },
  signal: new AbortController().signal,
});

// Everything after "file=" is the address. A "+" in it is a plus sign.
const address = decodeURIComponent(location.search.slice('?file='.length));
const loading = pdfjs.getDocument({
  url: address,
  cMapUrl: folder('cmaps'),
  standardFontDataUrl: folder('standard_fonts'),
  wasmUrl: folder('wasm'),
});
loading.onProgress = ({ loaded, total }) => {
  if (total) state.textContent = `正在加载…… ${Math.min(100, Math.round((100 * loaded) / total))}%`;
};
loading.promise.then(
  (pdf) => {
    loading.onProgress = null;
    state.textContent = '';
    viewer.setDocument(pdf);
    linkService.setDocument(pdf);
  },
  (error) => {
    console.warn('the document did not open:', error);
    if (error instanceof pdfjs.InvalidPDFException) state.textContent = '此文件不是PDF文档，无法显示';
    else {
      const retry = Object.assign(document.createElement('button'), { textContent: '重试' });
      retry.onclick = () => location.reload();
      state.textContent = '文档加载失败';
      state.append(retry);
    }
  },
);

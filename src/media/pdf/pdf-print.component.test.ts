/*
 * Checks which document address reaches the viewer for each combination of inputs. It is read back
 * from the frame's `src`, where it stands encoded behind `?file=`.
 */
import { TestBed } from '@angular/core/testing';
import { DocumentServers } from '@app/api/station/document-servers';
import { UrlEncryption } from '@app/core/connection/url-encryption';
import { Dialogs } from '@app/core/dialogs';
import { Velmor } from '@app/core/velmor';
import { PdfPrintComponent } from './pdf-print.component';

const OLD = 'https://a.example/api/v2/files/7/content?qd=old+/=';
/**
 * Its own `&no=2` would be cut off as a parameter of the viewer if the address were not encoded.
 */
const OUTSIDE = 'https://b.example/报告 1.pdf?id=1&no=2';

it.each([
  ['a signed address', { pic: OLD }, 'https://a.example/api/v2/files/7/content?qd=new'],
  ['one that was encoded whole', { pic: encodeURIComponent(OLD) }, 'https://a.example/api/v2/files/7/content?qd=new'],
  ['an address elsewhere', { externalUrl: OUTSIDE, uniqueId: '7', index: 0 }, OUTSIDE],
  ['a file of the first document server', { uniqueId: '7', index: 0 }, 'server 0, file 7'],
  ['a file of the file server', { uniqueId: '7' }, 'https://files.example/api/v2/files/7/content?qd=new'],
])('shows %s', (_, inputs, address) => {
  Velmor.file = 'https://files.example';
  // An address that still has `qd=` comes back unchanged, so a result with `qd=new` proves that
  // `qd=old` was taken off before.
  vi.spyOn(UrlEncryption, 'encryption').mockImplementation((url) => (url.includes('qd=') ? url : `${url}?qd=new`));
  const at = (index: number) => ({ contentAddress: (id: string) => `server ${index}, file ${id}` });
  TestBed.configureTestingModule({
    providers: [
      { provide: DocumentServers, useValue: { at } },
      { provide: Dialogs, useValue: {} },
    ],
  });
  const fixture = TestBed.createComponent(PdfPrintComponent);
  // `setInput` makes Angular call `ngOnChanges`, which starts the display; plain assignment to the
  // instance would not.
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  const frame: HTMLIFrameElement = fixture.nativeElement.querySelector('iframe');
  expect(decodeURIComponent(frame.src.split('?file=')[1])).toBe(address);
});

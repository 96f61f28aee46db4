import { TestBed } from '@angular/core/testing';
import { DocumentServers } from '@app/api/station/document-servers';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import ExternalDocumentDetailPDFComponent from './external-document-detail-pdf.component';

it.each([
  ['https://lab.example/1.pdf', true],
  ['HTTP://lab.example/1.pdf', true],
  ['file:///data/settings.bin', false],
  ['javascript:alert("https://")', false],
  ['/api/v2/files/7/content', false],
  ['', false],
])('opens web addresses only: %s', (externalUrl, isShown) => {
  TestBed.configureTestingModule({
    providers: [DocumentServers, Dialogs, Navigator].map((provide) => ({ provide, useValue: {} })),
  });
  const fixture = TestBed.createComponent(ExternalDocumentDetailPDFComponent);
  fixture.componentInstance.externalUrl = externalUrl;
  fixture.detectChanges();
  const page: HTMLElement = fixture.nativeElement;
  // Comparing both at once rules out frame and text together.
  expect([!!page.querySelector('iframe'), page.textContent.includes('文档地址无效')]).toEqual([isShown, !isShown]);
});

import { inject } from '@angular/core';
import type { DocumentServer } from '@app/api/station/document-server';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { Navigator } from '@app/core/navigator';
import { sender } from '@app/widgets/sender';
import { lastValueFrom } from 'rxjs';

type Paper = 'document' | 'Reply' | 'plan';

/** A field of a page. It has a document server make the PDF of a document, of its reply form or of a plan, and shows it. */
export function printer(): (server: DocumentServer, paper: Paper, id: string) => void {
  const nav = inject(Navigator);
  const asking = sender();
  return (server, paper, id) =>
    void asking
      .run(
        async () => {
          const item = await lastValueFrom(server.get<FileRecord>(`DailySupervise/${paper}/${id}/fileType/pdf`));
          return { item, pic: server.contentAddress(item.uniqueId, true), uri: server.address };
        },
        { failed: '文件生成失败' },
      )
      .subscribe((file) => nav.push(() => import('@app/media/pdf/file-preview.page'), file));
}

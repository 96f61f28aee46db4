/*
 * Makes the rectification notice of a stage's problems and shows it, and leads back to the
 * workbench. For a notice, the drawings and their files are read from the phone, turned into one
 * request and sent; the stored file that comes back is opened in the preview page.
 */
import { Injectable, inject } from '@angular/core';
import { concatMap, forkJoin, map } from 'rxjs';
import { Api } from '@app/api/api';
import { isStoredFile } from '@app/api/stored-file';
import type { ProblemResult } from '@app/api/v2/checks/problem.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import type { LocalProblemOffline } from '@app/core/problems/local-problem-offline';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { sender } from '@app/widgets/sender';
import { noticeRequest, type NoticeSubject } from './notice-request';

export const PROBLEM_MISSING = '未找到对应点，此点已完成或请刷新离线包重试！';

/** A message about a problem. */
export interface ProblemMessage {
  resultId: string;
  regionId?: string;
}

/** What the headers of a stage's pages offer. Each page provides its own. */
@Injectable()
export class StageActions {
  private readonly api = inject(Api);
  private readonly dialogs = inject(Dialogs);
  private readonly nav = inject(Navigator);
  private readonly sending = sender();

  /** Shows the rectification notice of the problems. */
  print({ drawings }: LocalProblemOffline, subject: NoticeSubject, problems: ProblemResult[]): void {
    // An empty list ends here, before the phone's tables are read or the server is asked.
    if (!problems.length) return toast('未找到需要整改的问题项');
    // The request needs both tables, so forkJoin waits until both reads have completed.
    const notice = forkJoin([drawings.findAll(), drawings.files.findAll()]).pipe(
      map(([all, files]) => noticeRequest(subject, problems, all, files)),
      concatMap((body) => this.api.reports.troubleRepairExportPdf(Velmor.enterpriseId, body)),
      map((file) => {
        // Throwing turns an answer that is no stored file into an error of the stream, so the
        // preview is not opened with it.
        if (!isStoredFile(file)) throw file;
        // An empty file name falls back to the title.
        return { ...file, title: subject.title, name: file.name || subject.title };
      }),
    );
    this.sending
      .run(() => notice, { failed: '导出失败' })
      .subscribe((item) => this.nav.push(() => import('@app/media/pdf/file-preview.page'), { item }));
  }

  /** Back to the workbench. */
  appCenter(): void {
    this.dialogs.confirm('是否回到工作台', { ok: '是', cancel: '否' }).subscribe(() => {
      this.nav.popTo(0);
      Velmor.events.emit('offline:refresh', {});
    });
  }
}

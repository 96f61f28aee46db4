/*
 * Sends the requests about enforcement documents to one document server and evens out its answers.
 * Paged lists pass through `ask`, which rejects what isn't data, and then through `itemsOf`, which
 * unwraps the rows. Projects and problems go to the server directly and turn null into an empty
 * list, whatever `mustTell` says. Posts share one method that turns a refusal into an error of the
 * Observable.
 */
import { map, tap, type Observable } from 'rxjs';
import { throwIfRefused } from '@app/api/refusal';
import type { DocumentServer } from '@app/api/station/document-server';
import {
  LogType,
  type DocumentProblem,
  type DocumentProblemLog,
  type EnforcementDocument,
  type SignProject,
} from '@app/api/v2/safety/enforcement.model';
import type { Page } from '@app/api/v2/system/page.model';

export const DOCUMENT_CLOSURE = '/api/v2/sourceExtension/Enterprise/documentClosure';

const NOT_TOLD = { code: 400, msg: '文书服务器未返回数据' };

/** The operations on documents that all stations have in common. A post fails unless the server has taken it. */
export class DocumentClosureApi {
  constructor(
    readonly server: DocumentServer,
    /** An empty answer counts as a refusal to tell, not as an empty list. */
    private readonly mustTell = false,
  ) {}

  projects(): Observable<SignProject[]> {
    // Each project is stamped with this server's index, by which the sign-off pages find the
    // server again.
    return this.server
      .get<SignProject[] | null>(`${DOCUMENT_CLOSURE}/QueryProjectsSource`)
      .pipe(map((projects) => (projects ?? []).map((project) => ({ ...project, webIndex: this.server.index }))));
  }

  documents(query: { EngSourceId: string; DocType?: number; Status: number; IsOverdue?: number }) {
    const asked = { EnterpriseId: this.server.enterpriseId, ...query };
    return this.ask<Page<EnforcementDocument>>(DOCUMENT_CLOSURE, asked).pipe(map(itemsOf));
  }

  document(id: string): Observable<EnforcementDocument> {
    return this.ask(`${DOCUMENT_CLOSURE}/queryDocumentInfo/${id}`);
  }

  problems(documentId: string): Observable<DocumentProblem[]> {
    return this.server
      .get<DocumentProblem[] | null>(`${DOCUMENT_CLOSURE}/QueryDocumentProblem`, { DocId: documentId })
      .pipe(map((problems) => problems ?? []));
  }

  /** Of a document, or of one of its problems. */
  log(documentId: string, problemId?: string): Observable<DocumentProblemLog[]> {
    // The document's own log is asked for with the word 'null' as `ContentId`. So `log('7')` sends
    // 'null' with the document type, and `log('7', '3')` sends '3' with the problem type.
    return this.ask<Page<DocumentProblemLog>>(`${DOCUMENT_CLOSURE}/QueryProblemLog`, {
      ContentId: problemId ?? 'null',
      PlanDocumentId: documentId,
      Type: problemId ? LogType.Problem : LogType.Document,
    }).pipe(map(itemsOf));
  }

  postLog(log: DocumentProblemLog): Observable<unknown> {
    return this.post('PostProblemLog', log);
  }

  /**
   * `operation` is the last part of the path, such as 'UpdateDocument'. Callers may act on the
   * emitted value as a success, because a refusal throws first.
   */
  post(operation: string, body: object, query?: Record<string, string>): Observable<unknown> {
    return this.server.post(`${DOCUMENT_CLOSURE}/${operation}`, body, query).pipe(tap(throwIfRefused));
  }

  private ask<Answer>(...question: Parameters<DocumentServer['get']>): Observable<Answer> {
    // A non-empty text or number fails in any case. Null or an empty text fails only with
    // `mustTell`; otherwise it passes, and `itemsOf` makes it an empty list.
    const check = (answer: Answer) => {
      // A gateway may answer in words of its own.
      if (answer ? typeof answer !== 'object' : this.mustTell) throw NOT_TOLD;
    };
    return this.server.get<Answer>(...question).pipe(tap(check));
  }
}

const itemsOf = <Row>(page: Page<Row> | null): Row[] => page?.items ?? [];

import { BehaviorSubject, concatMap, defer, delayWhen, filter, map, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import type { RequestOptions } from '../../connection/api-client-base';
import type { DownloadModel } from '../local-async';
import { LocalTable, rowsOf } from '../local-table';
import type { Task, TaskQueue } from '../task-queue';

/** What a downloaded table holds and where it comes from. */
export interface Source<Row, Answer = Row> {
  /** The table key. */
  table: string;
  request: (options: RequestOptions, asked: Asked) => Observable<Answer[]>;
  /** Made of an answered row; the row itself when left out. */
  toRow?: (answer: Answer) => Row;
  /** What the table holds, in the user's words. */
  name?: string;
  regionType?: number;
  /** The types of the regions below whose rows can lie in a part of their own. */
  partType?: number;
  /** Told the answer once its rows are kept; it may add tasks, such as the files that the rows name. */
  callback?: (answer: Answer[], queue: TaskQueue) => void;
}

/** The share of a table whose rows name files that come, too. */
const WITH_FILES = 20;

export interface Asked {
  /** The table's region, or the one whose part is asked for. */
  regionId: string;
  regionType: number;
  /** The task or plan whose rows are wanted. */
  bId?: string;
}

/**
 * A local table that fills itself from the server: with all of its rows at once, or region by region. Only tables whose
 * class has a name in `LocalAsync` are kept up to date by the version sync.
 */
export class DownloadTable<Row = any, Answer = Row> extends LocalTable<Row> implements DownloadModel {
  name: string;
  /** The types of regions to ask for; an owner may widen it before the download. */
  regionType: number;
  partType: number;
  /** Whether each region of `partType` has a part of its own, with its id as key suffix. */
  split = false;

  constructor(
    readonly api: Api,
    readonly enterpriseId: string,
    readonly regionId: string,
    private readonly source: Source<Row, Answer>,
    /** The constructor arguments after the enterprise, by which the version sync builds the table again. */
    scope: unknown[] = [regionId],
  ) {
    super(source.table);
    this.name = source.name ?? '';
    this.regionType = source.regionType ?? 0;
    this.partType = source.partType ?? 0;
    this.register(this, [api, enterpriseId, ...scope]);
  }

  /** The task that fills the table, or the part of one region; a split table first asks which parts there are. */
  download(partId?: string): Task {
    if (this.split && !partId) return this.downloadParts();
    const part = this.partType ? partId : undefined;
    const { turn, observe } = this.ask(part);
    return {
      id: part ? `${this.taskId}-${part}` : this.taskId,
      turn,
      observe: observe.pipe(
        concatMap((answer) => this.store(answer.map(this.source.toRow ?? asRow), part).pipe(map(() => answer))),
      ),
      callback: this.source.callback,
      share: this.source.callback && WITH_FILES,
      isDownload: true,
    };
  }

  protected store(rows: Row[], part?: string): Observable<unknown> {
    return this.set(rows, part);
  }

  protected downloadParts(download = (partId: string) => this.download(partId)): Task {
    const { enterpriseId, regionId } = this;
    return {
      id: this.taskId,
      ...asking(() => this.api.regions.query(enterpriseId, regionId, this.partType)),
      callback: (regions: { id: string }[], queue) => queue.append(regions.map(({ id }) => download(id))),
      isDownload: true,
    };
  }

  protected ask(part?: string, bId?: string): Asking<Answer> {
    const id = this.id && part ? `${this.id}$$${part}` : this.id;
    return asking((turn) =>
      this.source.request({ id, turn }, { regionId: part ?? this.regionId, regionType: this.regionType, bId }),
    );
  }

  /** Two modules of one package may bring the same table; it is then downloaded once. */
  protected get taskId(): string {
    return this.id ?? `${this.table}$${this.regionType}`;
  }
}

const asRow = (answer: any) => answer;

type Asking<Answer> = Pick<Task<Answer[]>, 'observe' | 'turn'>;

/** A task's request for rows, which a queue can send before the turn of the task: until then it yields nothing. */
export function asking<Answer>(request: (turn: Observable<unknown>) => Observable<Answer[]>): Asking<Answer> {
  const turn = new BehaviorSubject(true);
  const hasCome = turn.pipe(filter(Boolean));
  return { turn, observe: listOf(defer(() => request(hasCome))).pipe(delayWhen(() => hasCome)) };
}

/** Some operations answer nothing where they have no rows. */
export function listOf<Row>(server: Observable<Row[]>): Observable<Row[]> {
  return rowsOf(server.pipe(map((answer) => answer || [])));
}

import { concatMap, defer, firstValueFrom, from, map, mergeMap, toArray, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { Drawing, type DrawingGeometry } from '@app/api/v2/files/drawing.model';
import { LocalTable } from '@app/core/local/local-table';
import type { Task } from '@app/core/local/task-queue';
import { listOf } from '@app/core/local/transfer/download-table';
import { SharedRows } from '@app/core/local/transfer/shared-rows';
import type { UploadOutcome } from '@app/core/local/transfer/upload-outcome';
import { confirmedRows, removeSent, uploadRows } from '@app/core/local/transfer/upload-rows';
import { UPLOAD_TIMEOUT } from '@app/core/local/transfer/upload-timeout';

interface PointGroup {
  id: string;
  points: DrawingGeometry[];
}

const LABELS: Record<string, string | undefined> = { extend: '设计值', geometry: '位置', aliasName: '部位' };

/**
 * The preset points that were placed or changed on this phone. A group is always kept and sent whole, since it takes
 * the place of the server's; one without points is a single record without a place.
 */
export class LocalMeasurePoints extends LocalTable<DrawingGeometry> {
  private readonly shared: SharedRows<PointGroup>;
  /** The server's points stay in their groups, with or without a value. */
  private known = new Set<string | null>();

  constructor(
    private readonly api: Api,
    regionId: string,
    /** New points without a value are not sent. */
    private readonly checkExtend?: boolean,
  ) {
    super(`points-${regionId}`);
    this.shared = new SharedRows<PointGroup>(this.table, {
      about: ({ field, of }) => LABELS[field] && `预设点位${of['aliasName'] ?? ''}的${LABELS[field]}`,
      words: (_, field) => (field === 'geometry' ? '已移动' : undefined),
    });
  }

  /** `begun` are the points of the group as it was opened. */
  setGroup(group: string, points: DrawingGeometry[], begun: DrawingGeometry[]): Observable<unknown> {
    const rows = points.length ? points : [{ ...emptied(group), id: `emptied-${group}` }];
    const isOfGroup = (point: DrawingGeometry) => point.group === group;
    return this.shared
      .begin({ id: group, points: begun.filter(isPoint) }, this.find(isOfGroup))
      .pipe(concatMap(() => this.local.exchange(isOfGroup, rows)));
  }

  /** Before an upload: what others have made of the groups that wait. One that the server refuses to tell stays here. */
  async meet(outcome: UploadOutcome): Promise<void> {
    const isConfirmed = await firstValueFrom(confirmedRows(this));
    const points = await firstValueFrom(this.findAll());
    const open = new Set(points.filter((point) => !isConfirmed(point)).map(({ group }) => group));
    const idsOf = (id: string) => points.filter(({ group }) => group === id).map((point) => point.id!);
    const query = (id: string) =>
      listOf(defer(() => this.api.drawings.query(Drawing.All, id))).pipe(
        map((points) => ({ id, points: points.filter(isPoint) })),
      );
    const ask = (id: string) => outcome.asked(idsOf(id), () => firstValueFrom(query(id)));
    const answers = await firstValueFrom(from(open).pipe(mergeMap(ask), toArray()));
    const theirs = answers.flatMap((group) => group ?? []);
    this.known = new Set(theirs.flatMap(({ points }) => points.map(({ id }) => id)));
    await this.shared.meet(this.groupsOf(points), theirs);
  }

  upload(outcome: UploadOutcome): Task<DrawingGeometry[]> {
    const send = (rows: DrawingGeometry[]) =>
      this.shared.send(this.groupsOf(rows), (groups) => {
        const points = groups.flatMap(({ id, points }) => (points.length ? points : emptied(id)));
        return this.api.drawings.batchs(Drawing.All, points, { timeout: UPLOAD_TIMEOUT });
      });
    return uploadRows(this, send, outcome, { pieceOf: ({ group = '' }) => group });
  }

  /** Removes the groups that the server has as they are now. */
  removeSent(): Observable<unknown> {
    return confirmedRows(this).pipe(
      concatMap((isConfirmed) => this.findAll((point) => !isConfirmed(point))),
      concatMap((open) => removeSent(this, ({ group }) => open.some((point) => point.group === group))),
    );
  }

  /** Removes everything that was recorded. */
  async discard(): Promise<void> {
    await firstValueFrom(this.removeAll());
    await this.shared.clear();
  }

  private groupsOf(rows: DrawingGeometry[]): PointGroup[] {
    const isSent = ({ id, extend }: DrawingGeometry) => !this.checkExtend || extend || this.known.has(id);
    const points = rows.filter((point) => isPoint(point) && isSent(point));
    return [...new Set(rows.map(({ group }) => group))].map((id) => ({
      id,
      points: points.filter(({ group }) => group === id),
    }));
  }
}

const isPoint = ({ id, geometry }: DrawingGeometry) => !!id && !!geometry;
const emptied = (group: string) => ({ id: null, group, geometry: null }) as DrawingGeometry;

/*
 * Shows one batch: its facts, its acceptors, its photo groups and the table of its lines. Whoever
 * opens the page sets `item`, and `config` and `examine` where needed; ngOnInit derives the
 * display fields from them once and then starts loading the lines. A tap on a result comes back
 * through the callback given to detailColumns, which queries the photos of that line and role and
 * opens the viewer, or says that there are none.
 */
import { DatePipe } from '@angular/common';
import { Component, DestroyRef, inject, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import dayjs from 'dayjs';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { fileAddress, isVideo } from '@app/api/stored-file';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { MaterialAcceptanceRecord } from '@app/api/v2/materials/material.model';
import { UrlEncryption } from '@app/core/connection/url-encryption';
import { Dialogs } from '@app/core/dialogs';
import { Velmor } from '@app/core/velmor';
import { RemarkImagesCameraComponent } from '@app/media/camera/remark/remark-images-camera.component';
import { PhotoService } from '@app/media/capture/photo.service';
import type { ViewerEntry } from '@app/media/viewer/viewer-entry';
import { DAY } from '@app/widgets/dates/date-range';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { ReportTable } from '@app/widgets/report/report-table.component';
import { sender } from '@app/widgets/sender';
import { materialConfig, supplyTypes, type MaterialConfig } from '../store/material-config';
import { lineGroup, optionGroup } from '../store/photo-groups';
import { detailColumns, detailRows, type DetailRow } from './detail-columns';

/**
 * Asked for as the size of the small picture in the viewer; the main address is built without a
 * size.
 */
const THUMBNAIL = 200;

/** A delivery as it stands on the server: who accepted it, what each party found of each line, and its photos. */
@Component({
  selector: 'material-acceptance-detail',
  imports: [DatePipe, IonContent, LoadState, PageHeader, RemarkImagesCameraComponent, ReportTable],
  templateUrl: './material-acceptance-detail.page.html',
  styles: `
    .acceptors {
      width: 100%;
      background: var(--surface);
      font-size: 14px;

      th,
      td {
        height: 44px;
        padding: 4px;
        border: 1px solid var(--line);
        text-align: center;
      }
      th {
        color: var(--text-soft);
        font-weight: 400;
      }
      td {
        width: 22%;
      }
      td:last-child {
        white-space: nowrap;
      }
    }
  `,
})
export default class MaterialAcceptanceDetailPage implements OnInit {
  /**
   * Has to be set before ngOnInit, which reads it at once.
   */
  item!: MaterialAcceptanceRecord;
  /**
   * Left out, it is replaced by materialConfig(). Passing one shows the page under other rules,
   * such as another acceptance role.
   */
  config?: MaterialConfig;
  /** The batch waits for its review. */
  examine = false;

  facts: { label: string; value?: string | null }[] = [];
  acceptors: { label: string; name?: string | null; date?: string }[] = [];
  photoOptions: { name: string; group: string }[] = [];
  columns: ReportColumns<DetailRow> = [];

  private readonly api = inject(Api);
  private readonly dialogs = inject(Dialogs);
  private readonly photos = inject(PhotoService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly fetching = sender();

  /**
   * The arrow function puts off reading `item.id`, since `item` is not set yet while the fields
   * are initialised. detailRows gets the whole answer at once, because a rowspan depends on the
   * neighbouring lines.
   */
  readonly details = loader(
    () => this.api.material.getMaterialAcceptanceBatchDetails(Velmor.enterpriseId, this.item.id).pipe(map(detailRows)),
    [],
  );

  ngOnInit(): void {
    const { item } = this;
    const config = this.config ?? materialConfig();
    // The filter at the end drops facts without a value. The && hands on a missing approachDate as
    // it is: dayjs(undefined) would give the present day instead.
    this.facts = [
      { label: '项目', value: item.regionName },
      { label: '供货方式', value: supplyTypes[item.supplyType] },
      { label: '供货方', value: item.unitName },
      { label: '送货单编号', value: item.extend1 },
      { label: '进场时间', value: item.approachDate && dayjs(item.approachDate).format(DAY) },
      { label: '备注', value: item.remark },
    ].filter(({ value }) => value);
    const acceptors = [
      { label: '施工单位验收人', name: item.mainName, date: item.mainDate },
      { label: '监理单位验收人', name: item.superName, date: item.superDate },
      { label: '项目部验收人', name: item.partyName, date: item.partyDate },
    ];
    // With a fixed acceptance role all three places stay, even while nobody has signed; with 'any'
    // just the named ones are listed.
    this.acceptors = acceptors.filter(({ name }) => name || config.acceptanceRole !== 'any');
    // The group is built from the batch and the option's type, so each option finds its own
    // photos. A configuration without options gives an empty list.
    this.photoOptions = (config.phopts ?? []).map(({ name, type }) => ({ name, group: optionGroup(item.id, type) }));
    this.columns = detailColumns(config, (row, roleType) => this.show(row, roleType));
    this.details.load();
  }

  /** Shows the photos that a role took of a line's handling. */
  show({ id, detailsId }: DetailRow, roleType: number): void {
    // The role is part of the group, which keeps the photos of two parties apart on the same line.
    const group = lineGroup('handle', this.item.id, id, detailsId, roleType);
    this.fetching
      .run(() => this.api.files.query(group), { busy: '加载中...', failed: '照片加载失败，请重试' })
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((files) => {
        // An empty answer is no failure: the line may have been handled without photos, so it gets
        // a message of its own instead of an empty viewer.
        if (files.length) this.photos.viewPhoto(files.map(viewerEntry));
        else this.dialogs.toast('未上传处理照片');
      });
  }
}

function viewerEntry(file: FileRecord): ViewerEntry {
  // The size has to go into the address before the encryption, which takes the finished address.
  // An empty nApi falls back to api.
  const address = (size?: number) =>
    UrlEncryption.encryption(fileAddress(Velmor.nApi || Velmor.api, file.uniqueId, { size }));
  return { url: address(), thumb: address(THUMBNAIL), alt: ' ', isVideo: isVideo(file) };
}

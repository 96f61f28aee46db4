/*
 * Makes one upload field for each photo kind of the configuration and ties it to a photo group of
 * this record. The list is built once on init; from then on the camera component deals with the
 * photos of its group, and nothing is handed back to the draft.
 */
import { Component, Input, type OnInit } from '@angular/core';
import type { MaterialAcceptanceRecord } from '@app/api/v2/materials/material.model';
import { RemarkImagesCameraComponent } from '@app/media/camera/remark/remark-images-camera.component';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import type { LocalMaterial } from '../store/local-material';
import { isRequired, PHOTO_SOURCES } from '../store/material-config';
import { optionGroup } from '../store/photo-groups';
import { photoNote } from '../store/photo-note';

/** The third step: the record's photos, kind by kind. Those of a downloaded record lie on the server. */
@Component({
  selector: 'material-remark',
  imports: [EmptyState, RemarkImagesCameraComponent],
  template: `
    <div class="list">
      @for (kind of kinds; track kind.group) {
        <div class="field stacked" [class.required]="kind.isRequired">
          <span>{{ kind.name }}</span>
          <images-camera
            [group]="kind.group"
            [sourceType]="kind.sourceType"
            [remark]="remark"
            [isView]="!isAdd"
            [local]="isAdd ? local : null"
          />
        </div>
      }
    </div>
    @if (!kinds.length) {
      <empty-state text="无需上传附件" />
    }
  `,
})
export class MaterialRemarkComponent implements OnInit {
  @Input({ required: true }) data!: MaterialAcceptanceRecord;
  @Input({ required: true }) local!: LocalMaterial;
  @Input({ required: true }) isAdd!: boolean;

  remark = '';
  /**
   * `group` also tracks the fields in the template, so the types within a configuration have to
   * differ.
   */
  kinds: { name: string; group: string; sourceType: number; isRequired: boolean }[] = [];

  /**
   * A supply type changed later does not reach `isRequired` in an instance that already exists.
   */
  ngOnInit(): void {
    const { id, regionName, supplyType } = this.data;
    this.remark = photoNote(regionName);
    // Without `phopts` the list is empty and the template says that no photos are needed. A
    // `sourceType` of 0 counts as not set and gets the default.
    this.kinds = (this.local.config.phopts ?? []).map((option) => ({
      name: option.name,
      group: optionGroup(id, option.type),
      sourceType: option.sourceType || PHOTO_SOURCES,
      isRequired: isRequired(option, supplyType),
    }));
  }
}

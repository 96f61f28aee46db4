/*
 * Draws one building at the size and scale worked out for its cell. The content sits at the
 * bottom, so buildings in a row share a ground line, and whatever is too tall is cut off.
 */
import { Component, Input } from '@angular/core';
import { FloorSlabs } from '@app/widgets/building/floor-slabs.component';
import type { PlacedBuilding } from './building-layout';

/** A building's floor stack in its cell, above its name and how many floors are built. */
@Component({
  selector: 'jxde-building-component',
  imports: [FloorSlabs],
  template: `
    @if (floor) {
      <span class="cell" [style.width.px]="floor.width" [style.height.px]="floor.height">
        <floor-slabs [stack]="floor" [zoom]="floor.zoom" />
        <small>{{ floor.regionName }}</small>
        <small>{{ floor.floors.length }}/{{ floor.children.length }}层</small>
      </span>
    }
  `,
  styles: `
    .cell {
      display: flex;
      flex-direction: column;
      align-items: center;
      justify-content: flex-end;
      padding-bottom: 4px;
      overflow: hidden;
    }
    floor-slabs {
      margin-bottom: 4px;
    }
    small {
      max-width: 100%;
      overflow: hidden;
      color: var(--text-soft);
      font-size: 14px;
      line-height: 20px;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
  `,
})
export class JxdeBuildingComponent {
  /**
   * Nothing is drawn while it is undefined. The second caption sets its floors against its
   * children, such as 12/29层.
   */
  @Input() floor?: PlacedBuilding;
}

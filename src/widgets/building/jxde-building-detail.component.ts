/*
 * Draws one building's stack of slabs and places a red line and a text label at each floor with a
 * key process. Each input change picks a zoom from the number of floors and then computes the
 * marks in pixels from it, so drawing, lines and labels share one scale. The lines are positioned
 * absolutely, while the labels are stacked upwards in a column and may drift from their lines when
 * texts are tall.
 */
import { Component, Input, type OnChanges } from '@angular/core';
import { FLOOR_HEIGHT, FloorSlabs } from './floor-slabs.component';
import type { FloorStack } from './floor-stack';

/**
 * A stack with more floors than this is drawn smaller: 35 floors still get zoom 0.5, 36 get 0.35.
 */
const TALL = 35;
/** Where the side of the lowest slab begins, before the drawing is scaled. */
const LOWEST_MARK = 60;

/** One building's floor stack, with a label at each floor that a key process has reached. */
@Component({
  selector: 'jxde-building-detail-component',
  imports: [FloorSlabs],
  template: `
    @if (floor) {
      <figure [style.min-height.px]="height + 30">
        <div class="building">
          <floor-slabs [stack]="floor" [zoom]="zoom" />
          @for (mark of marks; track $index) {
            <i [style.left.px]="175 * zoom" [style.bottom.px]="mark.bottom + 7 * zoom" [style.width.px]="30 * zoom"></i>
          }
          @if (marks.length) {
            <div class="labels" [style.padding-bottom.px]="marks[0].bottom - 8">
              @for (mark of marks; track $index) {
                <div [style.min-height.px]="mark.toNext">
                  <span>{{ mark.text }}</span>
                </div>
              }
            </div>
          }
        </div>
        <figcaption>{{ floor.name }}({{ floor.floors.length }}/{{ floor.children.length }}层)</figcaption>
      </figure>
    }
  `,
  styles: `
    figure {
      display: flex;
      flex-direction: column;
      align-items: center;
      justify-content: flex-end;
      gap: 10px;
      margin: 0;
      padding: 10px var(--gap);
      font-size: 14px;
      line-height: 20px;
    }
    .building {
      position: relative;
      display: flex;
      align-items: flex-end;
    }
    i {
      position: absolute;
      height: 2px;
      background: #f00;
    }
    /* Labels are not scaled, so those of neighbouring floors push each other up. */
    .labels {
      display: flex;
      flex-direction: column-reverse;
      margin-left: 12px;
    }
    .labels div {
      display: flex;
      align-items: flex-end;
    }
    span {
      padding-inline: 4px;
      border: 1px solid var(--line);
      background: var(--surface);
      overflow-wrap: anywhere;
    }
    figcaption {
      max-width: 100%;
      overflow: hidden;
      color: var(--text-soft);
      white-space: nowrap;
    }
  `,
})
export class JxdeBuildingDetailComponent implements OnChanges {
  /**
   * Nothing is drawn without it. Pass a new object for a changed stack, as changes made inside the
   * old one don't trigger `ngOnChanges`.
   */
  @Input() floor?: FloorStack;
  /**
   * In pixels; the figure is at least 30 more than this, and grows if the drawing needs it.
   */
  @Input() height = 0;

  protected zoom = 0.5;
  /** The lowest first. */
  protected marks: { text: string; bottom: number; toNext: number }[] = [];

  ngOnChanges(): void {
    // Must be set before the marks, which are multiplied by it.
    const zoom = (this.zoom = (this.floor?.children.length ?? 0) > TALL ? 0.35 : 0.5);
    // Floors at -1 aren't in the stack and have no place in the drawing. `filter` returns a new
    // array, so the sort leaves the order of `gx` in the input alone.
    const reached = (this.floor?.gx ?? []).filter(({ floor }) => floor >= 0).sort((a, b) => a.floor - b.floor);
    // With marks on floors 2 and 5 at zoom 0.5, the first has bottom (60 + 17 × 2) × 0.5 = 47 and
    // toNext 3 × 17 × 0.5 = 25.5, the least height of its label. The topmost mark has no next one
    // and gets 0.
    this.marks = reached.map(({ floor, groupName }, index) => ({
      text: `${floor + 1}层 ${groupName}`,
      bottom: (LOWEST_MARK + FLOOR_HEIGHT * floor) * zoom,
      toNext: ((reached[index + 1]?.floor ?? floor) - floor) * FLOOR_HEIGHT * zoom,
    }));
  }
}

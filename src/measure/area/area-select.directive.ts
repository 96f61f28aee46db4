/*
 * Creates a panel from a component type given at run time and wires it to the work area in both
 * directions: values go in as inputs, choices come back as events, and the area gets the instance.
 */
import {
  Directive,
  Input,
  ViewContainerRef,
  inject,
  inputBinding,
  outputBinding,
  type OnChanges,
  type SimpleChanges,
  type Type,
} from '@angular/core';
import type { BatchSelectEvent } from '../select/batch-selection.model';
import type { SelectionPanel } from '../select/selection-panel';
import type { WorkArea } from './work-area';

/** Puts the selection panel of this type into its work area. */
@Directive({ selector: '[areaSelect]' })
export class AreaSelect implements OnChanges {
  @Input({ required: true }) areaSelect!: Type<SelectionPanel>;
  @Input({ required: true }) area!: WorkArea;

  private readonly place = inject(ViewContainerRef);

  /**
   * Only another panel type rebuilds; a new `area` alone leaves the panel with the earlier one.
   * Each panel type must declare the five inputs and two outputs bound here.
   */
  ngOnChanges({ areaSelect }: SimpleChanges): void {
    const { area, place } = this;
    if (!areaSelect) return;
    // Destroys the former panel, or both would stand side by side.
    place.clear();
    const bindings = [
      ...(['local', 'working', 'init', 'bid', 'drawingId'] as const).map((name) =>
        inputBinding(name, () => area[name]),
      ),
      outputBinding<BatchSelectEvent>('selected', (event) => area.batchsSelected(event)),
      outputBinding<Partial<BatchSelectEvent>>('preSelected', (event) => area.whenPreSelected(event)),
    ];
    area.panel = place.createComponent(this.areaSelect, { bindings }).instance;
  }
}

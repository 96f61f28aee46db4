/*
 * Supplies the inherited typed search with the text of a marker, which may be undefined.
 */
import { Directive } from '@angular/core';
import { TypedSearch } from '@app/widgets/keyboard/typed-search';
import type { PointMarker } from '../points/point-marker.model';

/** Finds markers by their number. */
@Directive()
export abstract class MarkerSearch extends TypedSearch<PointMarker> {
  protected textOf({ tag }: PointMarker): string | undefined {
    return tag.text;
  }
}

import L from 'leaflet';

export interface ElementControlOptions {
  position: L.ControlPosition;
  el: HTMLElement;
}

/** A page element in a corner of the map. Taps on it don't reach the map. */
export function elementControl({ position, el }: ElementControlOptions): L.Control {
  const control = new L.Control({ position });
  control.onAdd = () => {
    L.DomEvent.disableClickPropagation(el);
    return el;
  };
  return control;
}

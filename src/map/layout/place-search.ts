import type L from 'leaflet';

export interface FoundPlace {
  title: string;
  layer: L.Marker;
  lat: number;
  lng: number;
}

/** The search box of a map, open from the start. It lists what `filter` answers to the typed text. */
export class PlaceSearch {
  readonly element = document.createElement('div');
  private readonly input = this.element.appendChild(document.createElement('input'));
  private readonly list = this.element.appendChild(document.createElement('div'));

  constructor(
    placeholder: string,
    private readonly filter: (text: string) => FoundPlace[],
    private readonly choose: (place: FoundPlace) => void,
  ) {
    this.element.className = 'map-search';
    this.input.type = 'search';
    this.input.placeholder = placeholder;
    this.input.onfocus = this.input.oninput = () => this.showFound();
    // A tap in the list takes the focus first; the list has to outlive that.
    this.input.onblur = () => setTimeout(() => this.list.replaceChildren(), 200);
  }

  /** Empties the box and gives the keyboard's place back to the map. */
  clear(): void {
    this.input.value = '';
    this.input.blur();
    this.list.replaceChildren();
  }

  private showFound(): void {
    const rows = this.filter(this.input.value).map((place) => {
      const row = rowWith(place.title);
      row.onclick = (event) => {
        // The row goes away now, and the map would take the tap for one beside it.
        event.stopPropagation();
        this.choose(place);
      };
      return row;
    });
    if (!rows.length && this.input.value) rows.push(Object.assign(rowWith('没有找到'), { disabled: true }));
    this.list.replaceChildren(...rows);
  }
}

function rowWith(textContent: string): HTMLButtonElement {
  return Object.assign(document.createElement('button'), { type: 'button' as const, textContent });
}

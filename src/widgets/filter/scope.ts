import type { ScopeChoice } from './scope-screen.component';

/** The record of a `<scope-screen>`: choices of which one is marked, at first the first. */
export class Scope {
  readonly list: (ScopeChoice & { id: string })[];

  constructor(
    readonly title: string,
    choices: [id: string, name: string][],
  ) {
    this.list = choices.map(([id, name], index) => ({ id, name, selected: !index }));
  }

  get chosen(): ScopeChoice & { id: string } {
    return this.list.find(({ selected }) => selected)!;
  }

  /** The first one, when none has this id. */
  choose(id?: string | number): void {
    const chosen = this.list.find((choice) => choice.id == id) ?? this.list[0];
    for (const choice of this.list) choice.selected = choice === chosen;
  }
}

import { namesOf } from '../store/name-lists';

export interface Model {
  name: string;
  selected?: boolean;
}

/** One way in which a material's models differ, such as their grade or their diameter. */
export interface ModelGroup {
  name: string;
  models: Model[];
}

/** Reads "name:model,model|name:model". Without a text there is one group, for the models that the user types. */
export function readModels(text?: string): ModelGroup[] {
  return (text ?? '').split('|').map((group) => {
    const [name, ...rest] = group.split(':');
    return { name, models: namesOf(rest.join(':')).map((name) => ({ name })) };
  });
}

export function writeModels(groups: ModelGroup[]): string {
  return groups.map(({ name, models }) => `${name}:${models.map((model) => model.name).join(',')}`).join('|');
}

/** The chosen samples, and every combination of one chosen model out of each group that has one. */
export function chosenModels(samples: Model[], groups: ModelGroup[]): string[] {
  const chosen = (models: Model[]) => models.filter(({ selected }) => selected).map(({ name }) => name);
  const combinations = groups
    .map(({ models }) => chosen(models))
    .filter((names) => names.length)
    .reduce<string[][]>((begun, names) => begun.flatMap((start) => names.map((name) => [...start, name])), [[]]);
  return [...chosen(samples), ...combinations.map((names) => names.join('/'))].filter(Boolean);
}

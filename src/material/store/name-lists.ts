/* Units, brands and places are stored as one text, joined by ",". */

export const namesOf = (text?: string | null): string[] => (text ?? '').split(',').filter(Boolean);

/** Each name once. */
export const joinNames = (names: (string | undefined)[]): string => [...new Set(names.flatMap(namesOf))].join(',');

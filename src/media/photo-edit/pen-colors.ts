/**
 * Maps pen names to stroke colours; `PenColor` follows its keys.
 */
export const PEN_COLORS = { red: '#DE3031', blue: '#2C91FC', yellow: '#FECB2F' } as const;

export type PenColor = keyof typeof PEN_COLORS;

/** Where new files come from. The attachment widgets take a bit set of the first three. */
export const PhotoSource = { Camera: 1, Album: 2, Video: 4, Audio: 8 } as const;

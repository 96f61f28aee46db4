/*
 * Supplies the picture that represents a video: the configured one or, where that is missing or
 * empty, a built-in drawing.
 */
import { Velmor } from '@app/core/velmor';

/**
 * The drawing is encoded because a bare # in its colours would end the data address.
 */
const PLAY =
  'data:image/svg+xml,' +
  encodeURIComponent(
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100" width="600" height="600">' +
      '<path fill="#14202c" d="M0 0h100v100H0z"/><path fill="#fff" d="M38 28l34 22-34 22z"/></svg>',
  );

/** Stands for every video in lists. */
export function videoPicture(): string {
  return Velmor.config.get('video:thumb:image') || PLAY;
}

import type { Observable } from 'rxjs';
import type { LocalFiles } from '@app/core/local/local-files';
import type { FilesModule } from '@app/media/files/files-module';

/** What the offline module of a project's construction progress keeps, as far as its photo pages use it. */
export interface ProgressModule extends FilesModule {
  /** Photos that go another way. */
  epcUp?: LocalFiles;
  /** The shapes on the project's drawing, as GeoJSON text. */
  drawings: { findAll(): Observable<{ id: string; geometry: string }[]> };
}

/** A photo of a camera point. */
export interface PointPhoto {
  /** The day on which it was added: "2024-3-5". */
  des?: string;
}

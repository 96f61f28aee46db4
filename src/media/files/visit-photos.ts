import { firstValueFrom } from 'rxjs';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { LocalFiles } from '@app/core/local/local-files';

/**
 * The photos of a record during one visit of its form. They are stored and deleted at once, so a visit that ends without
 * saving has to take that back.
 */
export class VisitPhotos {
  private readonly atStart: Promise<{ ids: Set<string>; restore: () => Promise<void> }>;

  constructor(
    private readonly files: LocalFiles,
    private readonly recordId: string,
  ) {
    this.atStart = this.all().then(async (photos) => ({
      ids: new Set(photos.map(({ id }) => id)),
      restore: await files.hold(photos),
    }));
  }

  /** When the photos that the visit found are known. */
  async begun(): Promise<void> {
    await this.atStart;
  }

  all(): Promise<FileRecord[]> {
    return firstValueFrom(this.files.findAll(({ group }) => group?.startsWith(this.recordId)));
  }

  async added(): Promise<FileRecord[]> {
    const { ids } = await this.atStart;
    return (await this.all()).filter(({ id }) => !ids.has(id));
  }

  /** Whether any has been added or deleted. */
  async isChanged(): Promise<boolean> {
    const { ids } = await this.atStart;
    const photos = await this.all();
    return photos.length !== ids.size || photos.some(({ id }) => !ids.has(id));
  }

  async dropAdded(): Promise<void> {
    const added = new Set((await this.added()).map(({ id }) => id));
    await firstValueFrom(this.files.retract(({ id }) => added.has(id)));
  }

  /** Leaves the photos as the visit found them. */
  async takeBack(): Promise<void> {
    await (await this.atStart).restore();
    await this.dropAdded();
  }
}

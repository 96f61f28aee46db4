import { firstValueFrom, lastValueFrom } from 'rxjs';
import type { Api } from '@app/api/api';
import { fileAddress } from '@app/api/stored-file';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { UrlEncryption } from '@app/core/connection/url-encryption';
import { Velmor } from '@app/core/velmor';
import { fetchFile } from '@app/platform/files/fetch-file';

/** The signatures of one role under a record, kept in an attachment group on the server. */
export class SignatureSlot {
  /** Their pictures, as the user wants them. The signature list changes them in place. */
  pictures: string[] = [];

  /** The id of the file of each picture that the server has. */
  private readonly stored = new Map<string, string>();
  /** A picture keeps its id, so that sending it again does not double it. */
  private readonly ids = new Map<string, string>();

  constructor(
    private readonly api: Pick<Api, 'files' | 'upload'>,
    readonly role: string,
    readonly group: string,
  ) {}

  get isSaved(): boolean {
    return this.pictures.length === this.stored.size && this.pictures.every((picture) => this.stored.has(picture));
  }

  async load(): Promise<this> {
    for (const { id, uniqueId } of await firstValueFrom(this.api.files.query(this.group)))
      this.stored.set(UrlEncryption.encryption(fileAddress(Velmor.file, uniqueId)), id);
    this.pictures = [...this.stored.keys()];
    return this;
  }

  /** Brings the server in line with `pictures`. After a failure it goes on where it stopped. */
  async save(): Promise<void> {
    this.pictures = [...new Set(this.pictures)];
    for (const picture of this.pictures)
      if (!this.stored.has(picture)) this.stored.set(picture, await this.send(picture));
    for (const [picture, id] of this.stored) {
      if (this.pictures.includes(picture)) continue;
      await lastValueFrom(this.api.files._delete(id));
      this.stored.delete(picture);
    }
  }

  private async send(picture: string): Promise<string> {
    const id = this.ids.get(picture) ?? Velmor.uuid();
    this.ids.set(picture, id);
    const record = { id, group: this.group, formField: 'file' } as FileRecord;
    const file = new File([await fetchFile(picture)], `${id}.png`, { type: 'image/png' });
    const { total } = await lastValueFrom(this.api.upload.upload(record, file));
    if (total !== 'serve') throw new Error('签名上传失败');
    return record.id;
  }
}

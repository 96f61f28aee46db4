import { Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';
import { Api } from '@app/api/api';
import { DocumentServers } from '@app/api/station/document-servers';
import { fileAddress, isVideo } from '@app/api/stored-file';
import { UrlEncryption } from '@app/core/connection/url-encryption';
import { Velmor } from '@app/core/velmor';
import type { AttachmentSource } from './attachment-source';
import type { FilesModule } from './files-module';
import { LocalAttachments } from './local-attachments';
import { PendingUploads } from './pending-uploads';
import { ServerAttachments, type FileHost } from './server-attachments';

type ServerOptions = Pick<FileHost, 'startWith'>;

const THUMBNAIL = 100;

/** Opens the places where attachments lie. */
@Injectable({ providedIn: 'root' })
export class AttachmentSources {
  private readonly api = inject(Api);
  private readonly servers = inject(DocumentServers);
  private readonly uploads = inject(PendingUploads);

  /** Tells of each file that comes or goes, for other widgets with the same group. */
  readonly changes = new Subject<{ group: string; by: unknown }>();

  /** The files table of a business module. */
  local(module: FilesModule, isEditable: boolean): AttachmentSource {
    return new LocalAttachments(module, this.api, isEditable);
  }

  fileServer(options: ServerOptions = {}): AttachmentSource {
    return this.open({
      ...options,
      ...this.ownServer(options),
      address: Velmor.file,
      addressOf: ({ uniqueId, name }) =>
        UrlEncryption.encryption(fileAddress(Velmor.file, uniqueId, { size: THUMBNAIL, name })),
    });
  }

  /** A document server that is known by its address. It shows whole pictures. */
  documentServer(address: string): AttachmentSource {
    const server = this.servers.ofAddress(address);
    return this.open({
      address,
      query: (group) => server.files(group),
      delete: (id) => server.deleteFile(id),
      addressOf: (file) =>
        UrlEncryption.encryption(fileAddress(address, file.uniqueId, isVideo(file) ? { name: file.name } : {})),
    });
  }

  /** The files at an address: of the document server with that index, or without an index of the file server. */
  at(address: string, index: number | null | undefined, options: ServerOptions): AttachmentSource {
    const server = index === null || index === undefined ? undefined : this.servers.at(index);
    return this.open({
      ...options,
      ...(server
        ? {
            query: (group) => server.files(group, !!options.startWith),
            delete: (id) => server.deleteFile(id),
          }
        : this.ownServer(options)),
      address,
      addressOf: ({ uniqueId }) => fileAddress(address, uniqueId, { size: THUMBNAIL }),
    });
  }

  /** The document server with that index. Without a configuration for it, whatever is asked of it fails. */
  ofServer(index: number): AttachmentSource {
    const server = this.servers.at(index);
    return this.open({
      query: (group) => server.files(group),
      delete: (id) => server.deleteFile(id),
      get address() {
        return server.address;
      },
      addressOf: ({ uniqueId }) => server.contentAddress(uniqueId),
    });
  }

  private ownServer({ startWith }: ServerOptions): Pick<FileHost, 'query' | 'delete'> {
    return {
      query: (group) => this.api.files.query(group, startWith),
      delete: (id) => this.api.files._delete(id),
    };
  }

  private open(host: FileHost): AttachmentSource {
    return new ServerAttachments(host, this.uploads);
  }
}

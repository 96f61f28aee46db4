/*
 * Creates an instance of each class in `clients`, sharing one context and connection, and defines
 * it as a read-only property under its key.
 */
import type { ApiConnection } from '../core/connection/api-connection';
import type { AppContext } from '../core/velmor';
import { clients } from './clients';
import { FileUploadService } from './file-upload-service';

type Clients = { readonly [Member in keyof typeof clients]: InstanceType<(typeof clients)[Member]> };

/** All REST clients, on the app's one connection: `api.regions.query(…)`. */
export class Api {
  readonly upload: FileUploadService;

  constructor(velmor: AppContext, connection: ApiConnection) {
    this.upload = new FileUploadService(velmor, connection);
    for (const [member, Client] of Object.entries(clients))
      Object.defineProperty(this, member, { value: new Client(velmor, connection), enumerable: true });
  }
}
/**
 * Merges with the class, so the compiler knows the members that the constructor defines at run
 * time.
 */
export interface Api extends Clients {}

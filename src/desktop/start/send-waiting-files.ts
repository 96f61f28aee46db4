import { Injector, inject } from '@angular/core';
import { NetworkService } from '@app/core/connection/network-service';
import { Velmor } from '@app/core/velmor';

/**
 * Photos and files that did not reach their server are sent when there is a connection again, also after a restart, and
 * whenever the returned function is called.
 */
export function sendWaitingFiles(): () => void {
  const injector = inject(Injector);
  // It watches the connection from now on.
  const network = inject(NetworkService);
  const send = async () => {
    if (!network.modeIsOnline()) return;
    const { PendingUploads } = await import('@app/media/files/pending-uploads');
    injector.get(PendingUploads).resend();
  };
  Velmor.events.on('network:changed', send, injector);
  return () => void send();
}

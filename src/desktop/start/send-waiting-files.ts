import { Injector, inject } from '@angular/core';
import { NetworkService } from '@app/core/connection/network-service';
import { Velmor } from '@app/core/velmor';

/** Photos and files that did not reach their server are sent when there is a connection again, also after a restart. */
export function sendWaitingFiles(): void {
  const injector = inject(Injector);
  // It watches the connection from now on.
  inject(NetworkService);
  Velmor.events.on(
    'network:changed',
    async (network: NetworkService) => {
      if (!network.modeIsOnline()) return;
      const { PendingUploads } = await import('@app/media/files/pending-uploads');
      injector.get(PendingUploads).resend();
    },
    injector,
  );
}

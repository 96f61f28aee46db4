import { Network, type ConnectionStatus } from '@capacitor/network';

/** The phone's connection: "none", "wifi", "2g", "3g", "4g" or "unknown". */
export class NetworkInformation {
  type = 'unknown';

  constructor() {
    void Network.getStatus().then((status) => this.read(status));
  }

  onChange(listener: (isConnected: boolean) => void): void {
    void Network.addListener('networkStatusChange', (status) => {
      this.read(status);
      listener(status.connected);
    });
  }

  private read({ connected, connectionType }: ConnectionStatus): void {
    if (!connected) this.type = 'none';
    else this.type = connectionType === 'cellular' ? generation() : connectionType;
  }
}

/** iPhones don't tell the generation of their mobile connection; it is 4G or better nearly everywhere. */
function generation(): string {
  const { connection } = navigator as { connection?: { effectiveType?: string } };
  return connection?.effectiveType?.replace('slow-', '') ?? '4g';
}

import { Network, type ConnectionStatus } from '@capacitor/network';

/** The phone's connection: "none", "wifi", "4g" or "unknown". */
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
    // The generation is not told. What a web view calls "3g" is how fast it finds the connection, on 4G too.
    this.type = !connected ? 'none' : connectionType === 'cellular' ? '4g' : connectionType;
  }
}

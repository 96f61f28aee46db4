import type { NetworkInformation } from '../../platform/network-information';
import type { VelmorEvent } from '../velmor-event';

export enum NetworkState {
  None = 0,
  Wifi = 1,
  FOUR_G = 2,
  Mobile = 3,
  Other = 4,
}

export enum NetworkMode {
  /** Always online. */
  Online = 0,
  /** Always offline. */
  Offline = 1,
  /** As the connection is. */
  Network = 2,
}

const STATES: Partial<Record<string, NetworkState>> = {
  none: NetworkState.None,
  wifi: NetworkState.Wifi,
  ethernet: NetworkState.Wifi,
  '4g': NetworkState.FOUR_G,
  '2g': NetworkState.Mobile,
  '3g': NetworkState.Mobile,
  cellular: NetworkState.Mobile,
};

/** A new connection needs this long until its type has settled. */
const SETTLING_TIME = 3000;

/** The connection as the pages see it, and the mode that the user chose. */
export class NetworkService {
  state = NetworkState.Wifi;
  useNetwork = NetworkMode.Network;

  constructor(
    private readonly events: VelmorEvent,
    private readonly network: Pick<NetworkInformation, 'type' | 'onChange'>,
  ) {
    network.onChange((isConnected) => {
      if (isConnected) return this.check();
      this.state = NetworkState.None;
      this.changed();
    });
    this.check();
  }

  getStates(): NetworkState {
    return (this.state = STATES[this.network.type] ?? NetworkState.Other);
  }

  check(): void {
    setTimeout(() => {
      this.getStates();
      this.changed();
    }, SETTLING_TIME);
  }

  /** Slow mobile connections count as offline. */
  isOnline(): boolean {
    return this.state !== NetworkState.None && this.state !== NetworkState.Mobile;
  }

  modeIsOnline(): boolean {
    return this.useNetwork === NetworkMode.Network ? this.isOnline() : this.useNetwork === NetworkMode.Online;
  }

  setNetwork(mode: NetworkMode): void {
    this.useNetwork = mode;
    this.changed();
  }

  togger(): void {
    this.setNetwork(this.modeIsOnline() ? NetworkMode.Offline : NetworkMode.Online);
  }

  private changed(): void {
    this.events.emit('network:changed', this);
  }
}

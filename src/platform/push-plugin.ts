import { Capacitor, registerPlugin } from '@capacitor/core';

export type PushEventName = 'onTagsWithAlias' | 'onOpenNotification' | 'onReceiveNotification' | 'onReceiveMessage';

/** The phone shell's bridge to the push provider. Requests that the provider refuses fail with its error code. */
export interface PushPlugin {
  init(): Promise<void>;
  getRegistrationID(): Promise<{ registrationId: string }>;
  setTags(request: { sequence: number; tags: string[] }): Promise<{ tags: string[] }>;
  setAlias(request: { sequence: number; alias: string }): Promise<{ alias: string }>;
  setBadge(request: { count: number }): Promise<void>;
  setApplicationIconBadgeNumber(request: { count: number }): Promise<void>;
  getApplicationIconBadgeNumber(): Promise<{ count: number }>;
  addListener(name: PushEventName, listener: (event: unknown) => void): unknown;
}

const plugin = registerPlugin<PushPlugin>('Push');

/** Nothing in a browser and in a shell that was built without push notices. */
export function pushPlugin(): PushPlugin | undefined {
  return Capacitor.isPluginAvailable('Push') ? plugin : undefined;
}

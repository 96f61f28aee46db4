import { Capacitor, registerPlugin } from '@capacitor/core';

export interface UpdateProgress {
  /** What the user reads. It contains "重启" once the new content waits for a restart. */
  state: string;
  /** 3 marks a state without a percentage. */
  stateNumber: number;
  complete: boolean;
  /** In per cent. */
  progress: number;
}

/** The phone shell's bridge to the update server, which may hold newer web content than the installed app. */
export interface LiveUpdatePlugin {
  check(): Promise<{ version?: string }>;
  /** Checks, downloads and unpacks; a call joins an update that runs already. The listeners hear how far it is. */
  update(): Promise<void>;
  /** Restarts the app into the downloaded content. */
  redirect(): Promise<void>;
  addListener(name: 'progress', listener: (progress: UpdateProgress) => void): Promise<{ remove(): Promise<void> }>;
}

const plugin = registerPlugin<LiveUpdatePlugin>('LiveUpdate');

/** Nothing in a browser, which loads the newest content by itself, and in a shell that was built without it. */
export function liveUpdatePlugin(): LiveUpdatePlugin | undefined {
  return Capacitor.isPluginAvailable('LiveUpdate') ? plugin : undefined;
}

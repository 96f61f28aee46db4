/*
 * Passes named events between parts of the app. Listeners and the order of names sit in static
 * tables that all instances share, and constructing one makes it `Velmor.events`, which has to
 * happen before anything emits through that. `emit` walks the names in the order of their first
 * registration; a name dropped by `un` keeps its place there for a later `on`.
 */
import type { EventName, Events, Payload } from './events';
import { Velmor } from './velmor';

export type Listener<Name extends EventName = EventName> = (payload: Events[Name]) => void;

interface Entry {
  scope: unknown;
  fn: (payload: any) => void;
}

/** The app-wide bus of named events. A listener also hears every event whose name begins with its own. */
export class VelmorEvent {
  private static readonly innerEvents = new Map<string, Entry[] | undefined>();
  private static readonly keys: string[] = [];

  constructor() {
    Velmor.events = this;
  }

  emit<Name extends EventName>(name: Name, ...[payload]: Payload<Name>): void {
    for (const key of VelmorEvent.keys) {
      if (!name.startsWith(key)) continue;
      // Walks a copy, so a listener that removes itself during the call doesn't make the next one
      // be skipped.
      for (const { scope, fn } of [...(VelmorEvent.innerEvents.get(key) ?? [])]) fn.call(scope, payload);
    }
  }

  /** Returns a function that removes the listener; nothing when the scope listens to this name already. */
  on<Name extends EventName>(
    name: Name,
    fn: Listener<Name>,
    scope?: unknown,
    replace = false,
  ): (() => void) | undefined {
    if (!VelmorEvent.keys.includes(name)) VelmorEvent.keys.push(name);
    let listeners = VelmorEvent.innerEvents.get(name);
    if (!listeners) VelmorEvent.innerEvents.set(name, (listeners = []));
    // Comes before `replace`, so a scope that listens already changes nothing. Listeners without a
    // scope share `undefined`, so a name holds only one of them at a time.
    if (listeners.some((entry) => entry.scope === scope)) return undefined;
    if (replace) listeners.length = 0;
    const entry = { scope, fn };
    listeners.push(entry);
    return () => remove(listeners, (candidate) => candidate === entry);
  }

  un<Name extends EventName>(name: Name, fn?: Listener<Name>, scope?: unknown): void {
    const listeners = VelmorEvent.innerEvents.get(name);
    if (!listeners) return;
    if (fn) remove(listeners, (entry) => entry.fn === fn && (scope === undefined || entry.scope === scope));
    else VelmorEvent.innerEvents.set(name, undefined);
  }

  has(name: EventName): boolean {
    return VelmorEvent.innerEvents.get(name) !== undefined;
  }
}

function remove(listeners: Entry[], test: (entry: Entry) => boolean): void {
  const index = listeners.findIndex(test);
  if (index >= 0) listeners.splice(index, 1);
}

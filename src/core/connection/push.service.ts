/*
 * Passes the app's push operations on to the phone's plugin and the plugin's events on to the
 * app's event bus. Operations are built as cold streams: nothing reaches the plugin before someone
 * subscribes, and each subscription looks the plugin up again. Aliases and tags are adapted to the
 * server in use on their way out and are tried again on failure, while the badge calls are made
 * once.
 */
import { Capacitor } from '@capacitor/core';
import { Observable, defer, from, map, of, retry, tap } from 'rxjs';
import { pushPlugin, type PushEventName, type PushPlugin } from '../../platform/push-plugin';
import type { AppContext } from '../velmor';
import { isProductionServer } from './production-server';

/**
 * In milliseconds, counted from the call of the plugin's init, whose promise is not awaited.
 */
const REGISTRATION_DELAY = 15_000;
const RETRY_DELAY = 5_000;
const EVENTS: PushEventName[] = ['onTagsWithAlias', 'onOpenNotification', 'onReceiveNotification', 'onReceiveMessage'];

/** The phone's push notices. Where the shell has none, every operation completes without effect. */
export class PushService {
  /**
   * Keeps a repeated init from adding the listeners again, which would send every notice to the
   * event bus twice.
   */
  private isBridged = false;

  constructor(
    private readonly velmor: AppContext,
    /** Stands before a numeric alias or tag outside production. */
    private readonly aliasPrefix: string,
    private readonly findPlugin = pushPlugin,
  ) {}

  /**
   * Completes at once, long before the callback gets the registration id; unsubscribing doesn't
   * stop the timer.
   */
  init(callback: (registrationId: string) => void): Observable<void> {
    return this.withPlugin((plugin) => {
      void plugin.init();
      setTimeout(
        () => void plugin.getRegistrationID().then(({ registrationId }) => callback(registrationId)),
        REGISTRATION_DELAY,
      );
      if (!this.isBridged)
        for (const name of EVENTS) plugin.addListener(name, (event) => this.velmor.events.emit(`jpush:${name}`, event));
      this.isBridged = true;
      return of(undefined);
    });
  }

  setTags(sequence: number, tags: unknown): Observable<string[] | void> {
    const list = Array.isArray(tags) ? tags : [tags];
    return this.insisting((plugin) => {
      list.forEach((tag, index) => (list[index] = this.prefixed(tag)));
      return from(plugin.setTags({ sequence, tags: list })).pipe(map((answer) => answer.tags));
    });
  }

  setAlias(sequence: number, alias: unknown): Observable<string | void> {
    return this.insisting((plugin) =>
      from(plugin.setAlias({ sequence, alias: this.prefixed(alias) })).pipe(map((answer) => answer.alias)),
    );
  }

  /**
   * Yields the count that was asked for, not an answer of the plugin.
   */
  setBadge(count: number): Observable<number | void> {
    return this.withPlugin((plugin) => from(plugin.setBadge({ count })).pipe(map(() => count)));
  }

  setApplicationIconBadgeNumber(count: number): Observable<void> {
    return this.withPlugin((plugin) => from(plugin.setApplicationIconBadgeNumber({ count })));
  }

  /**
   * The stream completes without waiting for the count, which comes through the callback alone.
   */
  getApplicationIconBadgeNumber(callback: (count: number) => void): Observable<void> {
    return this.withPlugin((plugin) =>
      of(undefined).pipe(tap(() => void plugin.getApplicationIconBadgeNumber().then(({ count }) => callback(count)))),
    );
  }

  /**
   * False on an iPhone too when the plugin is not found.
   */
  isIos(): boolean {
    return !!this.findPlugin() && Capacitor.getPlatform() === 'ios';
  }

  /**
   * Outside production 42 becomes the prefix followed by 42, while a text such as "abc" goes out
   * unchanged. The server's address is looked at on each call, so a change of server takes effect
   * with the next alias or tag.
   */
  private prefixed(value: unknown): string {
    const text = String(value);
    return isProductionServer() || Number.isNaN(Number(text)) ? text : this.aliasPrefix + text;
  }

  /**
   * Up to three attempts, 5000 ms apart; the third failure reaches the subscriber. The operation
   * has to create its promise inside the callback, as a promise made beforehand would only repeat
   * its first result.
   */
  private insisting<T>(operation: (plugin: PushPlugin) => Observable<T>): Observable<T | void> {
    return this.withPlugin(operation).pipe(retry({ count: 2, delay: RETRY_DELAY }));
  }

  private withPlugin<T>(operation: (plugin: PushPlugin) => Observable<T>): Observable<T | void> {
    return defer(() => {
      const plugin = this.findPlugin();
      // Without a plugin the stream still yields once, undefined, so steps chained to it go on.
      return plugin ? operation(plugin) : of(undefined);
    });
  }
}

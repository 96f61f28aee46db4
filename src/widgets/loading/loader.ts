import { DestroyRef, inject } from '@angular/core';
import { defer, finalize, Subscription, type ObservableInput } from 'rxjs';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { withReason } from '../sender';
import type { Refresher } from './pull-refresh.component';

/**
 * Holds what a page loads. Only the newest request is heard, and none after the page has gone; so whatever follows from
 * an answer belongs into the request's `map` or `tap`. A request may answer several times, and it ends.
 * `<load-state>` shows how it stands.
 */
export class Loader<Value> {
  value: Value;
  state: 'idle' | 'loading' | 'failed' | 'ready' = 'idle';
  /** Why the last request failed. */
  failure?: unknown;
  /** The value is an answer, if perhaps an earlier one. */
  hasAnswer = false;
  /** Of an endless list: a further part can be asked for. */
  hasMore = false;

  private running?: Subscription;
  private isOver = false;

  constructor(
    private readonly request: () => ObservableInput<Value>,
    private readonly initial: Value,
    page: Pick<DestroyRef, 'onDestroy'>,
  ) {
    this.value = initial;
    page.onDestroy(() => {
      this.isOver = true;
      this.running?.unsubscribe();
    });
  }

  get isLoading(): boolean {
    return this.state === 'loading';
  }

  get isFailed(): boolean {
    return this.state === 'failed';
  }

  get isReady(): boolean {
    return this.state === 'ready';
  }

  /** More may come: the phone's copy answers first, the server later. */
  get isRunning(): boolean {
    return !!this.running && !this.running.closed;
  }

  /** There is nothing to show: no value, or a list without rows. */
  get isEmpty(): boolean {
    return Array.isArray(this.value) ? !this.value.length : this.value == null || !this.hasAnswer;
  }

  /** Asks a new question (the first, another filter, another tab): the answer to the one before goes at once. */
  load(): void {
    this.clear();
    this.reload();
  }

  /** Asks the same again: what is there stays until the answer comes, and also when none comes. */
  reload(pull?: Refresher): void {
    // A server that has nothing to say answers null or an empty text.
    this.ask(this.request, (value) => (this.value = value === null || value === '' ? this.nothing : value), pull);
  }

  /** What 重试 does. */
  retry(): void {
    this.reload();
  }

  /** Forgets the answer and hears no late one. */
  clear(): void {
    this.running?.unsubscribe();
    this.value = this.nothing;
    this.hasAnswer = false;
    this.state = 'idle';
  }

  private get nothing(): Value {
    return (Array.isArray(this.initial) ? [...this.initial] : this.initial) as Value;
  }

  protected ask<Answer>(
    request: () => ObservableInput<Answer>,
    take: (answer: Answer) => void,
    pull?: Refresher,
  ): void {
    if (this.isOver) return void pull?.complete();
    this.running?.unsubscribe();
    // Set before subscribing: an answer that comes at once may already lead to the next question.
    const running = (this.running = new Subscription());
    this.state = 'loading';
    const answers = defer(request).pipe(
      finalize(() => {
        running.unsubscribe();
        pull?.complete();
      }),
    );
    running.add(
      answers.subscribe({
        next: (answer) => {
          if (running.closed) return;
          take(answer);
          this.hasAnswer = true;
          this.state = 'ready';
        },
        error: Velmor.error((failure) => {
          if (running.closed) return;
          this.state = 'failed';
          this.failure = failure;
          // 重试 stands below the rows, where it may be out of sight.
          if (!this.isEmpty) toast(withReason('加载失败', failure));
        }),
        complete: () => {
          if (!running.closed) this.state = 'ready';
        },
      }),
    );
  }
}

/** A field of a page: `readonly rooms = loader(() => this.api.regions.query(…), [])`. It asks nothing until `load()`. */
export function loader<Value>(request: () => ObservableInput<Value>): Loader<Value | undefined>;
export function loader<Value>(request: () => ObservableInput<Value>, initial: NoInfer<Value>): Loader<Value>;
export function loader<Value>(request: () => ObservableInput<Value>, initial?: Value): Loader<Value | undefined> {
  return new Loader<Value | undefined>(request, initial, inject(DestroyRef));
}

import {
  identity,
  Observable,
  tap,
  type BehaviorSubject,
  type MonoTypeOperatorFunction,
  type Subscriber,
  type Subscription,
} from 'rxjs';
import { asSameUser, isOtherUser } from '../user/same-user';
import { Velmor } from '../velmor';
import { overGaps } from './transfer/over-gaps';

export interface Task<Value = any> {
  /** A task whose id has already run in this run is skipped. */
  id?: string;
  observe: Observable<Value>;
  /** Told every value before the work completes; it may add tasks, and ends the run by returning false. */
  callback?: (value: Value, queue: TaskQueue) => unknown;
  /** A failure of this task, or of one that its callback adds, is passed over in silence. */
  onErrorResumeNext?: boolean;
  /** Brings what the server has. Behind an upload, when the records have arrived, it can't fail it any more. */
  isDownload?: boolean;
  /** As how many tasks it counts in the progress, together with all that follows from it. Others count as one each. */
  share?: number;
  /** Of work that may ask the server before its turn, see `asking`: what follows from the answer waits until this is true. */
  turn?: BehaviorSubject<boolean>;
}

export interface TaskProgress {
  index: number;
  length: number;
  percent: number;
}

/** What "task:run:error" carries: a listener that decides sets `callbacked` and calls `callback`, then or later. */
export interface TaskFailure {
  error: unknown;
  callbacked: boolean;
  callback: (stop: boolean) => void;
}

/** Work that has begun. */
interface Begun {
  work: Subscription;
  end: Promise<void>;
}

/** How many downloads ask at once: the one whose turn it is, and those that follow it. */
const REQUESTS = 6;

/**
 * Runs long work one task at a time, such as a package download or an upload. Only downloads that directly follow one
 * another ask the server together. It stops when the user changes.
 */
export class TaskQueue {
  tasks: Task[] = [];
  /** Tasks finished or skipped, and tasks ever added. */
  index = 0;
  length = 0;
  /** Never decreases, although running tasks may add others. */
  percent = 0;
  error = false;
  runed: string[] = [];
  /** The tasks that failed without ending the run. */
  readonly passedOver: Task[] = [];
  /** One of them found no room on the phone. */
  isFull = false;
  /** The task whose callback runs, and what it adds. */
  private adding?: { task: Task; followers: Task[] };
  /** For what fetches its many files. */
  readonly patiently = overGaps();
  private readonly shares = new WeakMap<Task, number>();
  private doneShares = 0;
  private asStarter: MonoTypeOperatorFunction<any> = identity;
  /** The first of the waiting tasks, which have asked already. */
  private readonly asked = new Map<Task, Begun>();

  append(tasks: Task | Task[]): void {
    const added = this.inherited(tasks);
    this.tasks.push(...added);
    this.length += added.length;
  }

  /**
   * Puts each task at the head in turn: the last of a list runs first. It may change what the server answers to those
   * behind it, so these ask anew.
   */
  insert(tasks: Task | Task[]): void {
    this.drop();
    const added = this.inherited(tasks);
    this.tasks.unshift(...added.reverse());
    this.length += added.length;
  }

  /** Puts a list at the head in its own order: work that the waiting tasks build on, such as the files of records. */
  insertInOrder(tasks: Task[]): void {
    this.insert([...tasks].reverse());
  }

  /** Runs the tasks when subscribed and yields the progress before each; the run goes on when nobody listens. */
  create(): Observable<TaskProgress> {
    return new Observable((subscriber) => void this.run(subscriber).finally(() => this.drop()));
  }

  private async run(subscriber: Subscriber<TaskProgress>): Promise<void> {
    this.asStarter = asSameUser();
    this.runed = [];
    for (let task = this.tasks.shift(); task; task = this.tasks.shift()) {
      subscriber.next({ index: this.index, length: this.length, percent: this.percent });
      if (!task.id || !this.runed.includes(task.id)) {
        if (task.id) this.runed.push(task.id);
        try {
          await this.perform(task);
        } catch (failure) {
          if (failure === STOPPED) return subscriber.error();
          this.error = true;
          if (isOtherUser(failure)) return subscriber.error(failure);
          this.passedOver.push(task);
          this.isFull ||= (failure as Error)?.name === 'QuotaExceededError';
          if (!task.onErrorResumeNext && (await isFatal(failure))) return subscriber.error(failure);
        }
      }
      this.error = false;
      this.nextIndex(task);
    }
    subscriber.complete();
  }

  private inherited(tasks: Task | Task[]): Task[] {
    const added = [tasks].flat();
    if (!this.adding) return added;
    const { task, followers } = this.adding;
    const inherited = task.onErrorResumeNext ? added.map((one) => ({ ...one, onErrorResumeNext: true })) : added;
    followers.push(...inherited);
    return inherited;
  }

  private passOn(task: Task, followers: Task[]): void {
    const share = this.shares.get(task) ?? task.share;
    if (share === undefined || !followers.length) return;
    const all = sum(followers.map((follower) => follower.share ?? 1));
    for (const follower of followers) this.shares.set(follower, (share * (follower.share ?? 1)) / all);
    this.shares.set(task, 0);
  }

  private perform(task: Task): Promise<void> {
    const { end } = this.asked.get(task) ?? this.begin(task);
    this.asked.delete(task);
    if (task.turn) {
      this.askAhead();
      task.turn.next(true);
    }
    return end;
  }

  private askAhead(): void {
    for (const task of this.tasks) {
      if (!task.turn || this.asked.size === REQUESTS - 1) return;
      if (this.asked.has(task) || this.isDouble(task)) continue;
      task.turn.next(false);
      const begun = this.begin(task);
      // A failure waits for the task's turn.
      begun.end.catch(() => undefined);
      this.asked.set(task, begun);
    }
  }

  private isDouble({ id }: Task): boolean {
    return !!id && (this.runed.includes(id) || [...this.asked.keys()].some((task) => task.id === id));
  }

  private drop(): void {
    for (const { work } of this.asked.values()) work.unsubscribe();
    this.asked.clear();
  }

  private begin(task: Task): Begun {
    const told = tap((value) => {
      const followers: Task[] = [];
      this.adding = { task, followers };
      try {
        if (task.callback?.(value, this) === false) throw STOPPED;
      } finally {
        this.adding = undefined;
        this.passOn(task, followers);
      }
    });
    let work!: Subscription;
    const end = new Promise<void>((complete, error) => {
      work = task.observe.pipe(this.asStarter, told).subscribe({ complete, error });
    });
    return { work, end };
  }

  private nextIndex(task: Task): void {
    this.index++;
    const shareOf = (one: Task) => this.shares.get(one) ?? one.share ?? 1;
    this.doneShares += shareOf(task);
    const waiting = sum(this.tasks.map(shareOf));
    this.percent = Math.floor(Math.max((100 * this.doneShares) / (this.doneShares + waiting), this.percent));
  }
}

const sum = (numbers: number[]) => numbers.reduce((sum, number) => sum + number, 0);

const STOPPED = Symbol('stopped by its callback');

/** Lets a listener decide; without one a failure ends the run. */
function isFatal(error: unknown): Promise<boolean> {
  return new Promise((resolve) => {
    const failure: TaskFailure = { error, callbacked: false, callback: resolve };
    Velmor.events.emit('task:run:error', failure);
    if (!failure.callbacked) resolve(true);
  });
}

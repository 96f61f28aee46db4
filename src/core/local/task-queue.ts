import { lastValueFrom, Observable, tap, type Subscriber } from 'rxjs';
import { asSameUser, isOtherUser } from '../user/same-user';
import { Velmor } from '../velmor';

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

/** Runs long work one task at a time, such as a package download or an upload. It stops when the user changes. */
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
  /** The task whose callback runs. */
  private adding?: Task;

  append(tasks: Task | Task[]): void {
    const added = this.inherited(tasks);
    this.tasks.push(...added);
    this.length += added.length;
  }

  /** Puts each task at the head in turn: the last of a list runs first. */
  insert(tasks: Task | Task[]): void {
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
    return new Observable((subscriber) => void this.run(subscriber));
  }

  private async run(subscriber: Subscriber<TaskProgress>): Promise<void> {
    const asStarter = asSameUser();
    this.runed = [];
    for (let task = this.tasks.shift(); task; task = this.tasks.shift()) {
      subscriber.next({ index: this.index, length: this.length, percent: this.percent });
      if (!task.id || !this.runed.includes(task.id)) {
        if (task.id) this.runed.push(task.id);
        try {
          await this.perform({ ...task, observe: task.observe.pipe(asStarter) });
        } catch (failure) {
          if (failure === STOPPED) return subscriber.error();
          this.error = true;
          if (isOtherUser(failure)) return subscriber.error(failure);
          this.passedOver.push(task);
          if (!task.onErrorResumeNext && (await isFatal(failure))) return subscriber.error(failure);
        }
      }
      this.error = false;
      this.nextIndex();
    }
    subscriber.complete();
  }

  private inherited(tasks: Task | Task[]): Task[] {
    const added = [tasks].flat();
    return this.adding?.onErrorResumeNext ? added.map((task) => ({ ...task, onErrorResumeNext: true })) : added;
  }

  private perform(task: Task): Promise<unknown> {
    const { observe, callback } = task;
    const told = tap((value) => {
      this.adding = task;
      try {
        if (callback?.(value, this) === false) throw STOPPED;
      } finally {
        this.adding = undefined;
      }
    });
    return lastValueFrom(observe.pipe(told), { defaultValue: undefined });
  }

  private nextIndex(): void {
    this.index++;
    this.percent = Math.floor(Math.max((100 * this.index) / this.length, this.percent));
  }
}

const STOPPED = Symbol('stopped by its callback');

/** Lets a listener decide; without one a failure ends the run. */
function isFatal(error: unknown): Promise<boolean> {
  return new Promise((resolve) => {
    const failure: TaskFailure = { error, callbacked: false, callback: resolve };
    Velmor.events.emit('task:run:error', failure);
    if (!failure.callbacked) resolve(true);
  });
}

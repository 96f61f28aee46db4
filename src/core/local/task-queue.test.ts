/*
 * Runs lists of tasks through a queue and compares its progress reports, its outcome and the marks
 * that the tasks leave. The helpers write these marks to one shared list, emptied before each
 * test, so that a joined string shows who ran and in which order. The last group adds downloads,
 * which also mark when they ask and when they are dropped unanswered.
 */
import {
  concat,
  finalize,
  lastValueFrom,
  map,
  NEVER,
  of,
  tap,
  throwError,
  timer,
  toArray,
  type Observable,
} from 'rxjs';
import { Velmor } from '../velmor';
import { VelmorEvent } from '../velmor-event';
import { TaskQueue, type Task, type TaskFailure } from './task-queue';
import { asking } from './transfer/download-table';

let ran: string[];
const task = (name: string, more: Partial<Task> = {}): Task => ({
  observe: of(name),
  // Drops the count that push returns: what a callback returns matters to the queue, and false
  // ends the run.
  callback: (it) => void ran.push(it),
  ...more,
});
const broken = (more: Partial<Task> = {}): Task => ({ observe: throwError(() => 'offline'), ...more });
/**
 * Collects the reports until the run completes, and rejects with the run's error. Thanks to
 * toArray an empty queue gives an empty list, where lastValueFrom alone would reject.
 */
const progress = (queue: TaskQueue) =>
  lastValueFrom(queue.create().pipe(toArray())).then((all) => all.map((it) => [it.index, it.length, it.percent]));

beforeEach(() => {
  new VelmorEvent();
  Velmor.events.un('task:run:error');
  ran = [];
});

// Each report holds index, length and percent, rounded down: 1 of 3 gives 33. The percent does not
// fall when tasks are added: 2 of 5 would be 40, but it stays at the 50 already reached.
it.each<[string, Task[], number[][], string]>([
  ['nothing', [], [], ''],
  [
    'three tasks',
    [task('a'), task('b'), task('c')],
    [
      [0, 3, 0],
      [1, 3, 33],
      [2, 3, 66],
    ],
    'abc',
  ],
  [
    'the same task twice',
    [task('a', { id: '1' }), task('b', { id: '1' })],
    [
      [0, 2, 0],
      [1, 2, 50],
    ],
    'a',
  ],
  [
    'a failure to be passed over',
    [broken({ onErrorResumeNext: true }), task('b')],
    [
      [0, 2, 0],
      [1, 2, 50],
    ],
    'b',
  ],
  [
    'tasks that a task adds',
    [task('a'), { observe: of(0), callback: (_, queue) => queue.append([task('c'), task('d'), task('e')]) }],
    [
      [0, 2, 0],
      [1, 2, 50],
      [2, 5, 50],
      [3, 5, 60],
      [4, 5, 80],
    ],
    'acde',
  ],
  [
    'tasks for which another has kept room',
    [
      task('a'),
      {
        observe: of(0),
        // The shares 1, 4 and 1 make 6. The added tasks use up the 4 as 1 + 1 + 2, so the total
        // holds: 16 after a, still 16 after this task, 33 after b, 50 after c, 66 after d.
        callback: (_, queue) => queue.append([task('c'), task('d'), task('e', { share: 2 })]),
        share: 4,
      },
      task('b'),
    ],
    [
      [0, 3, 0],
      [1, 3, 16],
      [2, 6, 16],
      [3, 6, 33],
      [4, 6, 50],
      [5, 6, 66],
    ],
    'abcde',
  ],
])('runs %s', async (_, tasks, expected, order) => {
  const queue = new TaskQueue();
  queue.append(tasks);
  expect(await progress(queue)).toEqual(expected);
  expect(ran.join('')).toBe(order);
});

it('puts tasks at the head, turned round or in their own order', async () => {
  const queue = new TaskQueue();
  queue.append(task('c'));
  // These come out turned round, as b a c; the next call puts 1 2 before them as given.
  queue.insert([task('a'), task('b')]);
  queue.insertInOrder([task('1'), task('2')]);
  await progress(queue);
  expect(ran.join('')).toBe('12bac');
});

// The last column is the error that ends the run, or 'ended' when it goes on to the next task. A
// callback's no ends it with undefined, even where onErrorResumeNext is set.
it.each<[string, Task, ((failure: TaskFailure) => void) | null, unknown]>([
  ['a failure that nobody decides', broken(), null, 'offline'],
  ['a listener that only looks', broken(), () => undefined, 'offline'],
  ['a listener that stops the run later', broken(), (it) => decide(it, true), 'offline'],
  ['a listener that skips the task later', broken(), (it) => decide(it, false), 'ended'],
  ['a callback that says no', task('', { callback: () => false, onErrorResumeNext: true }), null, undefined],
  [
    'a callback that breaks',
    task('', {
      callback: () => {
        throw 'bug';
      },
    }),
    null,
    'bug',
  ],
  [
    'a callback that says no to unfinished work',
    { observe: concat(of(1), NEVER), callback: () => false },
    null,
    undefined,
  ],
])('ends or goes on after %s', async (_, first, listener, outcome) => {
  if (listener) Velmor.events.on('task:run:error', listener, listener);
  const queue = new TaskQueue();
  queue.append([first, task('next')]);
  // Completion gets a word of its own, since undefined already stands for a callback's no.
  expect(
    await progress(queue).then(
      () => 'ended',
      (error) => error,
    ),
  ).toBe(outcome);
  expect(ran).toEqual(outcome === 'ended' ? ['next'] : []);
});

function decide(failure: TaskFailure, stop: boolean): void {
  // Set before the listener returns, to announce a later answer. The listener that leaves it unset
  // sees the run end with the error.
  failure.callbacked = true;
  setTimeout(() => failure.callback(stop));
}

describe('downloads that follow one another', () => {
  /** Tells when it asks, when its answer is kept, and when nobody waits for it any more. */
  function download(name: string, answer: Observable<unknown[]> = of([]), more: Partial<Task> = {}): Task {
    // finalize also runs after an answer or an error; this keeps the dash for a download dropped
    // before either.
    let isOver = false;
    const { turn, observe } = asking(() => {
      ran.push(`${name}?`);
      const ended = () => (isOver = true);
      return answer.pipe(
        tap({ next: ended, error: ended }),
        finalize(() => isOver || ran.push(`${name}-`)),
      );
    });
    // The bare name is marked when the queue takes the answer in its turn, which may be long after
    // the answer came.
    return { turn, observe: observe.pipe(tap(() => ran.push(name))), ...more };
  }
  const after = (time: number) => timer(time).pipe(map(() => []));
  const inserting = (task: Task): Partial<Task> => ({ callback: (_, queue) => queue.insert(task) });

  // In the first row a answers last, after 16 ms, and h needs only 2, yet they are kept from a to
  // h. Six are asked at the start, so g has to wait until a is kept.
  it.each<[string, Task[], string]>([
    [
      'ask six at a time, and keep their order whoever answers first',
      [...'abcdefgh'].map((name, place) => download(name, after(16 - 2 * place))),
      'a? b? c? d? e? f? a g? b h? c d e f g h',
    ],
    [
      'ask after what is sent before them',
      [download('a'), task('sent'), download('b', after(5)), download('c')],
      'a? a sent b? c? b c',
    ],
    [
      'ask anew after what is sent meanwhile',
      [download('a', after(5), inserting(task('sent'))), download('b', NEVER), download('c')],
      'a? b? c? a b- sent b? c?',
    ],
    [
      'never ask twice',
      [download('a', after(5), { id: '1' }), download('b', of([]), { id: '1' }), download('c')],
      'a? c? a c',
    ],
    [
      'fail in their turn, and end those behind them',
      [
        download('a', after(5)),
        download(
          'b',
          throwError(() => 'offline'),
        ),
        download('c', NEVER),
      ],
      'a? b? c? a offline c-',
    ],
    [
      'are passed over in their turn',
      [
        download('a', after(5)),
        download(
          'b',
          throwError(() => 'offline'),
          { onErrorResumeNext: true },
        ),
        download('c'),
      ],
      'a? b? c? a c',
    ],
    [
      'end with a callback that says no',
      [download('a', after(5), { callback: () => false }), download('b', NEVER)],
      'a? b? a undefined b-',
    ],
  ])('%s', async (_, tasks, expected) => {
    const queue = new TaskQueue();
    queue.append(tasks);
    // Some rows hold a download that never answers, so the run can't be awaited to its end. An
    // error joins the marks as text, a callback's no as "undefined".
    queue.create().subscribe({ error: (error) => ran.push(String(error)) });
    await vi.waitFor(() => expect(ran.join(' ')).toBe(expected));
    // Longer than the slowest answer of 16 ms, so that a surplus mark, such as a second asking,
    // still shows up in the check below.
    await new Promise((resolve) => setTimeout(resolve, 20));
    expect(ran.join(' ')).toBe(expected);
  });
});

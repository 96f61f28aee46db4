import { inject } from '@angular/core';
import { AsyncSubject, EMPTY, defer, lastValueFrom, type Observable, type ObservableInput } from 'rxjs';
import { isUnanswered } from '@app/api/refusal';
import { Dialogs } from '@app/core/dialogs';
import { Velmor } from '@app/core/velmor';

/**
 * Does its work unless a step of that name got through in an earlier try, and yields its answer. Where the user can
 * change what a step sends between two tries, let the name tell what it sends: `photo ${photo.id}`. A record that the
 * server numbers itself would be there twice when only its answer got lost: `find` looks for it before a further try.
 */
export type Step = <Answer>(
  name: string,
  work: () => ObservableInput<Answer>,
  find?: () => ObservableInput<Answer | false | undefined>,
) => Promise<Answer>;

export interface SendingTexts {
  /** Beside the busy indicator. */
  busy?: string;
  /** Said after the last step. */
  done?: string;
  /** The reason follows it; without it that is all. A function tells what is said, or has told the user itself. */
  failed?: string | ((failure: any) => string | void);
}

/** Sends what a page has to send: once at a time, and to its end even when the page goes. */
export class Sender {
  isBusy = false;

  private readonly passed = new Map<string, unknown>();
  private readonly unanswered = new Set<string>();

  constructor(private readonly dialogs: Pick<Dialogs, 'showLoading' | 'toast'>) {}

  /** Starts at once. Yields once when all got through; just completes after a failure, and for a second tap. */
  run<Result>(work: (step: Step) => ObservableInput<Result>, texts: SendingTexts = {}): Observable<Result> {
    if (this.isBusy) return EMPTY;
    this.isBusy = true;
    const hide = this.dialogs.showLoading(texts.busy);
    const outcome = new AsyncSubject<Result>();
    const end = () => {
      this.isBusy = false;
      hide();
    };
    endOf(() => work(this.step))
      .then(
        (result) => {
          end();
          this.startOver();
          if (texts.done) this.dialogs.toast(texts.done);
          outcome.next(result);
        },
        Velmor.error((failure) => {
          end();
          const { failed = failureText(failure, '提交失败') } = texts;
          const text = typeof failed === 'string' ? withReason(failed, failure) : failed(failure);
          if (text) this.dialogs.toast(text);
        }),
      )
      .finally(() => outcome.complete());
    return outcome;
  }

  /** Forgets the steps that got through: the next try is about something else. */
  startOver(): void {
    this.passed.clear();
    this.unanswered.clear();
  }

  private readonly step: Step = async (name, work, find) => {
    if (!this.passed.has(name)) {
      const found = find && this.unanswered.has(name) && (await endOf(find));
      const sent = async () => {
        try {
          return await endOf(work);
        } catch (failure) {
          if (isUnanswered(failure)) this.unanswered.add(name);
          throw failure;
        }
      };
      this.passed.set(name, found || (await sent()));
    }
    return this.passed.get(name) as any;
  };
}

/** A field of a page, one for each thing that it sends in steps: `readonly sending = sender()`. */
export function sender(): Sender {
  return new Sender(inject(Dialogs));
}

/** What the server, or a step that threw, has to tell the user. The texts of program errors are not for him. */
export function failureText(failure: any, otherwise: string): string {
  const text = typeof failure === 'string' ? failure : failure?.message || failure?.msg;
  return typeof text === 'string' && /\p{Script=Han}/u.test(text) ? text : otherwise;
}

/** What failed, and why where that is known: "保存失败：该任务已关闭". */
export function withReason(text: string, failure: any): string {
  const reason = failureText(failure, causeOf(failure));
  if (!reason || text.includes(reason)) return text;
  return `${text}${/[！!]$/.test(text) ? '' : '：'}${reason}`;
}

/** What fails without a text for the user. */
function causeOf(failure: any): string {
  if (failure?.status === 0) return '连不上服务器，请检查网络';
  return failure?.name === 'QuotaExceededError' ? '手机存储空间不足' : '';
}

function endOf<Answer>(work: () => ObservableInput<Answer>): Promise<Answer> {
  return lastValueFrom(defer(work), { defaultValue: undefined as Answer });
}

import { inject } from '@angular/core';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';

/** What a user types on a page before he sends it; a field of the page. The header's arrow asks before it is lost. */
export class UnsentWords {
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private kept?: string;

  constructor(private readonly typed: () => unknown) {}

  /** These words are stored, or were there from the start: to leave costs what differs from them. */
  keep(words = this.typed()): void {
    this.kept = textOf(words);
  }

  leave(): void {
    if (textOf(this.typed()) === this.kept) return this.nav.close();
    this.dialogs
      .confirm('所填内容尚未提交，是否放弃？', { ok: '放弃', isDestructive: true })
      .subscribe(() => this.nav.close());
  }
}

/** Of one text or of a record; an empty field counts as none. */
function textOf(words: unknown): string | undefined {
  return JSON.stringify(words, (_, value) => value || undefined);
}

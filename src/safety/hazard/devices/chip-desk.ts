import { concatMap, finalize, type Observable, type Subscription } from 'rxjs';
import type { SafetyDevice } from '@app/api/v2/safety/safety-patrol.model';
import type { Dialogs } from '@app/core/dialogs';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { chipReads, hasChipReader, readsChipsUnasked, type ChipRead } from '@app/platform/chip-reader';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import type { FoundDevice } from '../store/local-danger';

/** What a page does with a chip. Each stream ends when its prompt or page has closed. */
export interface ChipHost {
  find(chipId: string): Observable<FoundDevice>;
  /** The server knows the chip. */
  known(device: SafetyDevice): Observable<unknown>;
  /** `item` is the binding that the chip has on the phone. */
  bind(chipId: string, item?: SafetyDevice): Observable<unknown>;
}

/** Takes the chips that are read on a page, one at a time, and asks what is to become of each. */
export class ChipDesk {
  /** A look-up runs, or what it has opened is still there: further reads are dropped. */
  isDoing = false;

  private listening?: Subscription;

  constructor(
    private readonly dialogs: Pick<Dialogs, 'confirm' | 'prompt'>,
    private readonly host: ChipHost,
  ) {}

  /** For the time in which the page is shown. A reader that is switched off is told of only when it is asked for. */
  open(): void {
    if (readsChipsUnasked()) this.listen(() => undefined);
  }

  close(): void {
    this.listening?.unsubscribe();
  }

  /** The user wants to read a chip. Without a reader, as in a browser, he types its number. */
  ask(): void {
    if (hasChipReader()) {
      toast('请将手机靠近芯片');
      return this.listen(() => toast('无法读取芯片，请确认手机已开启NFC'));
    }
    this.dialogs
      .prompt<{ chip: string }>([{ name: 'chip', placeholder: '请输入芯片编号' }], { header: '读取芯片' })
      .subscribe(({ chip }) => this.take({ string: chip.trim() }));
  }

  take({ string: chipId }: ChipRead): void {
    if (this.isDoing || !chipId) return;
    this.isDoing = true;
    this.host
      .find(chipId)
      .pipe(
        concatMap((found) => {
          if (!found) return this.offerBinding(chipId);
          return 'new' in found ? this.offerRebinding(chipId, found.r) : this.host.known(found);
        }),
        finalize(() => (this.isDoing = false)),
      )
      .subscribe({ error: notLoaded() });
  }

  offerRebinding(chipId: string, item?: SafetyDevice): Observable<unknown> {
    return this.dialogs
      .confirm('已绑定，是否需要重新绑定', { ok: '是', cancel: '否' })
      .pipe(concatMap(() => this.host.bind(chipId, item)));
  }

  private offerBinding(chipId: string): Observable<unknown> {
    return this.dialogs.confirm('未绑定设备，是否需要绑定设备').pipe(concatMap(() => this.host.bind(chipId)));
  }

  private listen(failed: () => void): void {
    this.close();
    this.listening = chipReads().subscribe({ next: (read) => this.take(read), error: Velmor.error(failed) });
  }
}

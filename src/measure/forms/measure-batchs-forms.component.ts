import { Component, ElementRef, EventEmitter, Input, Output, inject, type OnChanges } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { concatMap, defaultIfEmpty, firstValueFrom, of, type Observable } from 'rxjs';
import type { LibraryExtendField, LibraryValueRecord, MatterRecord } from '@app/api/v2/checks/batch.model';
import { LibraryFlag } from '@app/api/v2/checks/library.model';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { Dialogs } from '@app/core/dialogs';
import { notSaved } from '@app/core/local/local-table';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { isFilled } from '@app/core/local/modules/measured-matter';
import { copyRecord } from '@app/core/local/storage/copy-record';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { typeKey } from '@app/widgets/keyboard/keyboard-text';
import { KeyboardComponent } from '@app/widgets/keyboard/keyboard.component';
import { loader } from '@app/widgets/loading/loader';
import { failureText, sender } from '@app/widgets/sender';
import { pileSubject, type EnteredForm } from '../points/bind-lib-extend';
import type { BatchSelection } from '../select/batch-selection.model';
import { FormField } from './form-field.component';
import { chooseOption, computeFields, fieldsFor, isPileType, readBound, writeBound } from './form-fields';
import { ProcessStepRow } from './process-step-row.component';
import { ProcessSteps, type ProcessStep } from './process-steps';

/** The keypad stays so long after a tap beside it: what was tapped must not move away under the finger. */
const CLOSING_DELAY = 200;
/** From this field on, the one that is typed is lifted so far above the keypad. */
const FIRST_LIFTED = 6;
const LIFT = 140;

/** The form of one point, such as a pile: its fields, and the photos of its steps. It covers its work area. */
@Component({
  selector: 'measure-batchs-forms',
  imports: [FormField, IonButton, KeyboardComponent, ProcessStepRow],
  templateUrl: './measure-batchs-forms.component.html',
  styleUrl: './measure-batchs-forms.component.css',
  host: { '(document:click)': 'touched($event)', '(document:touchstart)': 'touched($event)' },
})
export class MeasureBatchsForms implements OnChanges {
  @Input({ required: true }) local!: LocalMeasure;
  @Input() data?: BatchSelection | null;
  /** The form has been saved. */
  @Output() readonly onChanged = new EventEmitter<void>();

  /** The fields and the steps of the point's pile type. */
  acceptanceForms: LibraryExtendField[] = [];
  targets: ProcessStep[] = [];
  /** The fields through which the confirm key leads, and the one that is being typed. */
  allInputs: LibraryExtendField[] = [];
  currentVal?: LibraryExtendField;

  protected readonly LibraryFlag = LibraryFlag;
  private readonly dialogs = inject(Dialogs);
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private readonly saving = sender();
  private readonly uploaded = loader(() => this.steps.markUploaded());
  private readonly changes = new UnsavedChanges(() => this.local.files);
  private steps!: ProcessSteps;
  /** What the form said when it was opened; nothing where the pile has never been saved. */
  private opened?: EnteredForm;
  private closing?: ReturnType<typeof setTimeout>;

  ngOnChanges(): void {
    if (this.data) this.initEvent();
  }

  get entered(): EnteredForm {
    const { aliasName, fields } = this.data!.libExtend!;
    return { aliasName, fields };
  }

  set entered(entered: EnteredForm) {
    Object.assign(this.data!.libExtend!, entered);
  }

  get showKeyborad(): boolean {
    return !!this.currentVal;
  }

  get isPileRegion(): boolean {
    return this.data?.event.region.regionType === RegionType.Pile;
  }

  hasFlag(bit: number): boolean {
    return !!((this.data?.event.library.flags ?? 0) & bit);
  }

  initEvent(): void {
    const form = this.data!.libExtend;
    this.steps = new ProcessSteps(this.local, this.data!);
    this.currentVal = undefined;
    const isSaved = form && (isFilled(form) || this.steps.isBegun);
    this.opened = isSaved ? copyRecord(this.entered) : undefined;
    if (form) readBound(form, fieldsFor(form, this.local.formType));
    this.narrow();
    if (form && !form.online && this.keepEntered()) this.narrow();
    this.uploaded.load();
  }

  /** Opens the keypad on a field. */
  showborad(field: LibraryExtendField, event?: Event): void {
    if (field.bind || this.data?.libExtend?.online || !this.allInputs.length) return;
    event?.stopPropagation();
    clearTimeout(this.closing);
    this.currentVal = field;
    this.goTo();
  }

  onKey(key: string | null): void {
    const field = this.currentVal;
    if (!field) return;
    if (key === null) {
      this.currentVal = this.allInputs.slice(this.allInputs.indexOf(field) + 1).find(({ bind }) => !bind);
      return this.goTo();
    }
    field.value = typeKey(String(field.value ?? ''), key, false, { replacesLoneMinus: true });
    computeFields(this.acceptanceForms);
  }

  /** Brings the field that is typed into sight, once the keypad has taken its room. */
  goTo(): void {
    setTimeout(() => {
      const index = this.acceptanceForms.indexOf(this.currentVal!);
      const row = this.element.querySelectorAll<HTMLElement>('form-field')[index];
      const area = row?.closest('.area');
      if (!area) return;
      if (index < FIRST_LIFTED) row.scrollIntoView({ block: 'nearest' });
      else area.scrollTo({ top: row.offsetTop - area.clientHeight + LIFT, behavior: 'smooth' });
    });
  }

  /** Offers the options of a field. A pile type that has been saved stays. */
  selected(field: LibraryExtendField): void {
    chooseOption(this.dialogs, field).subscribe((value) => {
      if (isPileType(field) && this.data?.libExtend?.aliasName) return;
      field.value = value;
      this.narrow();
      this.steps.withdraw(this.targets);
    });
  }

  /** What a computed field shows. */
  calc(field: LibraryExtendField): number {
    return Number(field.value ?? 0);
  }

  imagesLength(count: number, target: ProcessStep): void {
    this.steps.count(target, count);
  }

  toggleSH(target: ProcessStep): void {
    target.ts = target.ts === 'false' ? 'true' : 'false';
  }

  btnSave(): void {
    const pileType = this.acceptanceForms.find(isPileType);
    if (this.isPileRegion && pileType && !pileType.value) return toast('请选择桩基类型');
    this.save().subscribe((isSaved) => {
      if (!isSaved) return;
      this.onChanged.emit();
      this.local.config.forms = false;
    });
  }

  /** Yields false when the user declines, or the phone has no room. */
  save(): Observable<boolean> {
    const short = this.targets.find(({ piclength, result }) => piclength && !result);
    const warning = `"${short?.name}" 已录入照片但未达要求，上传后将丢失照片，确定保存吗？`;
    return (short ? this.dialogs.confirm(warning, { header: '温馨提示' }) : of(true)).pipe(
      concatMap(() =>
        this.saving.run(() => this.changes.keptBy(() => this.store()), {
          failed: (failure) => failureText(failure, '未能保存到手机，请检查存储空间'),
        }),
      ),
      defaultIfEmpty(false),
    );
  }

  /** A pile that was never saved leaves nothing behind, and the form of another says what it did before. */
  cancel(): void {
    const data = this.data!;
    const { libExtend: form, marker } = data;
    this.local.config.forms = false;
    if (!form || form.online) return;
    if (this.opened) {
      this.entered = this.opened;
      return;
    }

    const pileType = form.fields?.find(isPileType);
    if (pileType) pileType.value = '';
    // A type that was chosen by mistake is asked for again.
    if (marker) marker.tag.extend = undefined;
    this.steps.withdraw();
    const entry = this.libraryEntry();
    if (entry) entry.libraryExtends = entry.libraryExtends?.filter((other) => other !== form);
    data.libExtend = undefined;
    this.local.matters.addOrUpdate(this.prunedMatter()).subscribe({ error: notSaved() });
  }

  protected touched({ target }: Event): void {
    if (!this.currentVal || (target as Element).closest?.('.pile-input, keyboard')) return;
    clearTimeout(this.closing);
    this.closing = setTimeout(() => (this.currentVal = undefined), CLOSING_DELAY);
  }

  /** The photos of the steps stay when the fields are given up: they are there when the pile is chosen again. */
  private keepEntered(): boolean {
    const { matter } = this.data!;
    return this.changes.keep(this, 'entered', {
      of: pileSubject(this.data!, this.steps.pointId),
      isNew: false,
      group: () => matter.id,
    });
  }

  private narrow(): void {
    const form = this.data!.libExtend;
    const { formType } = this.local;
    const pileType = String(fieldsFor(form, formType).find(isPileType)?.value ?? '');
    this.acceptanceForms = fieldsFor(form, formType, pileType);
    this.allInputs = this.acceptanceForms.filter(({ type, formula }) => type === 'number' && !formula);
    this.targets = this.steps.ofType(pileType);
    computeFields(this.acceptanceForms);
  }

  private async store(): Promise<boolean> {
    await this.local.checkDeletion(this.steps.undone);
    const { libExtend: form, marker } = this.data!;
    if (form?.finishedRate && marker) marker.tag.finishedRate = form.finishedRate;
    if (marker) Velmor.events.emit('measure:batchs:map:rate', {});
    if (form) writeBound(form, this.acceptanceForms);

    this.steps.complete(this.targets);
    const entry = this.libraryEntry();
    for (const { value } of this.targets) if (!entry?.targets.includes(value)) entry?.targets.push(value);
    if (this.local.config.saveBatchsAndMatter)
      await firstValueFrom(this.local.matters.addOrUpdate(this.prunedMatter()));
    return true;
  }

  /** That of the region that was chosen first: the selection's own region may be a pile by now. */
  private libraryEntry(): LibraryValueRecord | undefined {
    const { event, matter, targetValues } = this.data!;
    const regionId = targetValues[0]?.regionId ?? matter.regionId;
    return matter.libraries.find((one) => one.libraryId === event.library.id && one.regionId === regionId);
  }

  /** Without the shown steps that have no point. The shared matter keeps them: other panels go on writing into them. */
  private prunedMatter(): MatterRecord {
    const { matter } = this.data!;
    const empty = new Set(this.targets.map(({ value }) => value).filter(({ values }) => !values.length));
    const libraries = matter.libraries.map((one) => ({
      ...one,
      targets: one.targets.filter((value) => !empty.has(value)),
    }));
    return { ...matter, libraries };
  }
}

/*
 * Shows one of several enforcement documents, told apart by the type of the item that led here.
 * `fetch` reads the document and, while it still waits to be signed for, runs the delivery check
 * before letting it through. The title and the time limit depend on the item, so they are known
 * before the document has loaded; the expiry date and printing depend on the document.
 */
import { DatePipe } from '@angular/common';
import { Component } from '@angular/core';
import { concatMap, map, of, tap, type Observable } from 'rxjs';
import { documentTitles } from '@app/api/station/document-titles';
import { EnforcementDocType } from '@app/api/v2/messages/approval.model';
import { DocumentStatus, type EnforcementDocument } from '@app/api/v2/safety/enforcement.model';
import { deliveryCheck } from '../delivery/delivery-check';
import { SignBlock } from '../sign-off/sign-block.component';
import { documentSignOff } from '../sign-off/sign-off-variants';
import { found, SignedPage } from '../sign-off/signed-page';
import { DocumentClosureApi } from '../station/document-closure-api';
import { expireDate } from '../station/expire-date';
import { printer } from '../station/printer';
import { PaperField } from './paper-field.component';

const { PenaltyPoints, InspectionOpinion } = EnforcementDocType;

/** The types of people lie between these two, the types of units below them. */
const PERSON = { above: 32, below: 16384 };

/** A notice to rectify, an order to stop work, or a notice of penalty points. */
@Component({
  selector: 'law-enforcement-doc',
  imports: [DatePipe, PaperField, SignBlock],
  templateUrl: './law-enforcement-doc.page.html',
})
export default class LawEnforcementDocPage extends SignedPage<EnforcementDocument> {
  protected readonly variant = documentSignOff;
  protected readonly person = PERSON;
  private readonly printPaper = printer();
  private readonly checkDelivery = deliveryCheck();

  /** The title. */
  get heards(): string {
    // A type that has no title gives an empty string instead of undefined.
    return documentTitles[this.item.type] ?? '';
  }

  get hasTimeLimit(): boolean {
    return this.item.type !== PenaltyPoints;
  }

  /**
   * Until the document has loaded, `expireDate` gets undefined for both the issue time and the
   * limit.
   */
  getExpireDate(): string {
    return expireDate(this.paper.value?.issueTime, this.paper.value?.timeLimit);
  }

  print(): void {
    this.printPaper(this.server, 'document', this.paper.value!.id);
  }

  /**
   * A document in any other status skips the check and leaves `autograph` as it was.
   * `of(document)` keeps both branches observables, as `concatMap` requires.
   */
  protected fetch(): Observable<EnforcementDocument> {
    return new DocumentClosureApi(this.server).document(this.item.bid).pipe(
      map(found),
      concatMap((document) => (document.status === DocumentStatus.ToSignFor ? this.checked(document) : of(document))),
    );
  }

  private checked(document: EnforcementDocument): Observable<EnforcementDocument> {
    const { item, engSource } = this;
    // For penalty points and inspection opinions the unit type is taken from the item, for the
    // other types from the document. The type tested is the item's in both cases. `sourceId` and
    // `status` come from the document whatever the type.
    const { unitType } = item.type === PenaltyPoints || item.type === InspectionOpinion ? item : document;
    const { sourceId, status } = document;
    return this.checkDelivery({
      unitType,
      sourceId,
      missing: '本单位暂未上传执法文书电子送达确认书,请先发起执法文书电子送达确认书后再电子签收。',
      form: { type: status, kfitem: { ...item, unitType, sourceId }, engSource },
      leavesUnderReview: true,
    }).pipe(
      tap((isBlocked) => (this.autograph = isBlocked)),
      map(() => document),
    );
  }
}

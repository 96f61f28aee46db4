import { Directive, Input, type OnInit } from '@angular/core';
import {
  CheckType,
  LineState,
  MaterialResult,
  type ApproachDetail,
  type MaterialAcceptanceRecord,
  type MaterialAcceptanceRow,
} from '@app/api/v2/materials/material.model';
import type { LocalMaterial } from '../store/local-material';
import { materialRole, PHOTO_SOURCES, type MaterialRole } from '../store/material-config';
import { lineGroup, type LinePhotos } from '../store/photo-groups';
import { photoNote } from '../store/photo-note';
import { handlings, linesOf } from '../store/result-rules';

const { Pass, Fail, TestPending, Testing, Reported } = MaterialResult;

/** What a check can find. */
export interface Verdict {
  text: string;
  state: number;
  result: number;
}

const VERDICTS: Verdict[] = [
  { text: '合格', state: LineState.Passed, result: Pass },
  { text: '不合格', state: LineState.Failed, result: Fail },
];

/** The results of a record's lines as the user's role records them, in place. It checks nothing and saves nothing. */
@Directive()
export abstract class ResultLines implements OnInit {
  @Input({ required: true }) data!: MaterialAcceptanceRecord;
  /** The record was entered on this phone. */
  @Input({ required: true }) isAdd!: boolean;
  @Input({ required: true }) local!: LocalMaterial;

  /** None for a user whom the configuration gives no part. */
  role?: MaterialRole;
  remark = '';
  sourceType = PHOTO_SOURCES;

  readonly firstVerdicts = [...VERDICTS, { text: '送检', state: LineState.Tested, result: TestPending }];
  readonly testVerdicts = VERDICTS;

  protected readonly CheckType = CheckType;
  /** What each line had come to under each of its verdicts: its handling, or that its sample is under test. */
  private readonly outcomes = new Map<string, number>();
  protected readonly timeLabel?: string;

  ngOnInit(): void {
    const { config } = this.local;
    this.role = materialRole(config);
    this.remark = photoNote(this.data.regionName, this.timeLabel);
    this.sourceType = config.sourceType || PHOTO_SOURCES;
    if (this.role) takeFindings(this.data, this.role);
  }

  resultOf(line: ApproachDetail): number {
    return Number(line[this.role!.own.status]);
  }

  setResult(line: ApproachDetail, result: number): void {
    line[this.role!.own.status] = result;
  }

  /** A verdict that is given again after another finds the line as it had left it; given twice, it takes a handling back. */
  choseType(line: ApproachDetail, checkType: number, { state, result }: Verdict): void {
    const key = () => `${line.id} ${line.checkType} ${line.state}`;
    const [before, current] = [key(), this.resultOf(line)];
    this.outcomes.set(before, current);
    Object.assign(line, { checkType, state });
    const isTakenBack = key() === before && handlings[current];
    this.setResult(line, (!isTakenBack && this.outcomes.get(key())) || result);
  }

  /** Told the photos of the sample. */
  handleImg(images: unknown[], line: ApproachDetail): void {
    this.follow(line, images, TestPending, Testing);
  }

  /** Told the photos of the test report. */
  inspection(images: unknown[], line: ApproachDetail): void {
    this.follow(line, images, Testing, Reported);
  }

  group(kind: LinePhotos, row: MaterialAcceptanceRow, line: ApproachDetail, role: number | '' = this.role!.own.type) {
    return lineGroup(kind, this.data.id, row.id, line.id, role);
  }

  /** A widget may tell of its photos after the user has given a verdict. */
  private follow(line: ApproachDetail, images: unknown[], without: number, withPhotos: number): void {
    if ([without, withPhotos].includes(this.resultOf(line))) this.setResult(line, images.length ? withPhotos : without);
  }
}

/** What the user's party begins with. */
export function takeFindings(record: MaterialAcceptanceRecord, { accepts, own, acceptor }: MaterialRole): void {
  for (const line of linesOf(record)) {
    // Another party begins with what the acceptor has found.
    if (!accepts && !line[own.status]) {
      line[own.status] = line[acceptor.status];
      line[own.remark] ||= line[acceptor.remark];
    }
    // The delivered quantity may have been lowered since.
    if (line.number && Number(line.receiveNumber) > Number(line.number)) line.receiveNumber = String(line.number);
  }
}

import { CheckType, LineState, MaterialResult, type ApproachDetail } from '@app/api/v2/materials/material.model';
import { handlings } from '../store/result-rules';

/** The acceptor enters a record, or takes a downloaded one further; another party views it and adds its own handling. */
export type ResultMode = 'entry' | 'review' | 'view';

/** A section that is left out has neither. */
type Access = 'edit' | 'read' | undefined;

export interface LineSections {
  sample: Access;
  /** The test report with its number. */
  report: Access;
  /** What is done with the line, with the photos and the note. */
  handling: Access;
}

const { Fail, TestPending, Testing } = MaterialResult;

/** What a line shows, and what of it the user may change. A review leaves open what was open at the download. */
export function lineSections(mode: ResultMode, line: ApproachDetail, result: number): LineSections {
  const isFailed = result === Fail || !!handlings[result] || Number(line.state) === LineState.Failed;
  const isRechecked = Number(line.checkType) === CheckType.AfterTest;
  const isTested = isRechecked || Number(line.state) === LineState.Tested;
  const access = (isShown: boolean, isOpen: boolean): Access => (isShown ? (isOpen ? 'edit' : 'read') : undefined);
  const pending = line.isHandleStatus;

  if (mode === 'entry') return { sample: access(isTested, true), report: undefined, handling: access(isFailed, true) };
  if (mode === 'view') return { sample: access(isTested, false), report: access(isTested, false), handling: 'edit' };
  return {
    sample: access(isTested || pending === TestPending || pending === Testing, pending === TestPending),
    report: access(isRechecked || pending === Testing, pending === Testing),
    handling: access(isFailed, pending === Fail || pending === Testing),
  };
}

/*
 * Joins the gallery entries of the safety features into one flat list. The feature modules are
 * imported statically, so loading this one evaluates them all.
 */
import checkTasks from './check-task/check-task.gallery';
import { educationEntries } from './education/education.gallery';
import { equipmentReportEntries } from './equipment-report/equipment-report.gallery';
import { equipmentEntries } from './equipment/equipment.gallery';
import { evaluationEntries } from './evaluation/evaluation.gallery';
import hazards from './hazard/hazard.gallery';
import { partAcceptanceEntries } from './part-acceptance/part-acceptance.gallery';
import patrols from './patrol/patrol.gallery';
import { scoringEntries } from './scoring/scoring.gallery';
import { selfExamEntries } from './self-exam/self-exam.gallery';
import sixPercent from './six-percent/six-percent.gallery';
import specialCheck from './special-check/special-check.gallery';
import { threeLevelEntries } from './three-level/three-level.gallery';

/**
 * Each spread unpacks a list, so the entries stand side by side and in this order. A list that is
 * imported but not spread here would not appear.
 */
export default [
  ...scoringEntries,
  ...evaluationEntries,
  ...checkTasks,
  ...hazards,
  ...patrols,
  ...sixPercent,
  ...specialCheck,
  ...educationEntries,
  ...threeLevelEntries,
  ...equipmentEntries,
  ...partAcceptanceEntries,
  ...equipmentReportEntries,
  ...selfExamEntries,
];

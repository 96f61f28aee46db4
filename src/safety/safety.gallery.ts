import checkTasks from './check-task/check-task-entries';
import hazards from './hazard/hazard-entries';
import patrols from './patrol/patrol-entries';
import { educationEntries } from './education/education.gallery';
import { equipmentEntries } from './equipment/equipment.gallery';
import { equipmentReportEntries } from './equipment-report/equipment-report.gallery';
import { partAcceptanceEntries } from './part-acceptance/part-acceptance.gallery';
import { selfExamEntries } from './self-exam/self-exam.gallery';
import { threeLevelEntries } from './three-level/three-level.gallery';
import { evaluationEntries } from './evaluation/evaluation.gallery';
import { scoringEntries } from './scoring/scoring.gallery';
import sixPercent from './six-percent/six-percent.gallery';
import specialCheck from './special-check/special-check.gallery';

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

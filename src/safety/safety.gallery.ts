import { educationEntries } from './education/education.gallery';
import { equipmentEntries } from './equipment/equipment.gallery';
import { equipmentReportEntries } from './equipment-report/equipment-report.gallery';
import { partAcceptanceEntries } from './part-acceptance/part-acceptance.gallery';
import { selfExamEntries } from './self-exam/self-exam.gallery';
import { threeLevelEntries } from './three-level/three-level.gallery';

export default [
  ...educationEntries,
  ...threeLevelEntries,
  ...equipmentEntries,
  ...partAcceptanceEntries,
  ...equipmentReportEntries,
  ...selfExamEntries,
];

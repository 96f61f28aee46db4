export const InstructionState = { Waiting: 1, Running: 2, Done: 4 } as const;

/** An important instruction (公告通知). */
export interface ImportantInstruction {
  id?: string;
  title: string;
  content?: string;
  responsePerson: string;
  /** "YYYY-MM-DD" */
  startTime: string;
  endTime: string;
  /** Account numbers joined by ",". */
  pushUsers?: string;
  /** `InstructionState`, as a number or its text. */
  state: string | number;
  type: number;
}

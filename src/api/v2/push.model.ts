export const MessageType = { Warning: 1, Notice: 2 } as const;

/** What becomes of the task behind a message. */
export const TaskStatus = { Disputed: 4, Read: 8 } as const;

export interface PushMessage {
  id: number | string;
  title: string;
  content: string;
  creationTime: string;
  checked: boolean | number;
  businessType?: string | number;
  status?: number;
  extrasContent: {
    MessageType?: number | string;
    BusinessType?: number | string;
    BatchType?: number | string;
    /** The id of the task behind the message. */
    taskId?: string;
  };
}

/** The task behind a warning or a notice. */
export interface MessageExtends {
  bodyFileGroup?: string;
  filesGroup?: string;
  processContent?: string;
  status?: number;
}

export const MessageType = { Warning: 1, Notice: 2, General: 4 } as const;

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
  title?: string;
  content?: string;
  creationTime?: string;
  engineeringName?: string;
  /** Of a warning: 1 is the gravest, 3 the least. */
  level?: number | string;
  eventType?: string;
  bodyFileGroup?: string;
  filesGroup?: string;
  processContent?: string;
  status?: number;
}

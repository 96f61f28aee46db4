import { EnforcementDocType as Type } from '../v2/messages/approval.model';

export const documentTitles: Record<number, string | undefined> = {
  [Type.Rectification]: '责令整改文书',
  [Type.StopWork]: '责令停工文书',
  [Type.PenaltyPoints]: '省厅记分通知书',
  [Type.InspectionOpinion]: '监督检查意见书',
  [Type.Resumption]: '复工通知书',
  [Type.DeliveryConfirmation]: '执法文书电子确认书',
  [Type.SupervisionResumed]: '恢复质量安全监督告知书',
  [Type.SuspensionProposed]: '拟中止质量安全监督告知书',
  [Type.SupervisionSuspended]: '中止质量安全监督告知书',
  [Type.SupervisionEnded]: '终止施工安全监督告知书',
};

/** By the type of a supervision notice's own record. */
export const noticeKinds: Record<number, { informtype: number; reasonLabel: string } | undefined> = {
  1: { informtype: Type.SupervisionResumed, reasonLabel: '恢复施工事由' },
  2: { informtype: Type.SuspensionProposed, reasonLabel: '拟中止监督事由' },
  4: { informtype: Type.SupervisionSuspended, reasonLabel: '中止监督事由' },
  8: { informtype: Type.SupervisionEnded, reasonLabel: '终止监督事由' },
};

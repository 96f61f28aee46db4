import { lastValueFrom } from 'rxjs';
import {
  DocumentStatus,
  LogType,
  type DocumentProblemLog,
  type EnforcementDocument,
} from '@app/api/v2/safety/enforcement.model';
import { isSent } from '@app/core/local/local-files';
import { failureText, type Step } from '@app/widgets/sender';
import { creator, type Actor } from '../station/actor';
import { DocumentClosureApi } from '../station/document-closure-api';
import { uploadGroups } from '../station/document-server-file-table';
import { signatureGroup } from '../station/file-groups';
import { nodeNameOf } from './closure-rules';
import type { LocalDocumentOff } from './local-document-off';

type Papers = Pick<DocumentProblemLog, 'correctiveWay' | 'describeInfo' | 'groupId' | 'rectifyImageGroupId'>;

/** Keeps the submission for the package's upload, tells the station of a rectification, and sends the document's files. */
export async function handIn(
  local: LocalDocumentOff,
  document: EnforcementDocument,
  papers: Papers,
  user: Actor,
  step: Step,
) {
  const { server, files } = local;
  const { creatorUserId, ...author } = creator(user);
  const status =
    document.status === DocumentStatus.ToSupply ? DocumentStatus.SuppliesToVerify : DocumentStatus.ToVerify;
  const nodeName = nodeNameOf(document.status);
  await lastValueFrom(
    local.saveSubmission({ documentId: document.id, type: LogType.Document, status, nodeName, ...author, ...papers }),
  );

  try {
    if (status === DocumentStatus.ToVerify) {
      const message = { ...messageOf(document), status, ...author, creatorUserId };
      await step('message', () => new DocumentClosureApi(server).post('SendDocCloseSMSNotification', message));
    }

    const groups = [papers.groupId, papers.rectifyImageGroupId, signatureGroup(document.id)];
    await lastValueFrom(uploadGroups(files, server, groups));
    await lastValueFrom(files.removeAll((file) => groups.includes(file.group) && isSent(file)));
  } catch (cause) {
    throw new Error(`${failureText(cause, '提交未完成')}，内容已保存在本机，请重试`, { cause });
  }
}

function messageOf(document: EnforcementDocument) {
  const { id, planId, code, type, unitId, unitName, unitType, unitTypeName } = document;
  const { engineeringId, engineeringName, issueTime, enforcementUsers, signUserPhone } = document;
  return {
    ...{ id, planId, code, type, unitId, unitName, unitType, unitTypeName },
    ...{ engineeringId, engineeringName, issueTime, enforcementUsers, signUserPhone },
    signUser: document.signatureName,
    signTime: document.signatureTime,
  };
}

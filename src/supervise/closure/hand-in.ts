/*
 * Turns a unit's answer to an enforcement document into a log row, and tells the station about
 * such a row once it is handed in. `submissionOf` builds the row without any request. `announce`
 * takes a finished row, posts a message if the row asks for a verification, then uploads three
 * groups of files and removes the local copies that have gone up.
 */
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

/**
 * The document's present status decides the one asked for: `ToSupply` becomes `SuppliesToVerify`,
 * and any other, such as `Returned`, becomes `ToVerify`.
 */
export function submissionOf({ id, status }: EnforcementDocument, papers: Papers, user: Actor): DocumentProblemLog {
  // The log row goes without `creatorUserId`; the message in `announce` keeps it.
  const { creatorUserId, ...author } = creator(user);
  return {
    documentId: id,
    type: LogType.Document,
    status: status === DocumentStatus.ToSupply ? DocumentStatus.SuppliesToVerify : DocumentStatus.ToVerify,
    nodeName: nodeNameOf(status),
    ...author,
    ...papers,
  };
}

/** Tells the station of a rectification, and sends the document's files. The submission itself waits on the phone. */
export async function announce(
  { server, files }: LocalDocumentOff,
  document: EnforcementDocument,
  { status, groupId, rectifyImageGroupId }: DocumentProblemLog,
  user: Actor,
  step: Step,
) {
  try {
    // Supplied papers have the status `SuppliesToVerify`, so for them only the files go up.
    if (status === DocumentStatus.ToVerify) {
      const message = { ...messageOf(document), status, ...creator(user) };
      await step('message', () => new DocumentClosureApi(server).post('SendDocCloseSMSNotification', message));
    }

    const groups = [groupId, rectifyImageGroupId, signatureGroup(document.id)];
    await lastValueFrom(uploadGroups(files, server, groups));
    // Runs only after the upload has succeeded. The `isSent` check keeps files of the same groups
    // that haven't gone up yet.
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

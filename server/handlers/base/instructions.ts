/*
 * Keeps a site's notices and passes them on as messages to the chosen people. Posting and changing
 * both end in `publish`, which stores the notice and then tells its readers. Each message carries
 * the notice's id as `taskId`, and deletion follows this link to remove the messages together with
 * the notice.
 */
import { randomUUID } from 'node:crypto';
import type { ImportantInstruction } from '../../../src/api/v2/messages/instruction.model';
import { MessageType } from '../../../src/api/v2/messages/push.model';
import { now } from '../../dates';
import { answers } from '../../handlers';
import { page } from '../../page';
import { Refusal } from '../../refusal';
import type { Site } from '../../site';
import { instructions } from '../../site/base/instructions';
import { messages, tell } from '../../site/base/messages';

export default answers({
  'safe.queryImportantInstruction': ({ SearchKey = '', State, Type, Skip, Limit }, { site }) => {
    // `State` and `Type` are bit masks, and a missing one becomes -1, which has all bits set.
    // `State` 3 finds the states 1 and 2.
    const found = site
      .get(instructions)
      .all(
        ({ title, state, type }) =>
          title.includes(SearchKey) && +state & Number(State || -1) && type & Number(Type || -1),
      );
    return page(found.reverse(), Skip, Limit);
  },

  'safe.postImportantInstruction': ({ body }, { site }) => publish(site, { ...body, id: randomUUID() }),

  'safe.putImportantInstruction': ({ id, body }, { site }) => {
    // Without this check, a change sent after the deletion would store the notice again.
    if (!site.get(instructions).find(id)) throw new Refusal(404, '该公告通知已被删除');
    return publish(site, { ...body, id });
  },

  'safe.deleteImportantInstruction': ({ ids }, { site }) => {
    const gone = ids.split(',');
    const notices = site.get(messages).all(({ extrasContent }) => gone.includes(extrasContent.taskId!));
    site.get(messages).delete(notices.map(({ id }) => id));
    site.get(instructions).delete(gone);
    return true;
  },
});

function publish(site: Site, instruction: ImportantInstruction): boolean {
  const { id, title, content, responsePerson, startTime, endTime, pushUsers } = instruction;
  site.get(instructions).put([instruction]);
  // The first ten characters of a time are its date. An empty content is filtered out below, so
  // that the text does not begin with a line break.
  const lines = [content, `责任人：${responsePerson}`, `时间：${startTime.slice(0, 10)} 至 ${endTime.slice(0, 10)}`];
  tell(
    site,
    { taskId: id!, kind: MessageType.Notice, title, content: lines.filter(Boolean).join('<br>'), creationTime: now() },
    pushUsers ? pushUsers.split(',').map(Number) : [],
  );
  return true;
}

/*
 * Lists the signed-in user's messages, marks them as read and deletes them. These handlers start
 * from `own`, so an id that belongs to somebody else is passed over without an error. Single ids
 * and lists take the same path through `named`. The extras of a task lie in a store of their own,
 * under the task's id.
 */
import type { Call } from '../../call';
import { answers } from '../../handlers';
import { page } from '../../page';
import { messages, messageTasks, type SentMessage } from '../../site/base/messages';

export default answers({
  'push.getMessages': ({ Checked, BusinessType, Skip, Limit }, call) => {
    const found = own(call).filter(
      ({ checked, businessType }) =>
        (!Checked || String(checked) === Checked) && (!BusinessType || businessType === BusinessType),
    );
    // Newest first: times in one zone-less format sort as text in the order of time.
    return page(
      found.sort((one, other) => other.creationTime.localeCompare(one.creationTime)),
      Skip,
      Limit,
    );
  },

  'push.getMessageExtendsById': ({ id = '' }, { site }) => site.get(messageTasks).get(id) ?? null,

  'push.patchMessageExtendsById': ({ id = '', body }, { site }) => {
    // For an unknown id the change goes into a throwaway object, and the other ids are still
    // handled.
    for (const one of id.split(',')) Object.assign(site.get(messageTasks).get(one) ?? {}, body);
    return true;
  },

  'push.checkMessage': ({ id }, call) => check(named([id], call)),
  'push.checkMessage_1': ({ body }, call) => check(named(body, call)),
  'dangerous.patchReaderMessage': ({ messageId, messageType }, call) =>
    check(
      messageId
        ? named([messageId], call)
        : own(call).filter(({ extrasContent }) => String(extrasContent.MessageType) === messageType),
    ),

  'push.deleteMessage': ({ id }, call) => remove([id], call),
  'push.deleteMessage_2': ({ body }, call) => remove(body, call),
});

/**
 * The handlers above may use this constant because they run only on a request, after the whole
 * module has loaded.
 */
const own = ({ site, user }: Call) => site.get(messages).all(({ userId }) => userId === user.id);

/**
 * Both sides become numbers, so an id from the address, '12', matches 12 from a body.
 */
const named = (ids: unknown[], call: Call) => own(call).filter(({ id }) => ids.map(Number).includes(Number(id)));

function check(found: SentMessage[]): boolean {
  for (const message of found) message.checked = true;
  return true;
}

function remove(ids: unknown[], call: Call): boolean {
  call.site.get(messages).delete(named(ids, call).map(({ id }) => id));
  return true;
}

/*
 * Lists, marks and deletes the site's messages, and reads or patches the task data kept beside
 * them. Marking and patching assign to the object that a lookup returns and pass over unknown ids.
 */
import { answers } from '../handlers';
import { page } from '../page';
import { messages, messageTasks } from '../site/messages';

export default answers({
  'push.getMessages': ({ Checked, BusinessType, Skip, Limit }, { site }) => {
    // The flag arrives as text: "false" finds what is not checked, an empty or absent value finds
    // both.
    const found = site
      .get(messages)
      .all(
        ({ checked, businessType }) =>
          (!Checked || String(checked) === Checked) && (!BusinessType || businessType === BusinessType),
      );
    return page(
      found.sort((one, other) => other.creationTime.localeCompare(one.creationTime)),
      Skip,
      Limit,
    );
  },

  'push.getMessageById': ({ id }, { site }) => site.get(messages).find(id),
  'push.getMessageExtendsById': ({ id = '' }, { site }) => site.get(messageTasks).get(id) ?? null,

  'push.patchMessageExtendsById': ({ id = '', body }, { site }) => {
    // Several ids may come joined by commas; for an unknown one the changes land on an empty
    // object that nobody keeps.
    for (const one of id.split(',')) Object.assign(site.get(messageTasks).get(one) ?? {}, body);
    return true;
  },

  'push.checkMessage': ({ id }, { site }) => check([id], site.get(messages)),
  'push.checkMessage_1': ({ body }, { site }) => check(body, site.get(messages)),

  'push.deleteMessage': ({ id }, { site }) => {
    site.get(messages).delete([id]);
    return true;
  },
  'push.deleteMessage_2': ({ body }, { site }) => {
    site.get(messages).delete(body);
    return true;
  },
});

function check(ids: unknown[], table: ReturnType<typeof messages>): boolean {
  for (const id of ids) Object.assign(table.find(id) ?? {}, { checked: true });
  return true;
}

import { loadNotices } from '@app/core/dialogs';
import { keepForms, readKeptForms } from '@app/core/local/kept-forms';
import { notSaved } from '@app/core/local/local-table';
import { registerModels } from '@app/core/local/models/register-models';
import { beforePages } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import '@app/theme/icons';

// What the businesses need and the login doesn't. Whatever leads to their pages imports this file.
registerModels();
beforePages(readKeptForms().catch(Velmor.error()));
document.addEventListener('visibilitychange', () => {
  if (document.hidden) keepForms().catch(notSaved());
});
loadNotices().catch(Velmor.error());

import { loadNotices } from '@app/core/dialogs';
import { dropAbandonedDrafts } from '@app/core/local/draft-photos';
import { registerModels } from '@app/core/local/models/register-models';
import { Velmor } from '@app/core/velmor';
import '@app/theme/icons';

// What the businesses need and the login doesn't. Whatever leads to their pages imports this file.
registerModels();
dropAbandonedDrafts().catch(Velmor.error());
loadNotices().catch(Velmor.error());

import { registerModels } from '@app/core/local/models/register-models';
import '@app/theme/icons';

// What the businesses need and the login doesn't. Whatever leads to their pages imports this file.
registerModels();

import type { ModalOptions } from '@app/core/navigator';

/** How the help cards are opened: over the page, and closed by a tap beside them. */
export const HELP_CARD: ModalOptions = { cssClass: 'see-through', backdropDismiss: true };

/*
 * Enter and leave share one 200 ms animation that moves the wrapper off to the right while it and
 * the backdrop fade; entering plays it in reverse.
 */
import type { AnimationBuilder } from '@ionic/core';
import { createAnimation } from '@ionic/core/components';

const EASING = 'cubic-bezier(0.47,0,0.745,0.715)';

/** The transitions "modal-slide-right-in" and "modal-slide-right-out". */
export const modalSlideRightIn: AnimationBuilder = (modal) => slide(modal, '1').direction('reverse');
export const modalSlideRightOut: AnimationBuilder = (modal) => slide(modal, '0.99');

function slide(modal: HTMLElement, opacity: string) {
  // Looks inside the shadow root, so the modal must have rendered both parts before its builder
  // runs.
  const part = (selector: string) => createAnimation().addElement(modal.shadowRoot!.querySelector(selector)!);
  return createAnimation()
    .duration(200)
    .easing(EASING)
    .addAnimation([
      part('ion-backdrop').fromTo('opacity', '0.4', '0'),
      part('.modal-wrapper').fromTo('transform', 'translateX(0px)', 'translateX(100%)').fromTo('opacity', opacity, '0'),
    ]);
}

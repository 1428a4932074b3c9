import { type Animation, createAnimation } from '@ionic/angular';

function slide(modal: HTMLElement): Animation {
  const away = document.dir === 'rtl' ? '-100%' : '100%';
  return createAnimation()
    .addElement(modal.shadowRoot!.querySelector('.modal-wrapper')!)
    .duration(300)
    .easing('cubic-bezier(0.32, 0.72, 0, 1)')
    .beforeStyles({ opacity: 1 })
    .fromTo('transform', `translateX(${away})`, 'translateX(0)');
}

/** A full-screen modal comes from the end of the line and goes back there. */
export const slideIn = slide;
export const slideOut = (modal: HTMLElement): Animation => slide(modal).direction('reverse');

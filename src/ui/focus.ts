/**
 * The keyboard always has a place. When the control that has the focus goes, with its row or its dialog, the nearest thing
 * around it that is still there takes the focus: the list, then the screen.
 */
type Place = readonly HTMLElement[];

/** Where the focus was when a dialog opened. */
const openedFrom = new WeakMap<Element, Place>();

let lastPlace: Place = [];

/** The element and all that it stands in, from the inside out; out of a dialog it goes on where that was opened. */
const placeOf = (element: HTMLElement): Place => {
  const place: HTMLElement[] = [];
  for (let around: HTMLElement | null = element; around; around = around.parentElement) {
    place.push(around);
    const before = openedFrom.get(around);
    if (before) return [...place, ...before];
  }
  return place;
};

const isNowhere = () => document.activeElement === document.body;

const goTo = (place: Place) => {
  for (const element of [...place, document.querySelector('main')]) {
    if (!isNowhere()) return;
    element?.focus();
  }
};

/** It went for good. One that is only inert belongs to a dialog that is closing. */
const isGone = (element: HTMLElement) =>
  !element.checkVisibility({ visibilityProperty: true }) || element.matches(':disabled');

export const rememberOpener = (dialog: Element) => openedFrom.set(dialog, lastPlace);

export const returnToOpener = (dialog: Element) => goTo(openedFrom.get(dialog) ?? []);

addEventListener('focusin', ({ target }) => {
  lastPlace = placeOf(target as HTMLElement);
});

addEventListener('focusout', ({ target, relatedTarget }) => {
  if (relatedTarget) return;
  const place = lastPlace;
  setTimeout(() => {
    if (isGone(target as HTMLElement)) goTo(place);
  });
});

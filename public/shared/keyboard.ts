/**
 * Tells the styles how much of the page the phone's keyboard covers, so that what is pressed next stays above it. Other
 * browsers than those of iPhones make the page smaller instead.
 */
export const watchKeyboard = () => {
  const view = window.visualViewport;
  const follow = () => {
    // A page that the player has zoomed into has no keyboard on it for all we know.
    const covered = view && view.scale < 1.05 ? Math.max(0, innerHeight - view.height - view.offsetTop) : 0;
    document.documentElement.style.setProperty('--keyboard', `${Math.round(covered)}px`);
  };
  view?.addEventListener('resize', () => {
    follow();
    document.activeElement?.scrollIntoView({ block: 'nearest' });
  });
  view?.addEventListener('scroll', follow);
};

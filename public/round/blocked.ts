import { find } from '../shared/find.ts';
import { showView } from '../shared/views.ts';

/** The end of the road for this load, with the ways that are left. */
export const showBlocked = (heading: string, text: string) => {
  find('blocked-heading').textContent = heading;
  find('blocked-text').textContent = text;
  showView('blocked');
};

/** Signing in is offered only where it leads somewhere. */
export const offerSignIn = (address: string) => {
  const link = find<HTMLAnchorElement>('sign-in');
  link.hidden = !address;
  if (address) link.href = address;
};

/*
 * Offers two more ways to help: a web site, opened through the core, and an email address that a
 * button copies. The outcome of the copying is told in a toast either way.
 */
import { Copy } from 'lucide-react';
import { HELP_SITE, SUPPORT_EMAIL_ADDRESS } from '../../../lib/common/maker.ts';
import { IconButton, TextButton, toast } from '../../ui/index.ts';

const helpSiteName = HELP_SITE.replace(/^\w+:\/\/|\/$/g, '');

const copyAddress = async () => {
  // Writing to the clipboard can be refused, and the promise then rejects.
  try {
    await navigator.clipboard.writeText(SUPPORT_EMAIL_ADDRESS);
    toast({ title: 'Email address copied', description: SUPPORT_EMAIL_ADDRESS });
  } catch {
    // The address is shown here too, so that it can still be read and typed by hand.
    toast({ title: 'Could not copy', description: SUPPORT_EMAIL_ADDRESS, variant: 'destructive' });
  }
};

/** Where else there is help. */
export const ContactCard = () => (
  <div className="flex flex-col gap-3 rounded-card border border-line bg-surface p-4 text-small">
    <p>
      Help is on your phone too. Sign in at{' '}
      <TextButton className="wrap-anywhere text-left" onClick={() => coreAPI.system.openExternal(HELP_SITE)}>
        {helpSiteName}
      </TextButton>{' '}
      and add it to your home screen.
    </p>
    <div className="flex items-end gap-1">
      <p className="min-w-0 flex-1">
        Can't find your answer? Email{' '}
        <span className="wrap-anywhere select-text font-semibold">{SUPPORT_EMAIL_ADDRESS}</span>
      </p>
      <IconButton icon={Copy} label="Copy email address" compact className="-my-2 -mr-2" onClick={copyAddress} />
    </div>
  </div>
);

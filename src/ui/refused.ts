import { errorMessage } from '../../lib/common/error-message.ts';
import { toast } from './toast.tsx';

/** Waits for a change that was asked of the core; when it was not made, says why. */
export const refused = async (title: string, change: Promise<{ success: boolean; error?: string | undefined }>) => {
  const answer = await change.catch((error) => ({ success: false, error: errorMessage(error) }));
  if (!answer.success) toast({ title, description: answer.error, variant: 'destructive' });
  return !answer.success;
};

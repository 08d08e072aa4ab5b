import { Check, Pencil, RefreshCw, X } from 'lucide-react';
import { type FormEvent, useCallback, useEffect, useRef, useState } from 'react';
import type { Organisation } from '../../../lib/common/account/profile.ts';
import { errorMessage } from '../../../lib/common/error-message.ts';
import { Card, IconButton, Input, toast } from '../../ui/index.ts';

const readOrganisation = async (): Promise<Organisation | null> => {
  const answer = await coreAPI.organisation.get();
  if (answer.error !== undefined) throw new Error(answer.error);
  return answer.organisation ?? null;
};

const renameOrganisation = async (name: string): Promise<Organisation> => {
  const answer = await coreAPI.organisation.rename(name);
  if (!answer.success) throw new Error(answer.error);
  return answer.organisation;
};

/** Outside the card, so that it runs when the field appears and not at every letter. */
const selectText = (field: HTMLInputElement | null) => field?.select();

/** The name of the business group the account belongs to; nothing for an account without one. */
export const OrganisationCard = () => {
  const [organisation, setOrganisation] = useState<Organisation | null>(null);
  const [loading, setLoading] = useState(true);
  const [newName, setNewName] = useState<string | null>(null);
  const [renaming, setRenaming] = useState(false);
  const wasEditing = useRef(false);

  const read = useCallback(async (onFailure?: (error: unknown) => void) => {
    setLoading(true);
    try {
      setOrganisation(await readOrganisation());
    } catch (error) {
      onFailure?.(error);
    }
    setLoading(false);
  }, []);

  useEffect(() => {
    read();
  }, [read]);

  if (!organisation) return null;

  const refresh = () =>
    read((error) =>
      toast({
        title: 'Could not load your organisation',
        description: errorMessage(error),
        variant: 'destructive',
      }),
    );

  const close = () => {
    wasEditing.current = true;
    setNewName(null);
  };

  const rename = async (event: FormEvent) => {
    event.preventDefault();
    if (renaming) return;
    const name = newName?.trim();
    if (!name || name === organisation.name) return close();
    setRenaming(true);
    try {
      setOrganisation(await renameOrganisation(name));
      close();
      toast({ title: 'Business renamed' });
    } catch (error) {
      toast({ title: 'Rename failed', description: errorMessage(error), variant: 'destructive' });
    }
    setRenaming(false);
  };

  const focusAgain = (pencil: HTMLButtonElement | null) => {
    if (!pencil || !wasEditing.current) return;
    wasEditing.current = false;
    pencil.focus();
  };

  return (
    <Card
      className="max-w-3xl"
      title="Organisation"
      actions={<IconButton compact icon={RefreshCw} label="Refresh" busy={loading} onClick={refresh} />}
    >
      {newName === null ? (
        <div className="flex min-h-11 items-center gap-2">
          <p className="wrap-anywhere min-w-0 select-text font-semibold text-lead">{organisation.name}</p>
          <IconButton
            ref={focusAgain}
            icon={Pencil}
            label="Rename this business"
            onClick={() => setNewName(organisation.name)}
          />
        </div>
      ) : (
        <form
          onSubmit={rename}
          onKeyDown={(event) => event.key === 'Escape' && close()}
          className="flex items-center gap-2"
        >
          <Input
            ref={selectText}
            aria-label="Business name"
            value={newName}
            onChange={setNewName}
            maxLength={120}
            autoComplete="off"
          />
          <IconButton type="submit" icon={Check} label="Save name" busy={renaming} />
          <IconButton icon={X} label="Cancel" onClick={close} />
        </form>
      )}
      <p className="mt-2 text-muted text-small">
        This is the name of the business as a whole. Renaming it here doesn't change the business name on the form
        above.
      </p>
    </Card>
  );
};

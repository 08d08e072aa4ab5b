import { LogOut } from 'lucide-react';
import { type FormEvent, useState } from 'react';
import { useNavigate } from 'react-router';
import { useStore } from 'zustand';
import type { Profile } from '../../../lib/common/account/profile.ts';
import { errorMessage } from '../../../lib/common/error-message.ts';
import { Button, Card, Field, Input, SaveButton, Screen, toast } from '../../ui/index.ts';
import { accountStore, logout, reloadProfile } from '../shell/account-store.ts';
import { OrganisationCard } from './organisation-card.tsx';

const namesOf = (profile: Profile | null) => ({
  businessName: profile?.businessName ?? '',
  firstName: profile?.firstName ?? '',
  lastName: profile?.lastName ?? '',
});

type Names = ReturnType<typeof namesOf>;

/** Answers what the account server has against the names, which the next sync sends again. */
const saveNames = async (id: string, changes: Partial<Names>, signedIn: boolean): Promise<string | undefined> => {
  const saved = await coreAPI.profile.update({ id, ...changes });
  if (saved.error) throw new Error(saved.error);
  if (!signedIn) return;
  const { businessName: businessname, firstName: firstname, lastName: lastname } = changes;
  const sent = await coreAPI.profile.updateServer({ businessname, firstname, lastname });
  return sent.error;
};

/** Those of the names that are not the same in `others`. */
const differing = (names: Partial<Names>, others: Partial<Names>): Partial<Names> =>
  Object.fromEntries(Object.entries(names).filter(([name, value]) => value !== others[name as keyof Names]));

export const ProfileScreen = () => {
  const { profile, hasToken } = useStore(accountStore);
  /** What the host has typed here; everything else follows the profile. */
  const [typed, setTyped] = useState<Partial<Names>>({});
  const [saving, setSaving] = useState(false);
  const [signingOut, setSigningOut] = useState(false);
  const navigate = useNavigate();

  const stored = namesOf(profile);
  const changes = differing(typed, stored);
  const changed = Object.keys(changes).length > 0;

  const save = async (event: FormEvent) => {
    event.preventDefault();
    if (!profile || saving) return;
    setSaving(true);
    try {
      const refusal = changed ? await saveNames(profile.id, changes, hasToken) : undefined;
      await reloadProfile();
      // What was typed meanwhile waits for the next save.
      setTyped((now) => differing(now, changes));
      toast({
        title: 'Profile saved',
        description: refusal && `On this computer only. ${refusal}`,
      });
    } catch (error) {
      toast({ title: 'Save failed', description: errorMessage(error), variant: 'destructive' });
    }
    setSaving(false);
  };

  const signOut = async () => {
    setSigningOut(true);
    try {
      await logout();
      navigate('/login', { replace: true });
    } catch (error) {
      toast({ title: 'Sign-out failed', description: errorMessage(error), variant: 'destructive' });
      setSigningOut(false);
    }
  };

  const nameField = (label: string, name: keyof Names, autoComplete: string, required = false) => (
    <Field label={label}>
      <Input
        required={required}
        value={typed[name] ?? stored[name]}
        onChange={(value) => setTyped((now) => ({ ...now, [name]: value }))}
        autoComplete={autoComplete}
      />
    </Field>
  );

  return (
    <Screen title="Profile" description="Your business details">
      <Card className="max-w-3xl">
        <form onSubmit={save} className="flex flex-col gap-5">
          <Field label="Email">
            <Input
              type="email"
              value={profile?.email ?? ''}
              onChange={() => {}}
              readOnly
              className="read-only:border-line read-only:bg-transparent read-only:text-muted"
            />
          </Field>
          {nameField('Business name', 'businessName', 'organization', true)}
          <div className="grid grid-cols-2 gap-5">
            {nameField('First name', 'firstName', 'given-name')}
            {nameField('Last name', 'lastName', 'family-name')}
          </div>
          <div className="flex flex-wrap justify-between gap-3">
            <SaveButton type="submit" changed={changed} busy={saving}>
              {saving ? 'Saving…' : 'Save Changes'}
            </SaveButton>
            {hasToken && (
              <Button icon={LogOut} busy={signingOut} onClick={signOut}>
                Sign Out
              </Button>
            )}
          </div>
        </form>
      </Card>
      {hasToken && <OrganisationCard />}
    </Screen>
  );
};

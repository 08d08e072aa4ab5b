import { LogOut } from 'lucide-react';
import { type FormEvent, useEffect, useState } from 'react';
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
const saveNames = async (id: string, names: Names, signedIn: boolean): Promise<string | undefined> => {
  const saved = await coreAPI.profile.update({ id, ...names });
  if (saved.error) throw new Error(saved.error);
  if (!signedIn) return;
  const { businessName, firstName, lastName } = names;
  const sent = await coreAPI.profile.updateServer({
    businessname: businessName,
    firstname: firstName,
    lastname: lastName,
  });
  return sent.error;
};

export const ProfileScreen = () => {
  const { profile, hasToken } = useStore(accountStore);
  const [names, setNames] = useState(() => namesOf(profile));
  const [saving, setSaving] = useState(false);
  const [signingOut, setSigningOut] = useState(false);
  const navigate = useNavigate();

  useEffect(() => setNames(namesOf(profile)), [profile]);

  const save = async (event: FormEvent) => {
    event.preventDefault();
    if (!profile || saving) return;
    setSaving(true);
    try {
      const refusal = await saveNames(profile.id, names, hasToken);
      await reloadProfile();
      toast({
        title: 'Profile saved',
        description: refusal && `On this computer only. ${refusal}`,
      });
    } catch (error) {
      toast({ title: 'Save failed', description: errorMessage(error), variant: 'destructive' });
    }
    setSaving(false);
  };

  const stored = namesOf(profile);
  const changed = (Object.keys(stored) as (keyof Names)[]).some((name) => names[name] !== stored[name]);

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
        value={names[name]}
        onChange={(value) => setNames({ ...names, [name]: value })}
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

/*
 * Shows the sign-in screen and decides which of its four forms is up. The mode picks the form and
 * the line under the title, and the forms change it through callbacks. The values of all forms are
 * kept here in one object, so they outlast a change of form but not the screen itself. Success is
 * passed on through onSignedIn.
 */
import { useState } from 'react';
import logo from '../../tavelo-bingo.png';
import { accountStore } from './account-store.ts';
import { SampleCard } from './sample-card.tsx';
import { CreateAccountForm, ForgottenPasswordForm, ResetPasswordForm, SignInForm } from './sign-in-forms.tsx';

/**
 * Null stands for the greeting, which the caller may set; the keys are also the full list of
 * modes.
 */
const lines = {
  'sign-in': null,
  'create-account': 'Create your account and host your first night',
  'forgotten-password': 'Reset your password',
  reset: 'Reset your password',
};

/**
 * Each key is a name that `field` accepts, as SignInValues is derived from this object.
 */
const noValues = {
  email: '',
  password: '',
  code: '',
  newPassword: '',
  businessName: '',
  firstName: '',
  lastName: '',
};

export type SignInValues = typeof noValues;

export const SignInScreen = ({
  greeting = 'Sign in to your account',
  onSignedIn = () => {},
}: {
  greeting?: string;
  /**
   * Does nothing unless given: over a running game the dialog closes by the account store alone.
   */
  onSignedIn?: () => void;
}) => {
  const [mode, setMode] = useState<keyof typeof lines>('sign-in');
  const [values, setValues] = useState(noValues);
  const field = (name: keyof SignInValues) => ({
    value: values[name],
    // Builds on the current state and not on the values of this render, so that two changes in
    // quick succession, as when a browser fills in email and password, both last.
    onChange: (value: string) => setValues((current) => ({ ...current, [name]: value })),
  });
  const form = { values, field, onSignedIn, onSignIn: () => setMode('sign-in') };

  return (
    <div className="flex h-full">
      <div className="hidden flex-1 items-center justify-center overflow-hidden border-line border-r bg-surface lg:flex">
        <SampleCard />
      </div>
      <main className="flex flex-1 overflow-y-auto px-8 py-8">
        {/* As high as the longest form, so that the fields stay where they are when a form or a message comes. */}
        <div className="m-auto min-h-[36rem] w-full max-w-md">
          <header className="mb-7 flex items-center gap-4">
            <img src={logo} alt="Tavelo Bingo" className="size-16" draggable={false} />
            <div>
              <h1 className="font-display text-title">Tavelo Bingo</h1>
              <p className="text-muted">{lines[mode] ?? greeting}</p>
            </div>
          </header>
          {mode === 'sign-in' && (
            <SignInForm
              {...form}
              onForgotten={() => setMode('forgotten-password')}
              onCreateAccount={() => {
                // The error of a failed sign-in would otherwise stand on the form for a new
                // account, which shows the same text.
                accountStore.setState({ loginError: null });
                setMode('create-account');
              }}
            />
          )}
          {mode === 'create-account' && <CreateAccountForm {...form} />}
          {mode === 'forgotten-password' && <ForgottenPasswordForm {...form} onCodeSent={() => setMode('reset')} />}
          {mode === 'reset' && (
            <ResetPasswordForm
              {...form}
              onReset={() => {
                // The old password no longer fits after the reset, so the sign-in form opens with
                // it empty and the email still filled in.
                field('password').onChange('');
                setMode('sign-in');
              }}
            />
          )}
        </div>
      </main>
    </div>
  );
};

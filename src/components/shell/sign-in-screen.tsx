import { useState } from 'react';
import logo from '../../tavelo-bingo.png';
import { accountStore } from './account-store.ts';
import { CreateAccountForm, ForgottenPasswordForm, ResetPasswordForm, SignInForm } from './sign-in-forms.tsx';

const lines = {
  'sign-in': 'Sign in to your account',
  'create-account': 'Create your account and host your first night',
  'forgotten-password': 'Reset your password',
  reset: 'Reset your password',
};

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

/** Counters laid out as the product's sign, the last one just placed. */
const Counters = () => (
  <svg aria-hidden="true" viewBox="40 30 190 196" className="h-[min(34rem,76vh)]">
    <g className="fill-raised">
      <circle cx="82" cy="67" r="27.5" />
      <circle cx="82" cy="128" r="27.5" />
      <circle cx="82" cy="189" r="27.5" />
      <circle cx="137" cy="97.5" r="27.5" />
      <circle cx="137" cy="158.5" r="27.5" />
    </g>
    <circle cx="192" cy="128" r="27.5" className="fill-accent" />
  </svg>
);

export const SignInScreen = () => {
  const [mode, setMode] = useState<keyof typeof lines>('sign-in');
  const [values, setValues] = useState(noValues);
  const field = (name: keyof SignInValues) => ({
    value: values[name],
    onChange: (value: string) => setValues((current) => ({ ...current, [name]: value })),
  });
  const form = { values, field, onSignIn: () => setMode('sign-in') };

  return (
    <div className="flex h-full">
      <div className="hidden flex-1 items-center justify-center border-line border-r bg-surface lg:flex">
        <Counters />
      </div>
      <main className="flex flex-1 overflow-y-auto px-8 py-8">
        {/* As high as the longest form, so that the fields stay where they are when a form or a message comes. */}
        <div className="m-auto min-h-[36rem] w-full max-w-md">
          <header className="mb-7 flex items-center gap-4">
            <img src={logo} alt="Tavelo Bingo" className="size-16" draggable={false} />
            <div>
              <h1 className="font-display text-title">Tavelo Bingo</h1>
              <p className="text-muted">{lines[mode]}</p>
            </div>
          </header>
          {mode === 'sign-in' && (
            <SignInForm
              {...form}
              onForgotten={() => setMode('forgotten-password')}
              onCreateAccount={() => {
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

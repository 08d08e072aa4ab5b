/*
 * Holds the four forms of the sign-in screen: signing in, creating an account, asking for a reset
 * code and setting a new password. What is typed lives with the caller and reaches the inputs
 * through `field`, so a form can go and come back without losing it. The first two work through
 * the account store, whose busy flag and error text they show. The other two call coreAPI directly
 * and report by toasts through useRequest. Moving on to another form or screen is left to the
 * callbacks.
 */
import { type ReactNode, useEffect, useRef } from 'react';
import { useStore } from 'zustand';
import { errorMessage } from '../../../lib/common/error-message.ts';
import { Button, Field, Input, TextButton, type ToastOptions, toast } from '../../ui/index.ts';
import { accountStore, login, signUp } from './account-store.ts';
import type { SignInValues } from './sign-in-screen.tsx';

interface FormProps {
  readonly values: SignInValues;
  /** Ties an input to one of the values, which outlive the form. */
  readonly field: (name: keyof SignInValues) => { value: string; onChange: (value: string) => void };
  /** To the form for signing in. */
  readonly onSignIn: () => void;
  /**
   * Called after a login or sign-up that worked; what follows is the caller's choice.
   */
  readonly onSignedIn: () => void;
}

const useAccount = () => useStore(accountStore);

/** Enter submits it, and its first field has the focus. */
const Form = ({ onSubmit, children }: { onSubmit: (form: HTMLFormElement) => void; children: ReactNode }) => {
  const form = useRef<HTMLFormElement>(null);
  // Takes the first input in document order, so the order of the fields decides where the focus
  // goes. The empty list of dependencies runs it once on mounting; run on each render, it would
  // pull the focus back while the host types elsewhere.
  useEffect(() => form.current?.querySelector('input')?.focus(), []);
  return (
    <form
      ref={form}
      className="flex flex-col gap-4"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load a page, and everything
        // typed would be lost.
        event.preventDefault();
        onSubmit(event.currentTarget);
      }}
    >
      {children}
    </form>
  );
};

/** A line of its own above the button, which stays where it is when the message comes. */
const LoginError = () => {
  // Signing in and creating an account share this one text from the store, which is why the screen
  // clears it between the two.
  const { loginError } = useAccount();
  return (
    <p
      role={loginError ? 'alert' : undefined}
      className="wrap-anywhere -my-1.5 min-h-5 select-text font-semibold text-danger-ink text-small"
    >
      {loginError}
    </p>
  );
};

/**
 * Since the value is shared, an address typed on one form is already there on the next.
 */
const EmailField = ({ field }: Pick<FormProps, 'field'>) => (
  <Field label="Email">
    <Input type="email" required autoComplete="username" {...field('email')} />
  </Field>
);

const BackToSignIn = ({ onSignIn }: Pick<FormProps, 'onSignIn'>) => (
  <TextButton className="self-start" onClick={onSignIn}>
    Back to sign in
  </TextButton>
);

export const SignInForm = ({
  values,
  field,
  onSignedIn,
  onForgotten,
  onCreateAccount,
}: FormProps & { onForgotten: () => void; onCreateAccount: () => void }) => {
  const { isLoading } = useAccount();
  return (
    <>
      <Form
        onSubmit={async () => {
          // The email is trimmed, the password is not, because a space can be part of it. When
          // login answers false, the form stays as it is for another try.
          if (await login(values.email.trim(), values.password)) onSignedIn();
        }}
      >
        <EmailField field={field} />
        <Field label="Password">
          <Input type="password" required autoComplete="current-password" {...field('password')} />
        </Field>
        <LoginError />
        <Button type="submit" look="main" size="large" busy={isLoading}>
          {isLoading ? 'Signing in…' : 'Sign In'}
        </Button>
        {/* The second of two fast presses on "Back to sign in" lands here. */}
        <TextButton className="self-start" onClick={({ detail }) => detail < 2 && onForgotten()}>
          Forgot password?
        </TextButton>
      </Form>
      <div className="mt-6 flex flex-col gap-3 border-line border-t pt-5">
        <p className="text-muted">New to Tavelo Bingo?</p>
        <Button onClick={onCreateAccount}>Create an Account</Button>
      </div>
    </>
  );
};

export const CreateAccountForm = ({ values, field, onSignIn, onSignedIn }: FormProps) => {
  const { isLoading } = useAccount();
  // Names and email are trimmed after the browser has checked the required fields; the password
  // goes out exactly as typed.
  const submit = async () => {
    const created = await signUp({
      businessName: values.businessName.trim(),
      firstName: values.firstName.trim(),
      lastName: values.lastName.trim(),
      email: values.email.trim(),
      password: values.password,
    });
    // A failed sign-up ends here: no welcome, no move, and the values are still in the form.
    if (!created) return;
    toast({ title: 'Your account is ready', description: 'Welcome to Tavelo Bingo!' });
    onSignedIn();
  };
  return (
    <Form onSubmit={submit}>
      <Field label="Business name">
        <Input required autoComplete="organization" {...field('businessName')} />
      </Field>
      <div className="grid grid-cols-2 gap-4">
        <Field label="First name">
          <Input required autoComplete="given-name" {...field('firstName')} />
        </Field>
        <Field label="Last name">
          <Input required autoComplete="family-name" {...field('lastName')} />
        </Field>
      </div>
      <EmailField field={field} />
      <Field label="Choose a password" hint="At least 6 characters">
        {/* A pattern, since a minimum length says nothing about a password that was typed on the form before. */}
        <Input
          type="password"
          required
          pattern=".{6,}"
          title="At least 6 characters"
          autoComplete="new-password"
          {...field('password')}
        />
      </Field>
      <LoginError />
      <Button type="submit" look="main" size="large" busy={isLoading}>
        {isLoading ? 'Setting up…' : 'Create Account'}
      </Button>
      <TextButton className="self-start" onClick={onSignIn}>
        Already have an account? Sign in
      </TextButton>
    </Form>
  );
};

/**
 * Sends what a form asks for. A second press sends it again, but once it has worked, what else comes back says nothing. A
 * host who left the form meanwhile stays where they are.
 */
const useRequest = (failedTitle: string, worked: Pick<ToastOptions, 'title' | 'description'>, onWorked: () => void) => {
  // A ref, since requests already under way must see the change; a state value would be frozen in
  // each of their closures. Press twice and let the first request work: done turns true, and an
  // error from the second is dropped. If the first fails instead, its error is shown and the
  // second can still work.
  const done = useRef(false);
  return async (form: HTMLFormElement, request: Promise<{ error?: string } | undefined>) => {
    // The promise is already running when it gets here. A rejection is turned into text by
    // errorMessage, so both kinds of failure end in the same toast; an answer without an error, or
    // no answer object, counts as worked.
    const error = await request.then((answer) => answer?.error, errorMessage);
    if (done.current) return;
    if (error) {
      toast({ title: failedTitle, description: error, variant: 'destructive' });
      return;
    }
    done.current = true;
    toast(worked);
    // React takes the form out of the document when the host leaves it. The toast has come up all
    // the same, but the screen is not switched under them.
    if (form.isConnected) onWorked();
  };
};

export const ForgottenPasswordForm = ({
  values,
  field,
  onSignIn,
  onCodeSent,
}: FormProps & { onCodeSent: () => void }) => {
  // When it works, onCodeSent leads to the form for the code. The email stays in the shared
  // values, where that form picks it up.
  const send = useRequest(
    'Could not send code',
    { title: 'Check your email', description: 'A 6-digit reset code has been sent.' },
    onCodeSent,
  );
  return (
    <Form onSubmit={(form) => send(form, coreAPI.auth.forgotPassword({ email: values.email.trim() }))}>
      <EmailField field={field} />
      <Button type="submit" look="main" size="large">
        Send Reset Code
      </Button>
      <BackToSignIn onSignIn={onSignIn} />
    </Form>
  );
};

export const ResetPasswordForm = ({ values, field, onSignIn, onReset }: FormProps & { onReset: () => void }) => {
  const send = useRequest('Reset failed', { title: 'Password updated', description: 'You can now sign in.' }, onReset);
  // There is no email field here: the address is the one typed when the code was asked for, and it
  // is sent along with the code.
  const reset = () =>
    coreAPI.auth.resetPassword({
      email: values.email.trim(),
      otp: values.code.trim(),
      newPassword: values.newPassword,
    });
  return (
    <Form onSubmit={(form) => send(form, reset())}>
      <Field label="6-digit code">
        <Input inputMode="numeric" maxLength={6} required autoComplete="one-time-code" {...field('code')} />
      </Field>
      <Field label="New password">
        <Input type="password" required autoComplete="new-password" {...field('newPassword')} />
      </Field>
      <Button type="submit" look="main" size="large">
        Set New Password
      </Button>
      <BackToSignIn onSignIn={onSignIn} />
    </Form>
  );
};

/** What the requests of the sign-in screen carry and answer. A failure is a sentence for the host. */
export interface RequestFailed {
  error: string;
  success?: undefined;
  /** No answer came: the server may have done it all the same. */
  unanswered?: true;
}

export interface Credentials {
  email: string;
  password: string;
}

export interface NewAccountDetails {
  email: string;
  businessname: string;
  firstname: string;
  lastname: string;
}

export interface NewPassword extends Credentials {
  /** As the account's creation answered it. */
  device_id?: string;
}

export interface PasswordReset {
  email: string;
  /** The code that was mailed. */
  otp: string;
  newPassword?: string;
  new_password?: string;
}

export type SignInAnswer = { success: true; token?: string; error?: undefined } | RequestFailed;
export type SignUpAnswer = { success: true; id: string; device_id: string; error?: undefined } | RequestFailed;
export type PasswordAnswer = { success: true; error?: undefined } | RequestFailed;

/** The account server's own words, or why there are none. */
export interface ResetAnswer {
  message?: string;
  error?: string;
}

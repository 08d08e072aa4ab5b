/** The host's account as this computer keeps it. */
export interface Profile {
  id: string;
  businessName: string;
  email: string | null;
  firstName: string | null;
  lastName: string | null;
  deviceId: string | null;
  /**
   * Spelled alike here and in the server's shape, unlike deviceId, which is device_id there.
   */
  organisation_id: string | null;
}

export type ProfileNames = Pick<Profile, 'businessName' | 'firstName' | 'lastName'>;

/** The same account as the account server sends it. */
export interface ServerProfile {
  id: string;
  businessname: string;
  email?: string | null;
  firstname?: string | null;
  lastname?: string | null;
  device_id?: string | null;
  organisation_id?: string | null;
}

/**
 * Every name may be left out, and the keys are the server's lowercase ones, not those of
 * ProfileNames.
 */
export type ServerNames = Partial<Pick<ServerProfile, 'businessname' | 'firstname' | 'lastname'>>;

/**
 * Only the id is required, to say whose account changes; a field left out differs from one set to
 * null.
 */
export type ProfileChange = { id: string } & Partial<ProfileNames & Pick<Profile, 'email'>>;
/**
 * Both outcomes declare error, so a caller can read it before knowing which one it has.
 */
export type ProfileSaved = { success: true; error?: undefined } | { success?: undefined; error: string };

export type ProfileSynced =
  { success: true; profile: ServerProfile; error?: undefined } | { success: false; error: string; message?: string };

/** Whether there is an account with an e-mail address. */
export interface UserCheck {
  exists: boolean;
  device_id: string | null;
  error: string | null;
}

export interface Organisation {
  name: string;
}

/**
 * A null organisation is a valid answer, not a failure; only a failure carries an error.
 */
export type OrganisationAnswer =
  { organisation: Organisation | null; error?: undefined } | { organisation?: undefined; error: string };
export type OrganisationRenamed =
  { success: true; organisation: Organisation; error?: undefined } | { success: false; error: string };

/** What a new profile is called until the host signs in. */
export const NEW_BUSINESS_NAME = 'Your Business Name';

const PLACEHOLDERS: readonly (string | null | undefined)[] = [
  null,
  undefined,
  '',
  NEW_BUSINESS_NAME,
  'Default Business',
];

/** Whether the host has no business name of their own yet: such a name is neither shown to players nor sent anywhere. */
export const isPlaceholderName = (businessName: string | null | undefined): boolean =>
  PLACEHOLDERS.includes(businessName);

import { type ConsolePage, type CoreAnswers, openConsolePage } from './core-api.ts';

export const HOST = {
  id: 'host',
  businessName: 'Fox Nights',
  email: 'nina@fox.example',
  firstName: 'Nina',
  lastName: 'Okafor',
  deviceId: null,
  organisation_id: null,
};

/** A core with a host who is signed in and owns nothing yet, and what else it answers. */
export const signedInCore = (answers: CoreAnswers): CoreAnswers => ({
  videos: { list: () => [] },
  playlists: { list: () => [], listWithCards: () => [] },
  history: { list: () => [] },
  ...answers,
  auth: { getToken: () => 'token', clearToken: () => ({ success: true }), ...answers.auth },
  profile: { get: () => HOST, sync: () => ({ success: false, error: 'offline' }), ...answers.profile },
  players: { isEnabled: () => false, ...answers.players },
});

/** Opens the console for a host who is signed in, and goes to a screen by its name in the sidebar. */
export const openScreen = async (name: string, answers: CoreAnswers): Promise<ConsolePage> => {
  const opened = await openConsolePage(signedInCore(answers));
  await opened.page.getByRole('link', { name, exact: true }).click();
  await opened.page.getByRole('heading', { name, level: 1 }).waitFor();
  return opened;
};

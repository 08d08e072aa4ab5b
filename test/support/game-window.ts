/** The Game Window's page with a core that answers as told. */
import type { DisplaySettings } from '../../lib/common/account/settings.ts';
import { legacyBridge } from '../../lib/common/bridge/index.ts';
import type { CardSettings } from '../../lib/common/cards/settings.ts';
import type { ProjectorMessages } from '../../lib/common/game/projector-messages.ts';
import type { GameSettingsAnswer } from '../../lib/common/game/settings.ts';
import { type CoreAnswers, openConsolePage } from './core-api.ts';

export type RoomAnswers = NonNullable<CoreAnswers['legacy']>;

/**
 * Messages are named by channel, but the page is addressed by the bridge member that listens
 * there, so this searches the bridge backwards. A channel that no member has gives undefined.
 */
const listenerOf = (channel: string) =>
  Object.entries(legacyBridge).find(([, member]) => member.channel === channel)?.[0];

/** A core whose host has set nothing yet. */
const nothingSet: RoomAnswers = {
  // The empty objects are cast to the full types, so a test that needs a setting has to answer
  // with it itself.
  getGameSettings: () => ({}) as GameSettingsAnswer,
  getDisplaySettings: () => ({}) as DisplaySettings,
  getGeneralSettings: () => ({}) as never,
  getCardGenerationSettings: () => ({}) as CardSettings,
  getCurrentPlayed: () => [],
  getBroadcastCardTheme: () => null,
  getFileURL: (path) => `file://${path}`,
};

export const openGameWindow = async (answers: RoomAnswers = {}, size = { width: 1920, height: 1080 }) => {
  // The test's answers are spread last and win member by member; those it does not name keep the
  // answer from `nothingSet`.
  const { page, push } = await openConsolePage(
    { legacy: { ...nothingSet, ...answers } },
    { name: 'game-broadcast/index', ...size },
  );
  return {
    page,
    // The conditional tuple ties the arguments to the channel: one whose message is undefined
    // takes no data, any other takes exactly one value. The empty object is pushed ahead of it, so
    // the data arrives as the second argument.
    send: <Channel extends keyof ProjectorMessages>(
      channel: Channel,
      ...data: ProjectorMessages[Channel] extends undefined ? [] : [ProjectorMessages[Channel]]
    ) => push(`legacy.${listenerOf(channel)}`, {}, ...data),
  };
};

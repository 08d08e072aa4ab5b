import type { AnswerOf, MessageChannel, RequestChannel, ValuesOf } from '../../lib/common/bridge/index.ts';
import { answerRequest, type PushTarget, takeMessage } from '../../main/shell/channels.ts';

/** A page without a window: asks the core through its channels and keeps what is pushed to it. */
export const openPage = () => {
  const pushes: { channel: string; values: readonly unknown[] }[] = [];
  const window: PushTarget = { closed: false, deliver: (channel, values) => pushes.push({ channel, values }) };
  return {
    window,
    pushes,
    ask: <Channel extends RequestChannel>(channel: Channel, ...values: ValuesOf<Channel>) =>
      answerRequest(channel, { window }, values) as Promise<AnswerOf<Channel>>,
    tell: <Channel extends MessageChannel>(channel: Channel, ...values: ValuesOf<Channel>) =>
      takeMessage(channel, { window }, values),
  };
};

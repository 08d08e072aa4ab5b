/** Reads lengths for the core, which starts this file as a process of its own and speaks to it over their channel. */
import { errorMessage } from '../../lib/common/error-message.ts';
import { ffprobePath, getVideoDurationInSeconds } from './media-prober.ts';

export interface ProbeQuestion {
  id: number;
  path: string;
}
export type ProbeAnswer = { id: number; length: number } | { id: number; error: string };

const answer = (message: ProbeAnswer) => process.send?.(message);

process.on('message', ({ id, path }: ProbeQuestion) => {
  getVideoDurationInSeconds(path, ffprobePath).then(
    (length) => answer({ id, length }),
    (error) => answer({ id, error: errorMessage(error) }),
  );
});
process.on('disconnect', () => process.exit());

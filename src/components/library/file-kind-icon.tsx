import { Film, Music } from 'lucide-react';
import { isAudioFile } from '../../../lib/common/library/song.ts';

/** Tells a song that is only heard from one with a picture. */
export const FileKindIcon = ({ path }: { path: string }) => {
  const audio = isAudioFile(path);
  const Icon = audio ? Music : Film;
  return <Icon role="img" aria-label={audio ? 'Audio' : 'Video'} className="size-5 shrink-0 text-muted" />;
};

import { Film, Music } from 'lucide-react';

export const isAudioFile = (path: string): boolean => path.toLowerCase().endsWith('.mp3');

/** Tells a song that is only heard from one with a picture. */
export const FileKindIcon = ({ path }: { path: string }) => {
  const audio = isAudioFile(path);
  const Icon = audio ? Music : Film;
  return <Icon role="img" aria-label={audio ? 'Audio' : 'Video'} className="size-5 shrink-0 text-muted" />;
};

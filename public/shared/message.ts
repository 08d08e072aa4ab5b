import { find } from './find.ts';

/** Says something in the page's one message area, which is read out; no words take the last ones away. */
export const say = (text: string, tone: 'error' | 'success' = 'error') => {
  const box = find('message');
  box.dataset.tone = tone;
  box.textContent = text;
  if (text && tone === 'error') box.scrollIntoView({ block: 'nearest' });
};

export const UNREACHABLE = 'Could not reach the host. Check you are still connected.';

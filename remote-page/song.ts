/** What plays, and the buttons that steer it. */
import type { RemoteStatus } from '../lib/common/remote/status.ts';
import { byId } from './by-id.ts';
import { sendCommand } from './presses.ts';

const playPause = byId('playPauseBtn');
/**
 * Looked up once, so the element has to be in the page when the script loads. Only its text is
 * replaced, and whatever stands beside it stays.
 */
const playlist = byId('playlistName').querySelector('b') as HTMLElement;

const write = (id: string, text: string | number) => {
  byId(id).textContent = String(text);
};

/** Characters up to which a song fits its place in large letters. */
const SHORT = 44;

export const drawSong = (status: RemoteStatus) => {
  // Exactly 44 characters still count as short; 45 make the title long.
  byId('songTitle').classList.toggle('long', status.currentSong.length > SHORT);
  write('songTitle', status.currentSong || '—');
  write('nextSong', status.nextSong || '—');
  write('durationDisplay', status.durationDisplay || '0:00');
  write('queueCount', status.queueCount || 0);
  write('playedCount', status.playedCount || 0);
  playlist.textContent = status.playlistName || 'None';
  // The label follows the laptop's report, not the tap: the click sends the same command either
  // way, and the text changes with the next status.
  playPause.textContent = status.isPlaying ? '⏸️ Pause' : '▶️ Play';
};

export const followTransport = () => {
  playPause.addEventListener('click', () => sendCommand({ action: 'playpause' }));
  byId('nextBtn').addEventListener('click', () => sendCommand({ action: 'next' }));
  byId('fadeBtn').addEventListener('click', () => sendCommand({ action: 'fadetonext' }));
};

/**
 * Reads artist and title from the name of a media file, as DJ and VJ pools name their downloads.
 *
 * Players read the title on their cards, so two rules hold throughout: a tag goes only when it stands in brackets, and
 * no title is ever emptied.
 */

export interface ParsedName {
  artist: string | null;
  title: string | null;
  /** Whether the name told the artist from the title. */
  confident: boolean;
}

const EXTENSION_RE = /\.(?:mp4|mpg|mpeg|mov|m4v|avi|mkv|wmv|vob|mp3|wav|m4a|aac|ogg|flac)$/i;
const FILESIZE_RE = /\s*\(\s*[\d.]+\s*[KMG]B\s*\)\s*$/i;
/** Artist_Title _id_length_flag */
const UNDERSCORE_RE = /^([^_]+)_(.+?)\s*_\d+_\d+_(?:true|false)$/is;
const DELIMITER_RE = /\s+[-–—−]\s+/;
const TRAILING_NUMBERS_RE = /\s+\d{1,4}(\s+\d{1,4})?\s*$/;
const YEAR_RE = /^(?:19|20)\d{2}$/;
const BPM_TAG_RE = /\d{2,3}\s*bpm/i;
const RESOLUTION_RE = /^\d{3,4}p?$/;
const MIX_WORDS_RE = /remix|edit|mix|bootleg|mashup|version|redrum|transition/i;
const ERA_RE = /^(?:19|20)?\d0['’]?s$/i;
const POSSESSIVE_RE = /\w['’]s\s/i;
/** A copy's number, or a pool's version index. */
const INDEX_RE = /^\d{1,2}$/;
const ONE_GROUP_RE = /\([^()]*\)|\[[^[\]]*\]|\{[^{}]*\}/g;
const TRAILING_RUN_RE = /(?:\s*(?:\([^()]*\)|\[[^[\]]*\]|\{[^{}]*\}))+\s*$/;

const listed = (text: string) => text.split(', ');

const VERSION_WORDS = listed(
  'clean, dirty, explicit, version clean, version dirty, single, extended, extend, short, radio, radio edit, intro, ' +
    'intro outro, outro, quick hit, acap in, acap out, redrum, rs, xxx, instrumental, acapella',
);
const QUALITY_WORDS = listed('hd, sd, 1080, 720, 480, 4k, 1080p, 720p, 480p');
const VIDEO_WORDS = listed(
  'lyric video, lyrics video, official lyric video, official video, official music video, music video, ' +
    'official audio, audio only, visualizer, visualiser, promo video',
);
const PERFORMANCE_WORDS = listed('live, acoustic, karaoke, unplugged');
const RELEASE_WORDS = listed('original, remaster, remastered, deluxe, edition, reissue, anniversary, mono, stereo');
/** Words that only qualify another tag; by themselves they say nothing. */
const MODIFIER_WORDS = new Set(listed('super, very, extra, ultra, mega, hyper'));

const TAG_PHRASES = new Set([...VERSION_WORDS, ...QUALITY_WORDS, ...VIDEO_WORDS]);
const TAG_WORDS = new Set([...VERSION_WORDS, ...QUALITY_WORDS, ...PERFORMANCE_WORDS, ...RELEASE_WORDS]);

/** Judges word by word, so that any combination of tag words counts without a list of phrases. */
const isAllTagWords = (text: string): boolean => {
  const words = text.toLowerCase().split(/\s+/).filter(Boolean);
  const onlyQualifies = (word: string) => MODIFIER_WORDS.has(word) || YEAR_RE.test(word);
  return !words.every(onlyQualifies) && words.every((word) => TAG_WORDS.has(word) || onlyQualifies(word));
};

/** Whether a bracket's inside speaks of the file, not of the song. */
const isFileDescriptor = (inside: string): boolean => {
  const text = inside.trim().replaceAll(/\s+/g, ' ');
  if (!text || POSSESSIVE_RE.test(text)) return false;
  if (
    TAG_PHRASES.has(text.toLowerCase()) ||
    isAllTagWords(text) ||
    [BPM_TAG_RE, RESOLUTION_RE, MIX_WORDS_RE, ERA_RE, INDEX_RE].some((pattern) => pattern.test(text))
  ) {
    return true;
  }
  const parts = text.split(/\s*[-–—,/|]\s*/).filter(Boolean);
  return parts.length > 1 && parts.every(isFileDescriptor);
};

const isFileTag = (group: string) => isFileDescriptor(group.slice(1, -1));

const hasFileTag = (title: string): boolean => (title.match(ONE_GROUP_RE) ?? []).some(isFileTag);

/** Drops file tags from the run of brackets at the end; each is judged alone, wherever it stands in the run. */
const stripTrailingTags = (title: string): string => {
  const trimmed = title.trim();
  const run = TRAILING_RUN_RE.exec(trimmed);
  if (!run) return trimmed;
  const groups = run[0].match(ONE_GROUP_RE) ?? [];
  const kept = groups.filter((group) => !isFileTag(group));
  if (kept.length === groups.length) return trimmed;
  const before = trimmed.slice(0, run.index).trim();
  return [before, ...kept].filter(Boolean).join(' ') || trimmed;
};

const tidy = (text: string): string | null =>
  text
    .replaceAll(/\s+/g, ' ')
    .replace(/^[ ._]+/, '')
    .replace(/[ ._]+$/, '') || null;

const cleanTitle = (raw: string): string | null => {
  let title = raw.trim();
  // Pools append tempo values after all tags. A lone number is one only beside a tag: it may belong to the song.
  const numbers = TRAILING_NUMBERS_RE.exec(title);
  if (numbers && (numbers[1] || hasFileTag(title))) title = title.slice(0, numbers.index).trim() || title;

  for (let stripped = stripTrailingTags(title); stripped !== title; stripped = stripTrailingTags(title)) {
    title = stripped;
  }
  return tidy(title);
};

const nameOf = (rawArtist: string, rawTitle: string): ParsedName => {
  const artist = tidy(rawArtist);
  return { artist, title: cleanTitle(rawTitle), confident: artist !== null };
};

export const parseMediaFilename = (filename: unknown): ParsedName => {
  if (typeof filename !== 'string') return { artist: null, title: null, confident: false };
  const stem = filename
    .replace(/^.*[/\\]/s, '')
    .replace(EXTENSION_RE, '')
    .replace(FILESIZE_RE, '')
    .trim();
  const [, poolArtist, poolTitle] = UNDERSCORE_RE.exec(stem) ?? [];
  if (poolArtist && poolTitle) return nameOf(poolArtist, poolTitle);

  // Only the first spaced dash splits: later ones belong to the title.
  const dash = DELIMITER_RE.exec(stem);
  if (!dash) return { artist: null, title: cleanTitle(stem), confident: false };
  return nameOf(stem.slice(0, dash.index), stem.slice(dash.index + dash[0].length));
};

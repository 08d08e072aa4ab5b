/*
 * Serves the catalogue of playlists, the choice that an account makes from it, and the downloads
 * of what was chosen. What is owned and how many picks remain are both worked out from one list of
 * chosen slugs, which the selection extends in place and then saves. That list belongs to the
 * sandbox as a whole, not to an account; the organisation of the caller decides who gets to see
 * it.
 */
import type { OwnPack, PackDownload } from '../../lib/common/packs/pack.ts';
import { Refusal } from '../../lib/http/refusal.ts';
import { TRIAL_ORGANISATION } from '../profiles.ts';
import { openRecords } from '../records.ts';
import type { Call, Routes } from '../routes.ts';
import { packFile } from './files.ts';
import { PACKED_PLAYLISTS } from './playlists.ts';

/**
 * Typed as plain strings so that includes accepts whatever the address holds, while satisfies
 * still has each entry checked against PackDownload.
 */
const DOWNLOADS: readonly string[] = ['song-list', 'extension', 'export'] satisfies PackDownload[];
const PICKS = 4;

/**
 * With no picks remaining, a selection that names any playlist is refused, and with nothing owned
 * so is every download.
 */
const NO_PACK: OwnPack = { planCode: '', owned: [], picksRemaining: 0 };

/** The content pack. Only the account made for trying has one, with half of its playlists still to choose. */
export const packRoutes = (folder: string | undefined): Routes => {
  const { content: chosen, save } = openRecords(folder, 'pack', ['sea-shanties', 'campfire-songs']);

  const ownPack = (call: Call): OwnPack => {
    if (call.signedIn().account.organisation_id !== TRIAL_ORGANISATION.id) return NO_PACK;
    return {
      planCode: 'music_bingo_ostrel',
      owned: chosen.map((slug) => ({ slug })),
      picksRemaining: PICKS - chosen.length,
    };
  };

  return {
    'GET /ostrel-packs/catalogue': (call) => {
      call.signedIn();
      return { playlists: PACKED_PLAYLISTS.map(({ slug, name, description }) => ({ slug, name, description })) };
    },

    'GET /ostrel-packs/me': ownPack,

    'POST /ostrel-packs/selection': (call) => {
      const { picksRemaining } = ownPack(call);
      // Repeated slugs count once. Slugs that are unknown or already owned drop out of the filter
      // below and make the two sizes differ. With two picks left, carol-night and music-hall pass;
      // carol-night and sea-shanties leave one free of two and are refused. The picks must all be
      // used in one go.
      const slugs = new Set(Array.isArray(call.body.slugs) ? call.body.slugs.map(String) : []);
      const free = PACKED_PLAYLISTS.filter(({ slug }) => slugs.has(slug) && !chosen.includes(slug));
      if (free.length !== slugs.size || free.length !== picksRemaining) {
        throw new Refusal(400, `Choose ${picksRemaining} playlists that you do not have yet.`);
      }
      chosen.push(...free.map(({ slug }) => slug));
      save();
      return ownPack(call);
    },

    'GET /ostrel-packs/download/:slug/:type': async (call) => {
      const { owned } = ownPack(call);
      const { slug = '', type = '' } = call.params;
      const playlist = PACKED_PLAYLISTS.find((packed) => packed.slug === slug);
      if (!playlist || !owned.some((own) => own.slug === slug) || !DOWNLOADS.includes(type)) {
        // Not 403, which would end the session.
        throw new Refusal(404, 'This file is not in your pack.');
      }
      // The cast holds because the type was found in DOWNLOADS just above.
      const { name, content } = await packFile(playlist, type as PackDownload);
      return new Response(content, { headers: { 'Content-Disposition': `attachment; filename="${name}"` } });
    },
  };
};

/*
 * Shows the fixed list of tools as cards, each with a button that passes the tool's address to
 * coreAPI to be opened outside the app. It holds no state, and a tool without an address still
 * gets its card, but with a disabled button.
 */
import { ExternalLink } from 'lucide-react';
import { TOOL_SITES } from '../../../lib/common/maker.ts';
import { Button, Tooltip } from '../../ui/index.ts';

/**
 * The order here is the order of the cards, and the name also serves as the key, so it must be
 * unique.
 */
const PACK_TOOLS = [
  {
    name: 'Tavelo Quellan',
    purpose: 'Normalise audio so volume stays consistent across the playlist, and re-encode files to standard MP4',
    address: TOOL_SITES.quellan,
  },
  {
    name: 'Tavelo Orsely',
    purpose: 'Check playlists against your library to see what you have and what you still need',
    address: TOOL_SITES.orsely,
  },
  {
    name: 'Tavelo Pendrix',
    purpose: 'Find the best start time for every song — its most recognisable, high-energy moment',
    address: TOOL_SITES.pendrix,
  },
];

/**
 * Whether an address is empty decides four things at once: the tooltip, the disabled state, the
 * spoken label and the visible text. The spoken label adds the tool's name, since several buttons
 * may otherwise all read 'Open'.
 */
export const PackTools = () => (
  <section>
    <h2 className="flex items-center gap-3 font-display text-heading">
      <span className="flex size-8 items-center justify-center rounded-full border border-accent-edge text-accent-ink text-lead">
        1
      </span>
      Download the tools you'll need
    </h2>
    <p className="mt-1 text-muted">Install these before you start building your playlists.</p>
    <ul className="mt-4 grid gap-3 lg:grid-cols-3">
      {PACK_TOOLS.map(({ name, purpose, address }) => (
        <li key={name} className="flex flex-col gap-3 rounded-card border border-line bg-surface p-4">
          <div className="flex-1">
            <h3 className="font-semibold text-lead">{name}</h3>
            <p className="text-muted text-small">{purpose}</p>
          </div>
          <Tooltip text={address || 'Link not set yet'}>
            <Button
              size="compact"
              className="self-start"
              disabled={!address}
              aria-label={`${address ? 'Open' : 'Coming soon:'} ${name}`}
              icon={ExternalLink}
              onClick={() => coreAPI.system.openExternal(address)}
            >
              {address ? 'Open' : 'Coming soon'}
            </Button>
          </Tooltip>
        </li>
      ))}
    </ul>
  </section>
);

/*
 * Draws one theme of the online library: its two pictures, its texts and tags, and a button to
 * install it. The card keeps no state of the install; its parent passes that in and gets the
 * clicks back. Previews is exported as well, so the same pair of pictures can be shown elsewhere,
 * with or without captions.
 */
import clsx from 'clsx';
import { Check } from 'lucide-react';
import { useState } from 'react';
import type { ShownLibraryTheme } from '../../../../lib/common/themes/library.ts';
import { sizeAllowed } from '../../../../lib/vendor/card-theme/index.ts';
import { Badge, Button } from '../../../ui/index.ts';

/** Side by side both stand at the same height, whatever their shapes. */
const share = ([width, height]: readonly [number, number]) => ({ flex: `${(width / height).toFixed(4)} 1 0` });

/**
 * A picture from the web shows once its size is known: a small file may claim so many pixels that drawing it would hold up the
 * show that this page plays.
 */
const Preview = ({
  src,
  size: [width, height],
  alt,
}: {
  src: string;
  size: readonly [number, number];
  alt: string;
}) => {
  // Hidden until the picture has loaded and its real size is allowed. The width and height given
  // here come from the listing and only reserve the space, so nothing jumps when it appears. A
  // picture that fails to load stays hidden.
  const [drawable, setDrawable] = useState(false);
  return (
    <span className="block rounded-small bg-well">
      <img
        src={src}
        alt={alt}
        width={width}
        height={height}
        loading="lazy"
        onLoad={({ currentTarget: { naturalWidth, naturalHeight } }) =>
          setDrawable(sizeAllowed({ width: naturalWidth, height: naturalHeight }))
        }
        className={clsx('h-auto w-full rounded-small', !drawable && 'invisible')}
      />
    </span>
  );
};

/**
 * Each picture's width grows with its width divided by its height. Paper of 3 by 2 gets 1.5 and a
 * phone of 9 by 16 gets 0.5625, so with 206.25 pixels to share they are 150 and 56.25 wide, and
 * both 100 high.
 */
export const Previews = ({
  theme: { name, previews, paper, phone },
  captions,
}: {
  theme: ShownLibraryTheme;
  captions?: boolean;
}) => (
  <span className="flex items-end gap-2">
    {[
      { src: previews.paper, size: paper, alt: `${name} as a printed card`, caption: 'Printed card' },
      { src: previews.phone, size: phone, alt: `${name} on a phone`, caption: 'Phone' },
    ].map(({ src, size, alt, caption }) => (
      <span key={caption} className="min-w-0" style={share(size)}>
        <Preview src={src} size={size} alt={alt} />
        {captions && <span className="mt-1 block text-center text-muted text-small">{caption}</span>}
      </span>
    ))}
  </span>
);

/**
 * Installed comes before the other states: its button has no click handler and is marked disabled
 * only for assistive technology. Otherwise installing makes this card's button busy, while waiting
 * disables it during another theme's install. Tags serve as keys, so a theme must not list one
 * twice.
 */
export const LibraryThemeCard = ({
  theme,
  installed,
  installing,
  waiting,
  onInstall,
  onPreview,
}: {
  theme: ShownLibraryTheme;
  installed: boolean;
  installing: boolean;
  /** Another theme is being installed. */
  waiting: boolean;
  onInstall: () => void;
  onPreview: () => void;
}) => (
  <li className="flex flex-col gap-3 rounded-card border border-line p-4">
    <button
      type="button"
      aria-label={`Preview ${theme.name} larger`}
      onClick={onPreview}
      className="cursor-zoom-in rounded-control"
    >
      <Previews theme={theme} captions />
    </button>
    <div className="flex-1">
      <h3 className="font-semibold text-lead">{theme.name}</h3>
      {theme.description && <p className="text-muted text-small">{theme.description}</p>}
    </div>
    {theme.tags.length > 0 && (
      <div className="flex flex-wrap gap-1.5">
        {theme.tags.map((tag) => (
          <Badge key={tag}>{tag}</Badge>
        ))}
      </div>
    )}
    {installed ? (
      <Button look="quiet" icon={Check} aria-disabled className="self-start text-muted!">
        Installed
      </Button>
    ) : (
      <Button busy={installing} disabled={waiting} onClick={onInstall} className="self-start">
        {installing ? 'Installing…' : 'Install'}
      </Button>
    )}
  </li>
);

import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { errorMessage } from '../../../../lib/common/error-message.ts';
import type { PatternMask } from '../../../../lib/common/game/patterns.ts';
import { playStore } from '../play-store.ts';

/** A pattern that the host has drawn. */
interface OwnPattern {
  readonly name: string;
  readonly mask: PatternMask;
}

/** Null when the pattern is gone or damaged: then no card wins by it. */
export const readOwnPattern = async (id: string): Promise<OwnPattern | null> => {
  try {
    const pattern = await coreAPI.patterns.get(id);
    return pattern ? { name: pattern.name, mask: JSON.parse(pattern.grid) } : null;
  } catch (error) {
    console.error('The pattern could not be read:', errorMessage(error));
    return null;
  }
};

/** Undefined until it is read, and without an id. */
export const useOwnPattern = (id: string | null) => {
  const [pattern, setPattern] = useState<OwnPattern | null>();
  useEffect(() => {
    setPattern(undefined);
    if (id === null) return;
    let current = true;
    readOwnPattern(id).then((read) => current && setPattern(read));
    return () => {
      current = false;
    };
  }, [id]);
  return pattern;
};

/** The one that is set for the game; undefined when that is a pattern that everybody has. */
export const usePatternInForce = () =>
  useOwnPattern(
    useStore(playStore, ({ settings }) =>
      settings?.winning_pattern_type === 'custom' ? (settings.custom_pattern_id ?? '') : null,
    ),
  );

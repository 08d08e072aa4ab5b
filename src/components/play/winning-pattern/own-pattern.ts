import { useEffect, useState } from 'react';
import { errorMessage } from '../../../../lib/common/error-message.ts';
import type { PatternMask } from '../../../../lib/common/game/patterns.ts';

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

/** Null also until it is read, and without an id. */
export const useOwnPattern = (id: string | null) => {
  const [pattern, setPattern] = useState<OwnPattern | null>(null);
  useEffect(() => {
    setPattern(null);
    if (!id) return;
    let current = true;
    readOwnPattern(id).then((read) => current && setPattern(read));
    return () => {
      current = false;
    };
  }, [id]);
  return pattern;
};

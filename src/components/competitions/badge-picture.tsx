import {
  Award,
  Crown,
  Diamond,
  Flame,
  Gem,
  Gift,
  Heart,
  type LucideIcon,
  Medal,
  Mic,
  Music,
  PartyPopper,
  Rocket,
  Shield,
  Sparkles,
  Star,
  Target,
  ThumbsUp,
  Ticket,
  Trophy,
  Zap,
} from 'lucide-react';
import type { BadgeIcon } from '../../../lib/common/competitions/badge-art.ts';

/** The Pass page draws the same pictures by the same names. */
const PICTURES: Readonly<Record<BadgeIcon, LucideIcon>> = {
  Award,
  Trophy,
  Medal,
  Crown,
  Star,
  Sparkles,
  Flame,
  Zap,
  Heart,
  ThumbsUp,
  PartyPopper,
  Gift,
  Target,
  Rocket,
  Gem,
  Diamond,
  Shield,
  Ticket,
  Music,
  Mic,
};

export const badgePicture = (icon: string): LucideIcon => PICTURES[icon as BadgeIcon] ?? Award;

/** A badge as players see it: its picture on a faint disc of its colour. */
export const BadgePicture = ({ icon, colour }: { icon: string; colour: string }) => {
  const Picture = badgePicture(icon);
  return (
    <span
      className="flex size-10 shrink-0 items-center justify-center rounded-full"
      style={{ color: `#${colour}`, backgroundColor: `#${colour}2e` }}
    >
      <Picture aria-hidden className="size-5" />
    </span>
  );
};

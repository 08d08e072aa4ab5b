/*
 * Mounts the join screen with the result of one `openInvitation` call, made as the module loads.
 */
import { openInvitation } from './components/phone-game/join-screen/invitation.ts';
import { JoinScreen } from './components/phone-game/join-screen/join-screen.tsx';
import { mountPage } from './ui/mount-page.tsx';

mountPage(<JoinScreen invitation={openInvitation()} />);

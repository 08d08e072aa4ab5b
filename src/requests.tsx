/*
 * Mounts the window for join requests, which takes no props.
 */
import { JoinRequestsWindow } from './components/phone-game/join-requests/join-requests-window.tsx';
import { mountPage } from './ui/mount-page.tsx';

mountPage(<JoinRequestsWindow />);

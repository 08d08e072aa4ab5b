/** What a phone learns of Player Passes and of the running game before it knows either. Nobody answers while Passes are off. */
export interface ClaimContext {
  businessName: string | null;
  /** A phone game is running. */
  gameLive: boolean;
  /** There is a round to claim. */
  roundLive: boolean;
  gameCode: string | null;
  /** False once the host's computer has failed to reach the hosted Pass site. */
  hostedReachable: boolean;
  passUrl: string | null;
  /** Where the player signs in; the site sends the phone back to the game. */
  signInUrl: string | null;
}

/** The look of the card that phones show now, for the Game Window. */
export interface BroadcastCardTheme {
  /** The theme's phone half. The window checks each value before it uses it. */
  digital: unknown;
  /** Pictures as data addresses; none are read when the window asked for colours alone. */
  pictures: { page?: string | null; card?: string | null; logo?: string | null };
}

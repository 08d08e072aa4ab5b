export { correctAttendance, ensureAttendanceForWin, recordAttendance } from './attendance.ts';
export { hasPaperClaims, paperCardHolder, paperCardsOf, takePaperCards } from './card-claims.ts';
export { consentOrg, recordConsent } from './consents.ts';
export { countGameRecords, moveGameRecords, removeGameRecords } from './games.ts';
export {
  adoptServerPass,
  changePass,
  createPass,
  passFieldsError,
  passSeenOn,
  passWithCode,
  touchPassDevice,
} from './passes.ts';
export type { PlayedGame } from './played-game.ts';
export { registerParticipation } from './record-kinds.ts';
export { withPassCode } from './records.ts';
export { creditWin, existingWinId, recordWin } from './wins.ts';

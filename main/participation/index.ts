export { correctAttendance, ensureAttendanceForWin, recordAttendance } from './attendance.ts';
export { paperCardHolder, paperCardsOf, takePaperCards } from './card-claims.ts';
export { consentOrg, queueConsent, recordConsent } from './consents.ts';
export { countGameRecords, moveGameRecords, removeGameRecords } from './games.ts';
export {
  adoptServerPass,
  changePass,
  createPass,
  mintPlayerCode,
  passFieldsError,
  passWithCode,
  queuePass,
  touchPassDevice,
} from './passes.ts';
export type { PlayedGame } from './played-game.ts';
export { queueParticipation, withPassCode } from './records.ts';
export { creditWin, existingWinId, recordWin } from './wins.ts';

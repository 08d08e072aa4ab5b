/** What all computers of a business tell of its players, and what they get back of each other. */
import {
  type AttendanceFact,
  type Period,
  type Scope,
  type Scoring,
  standings,
  type WinFact,
} from '../lib/common/competitions/scoring.ts';
import { Refusal } from '../lib/http/refusal.ts';
import { ENTITIES, type Entity } from '../lib/sync/outbox.ts';
import type { Passes } from './pass-site/passes.ts';
import type { Organisations } from './profiles.ts';
import { openRecords } from './records.ts';
import { type Call, type Routes, text } from './routes.ts';

const BROADCASTS_A_DAY = 2;
const DAY_MS = 24 * 60 * 60_000;

type Stored = Record<string, unknown>;
type SentCompetition = Scope & Period & Scoring & { status?: string };

interface Broadcast {
  requestId: string;
  at: number;
  /**
   * Kept from the time of sending, so that a repeated request reports the same number even if
   * players have changed since.
   */
  recipients: number;
}

/** The latest state of each record, by what its computers call it. */
interface Business {
  /**
   * The inner key is the one that keyOf gives, so a record sent again meets its earlier state.
   */
  records: Record<Entity, Record<string, Stored>>;
  broadcasts: Broadcast[];
}

/**
 * Builds new objects on each call, so that no two businesses share their records.
 */
const newBusiness = (): Business => ({
  records: Object.fromEntries(ENTITIES.map((entity) => [entity, {}])) as Business['records'],
  broadcasts: [],
});

/** Local ids of a Pass mean nothing here: its code is the same everywhere. */
const keyOf = (entity: Entity, record: Stored): string => {
  if (entity === 'passes') return text(record.code);
  // Consents are filed under their Pass, so a later consent for the same pass_id merges into the
  // earlier one.
  return text(entity === 'consents' ? record.pass_id : record.id);
};

/** The records of this kind that somebody did, as facts about a code. */
const factsOf = ({ records }: Business, entity: 'attendance' | 'wins') =>
  Object.values(records[entity])
    .filter(({ voided_at }) => !voided_at)
    .map((record) => ({ ...record, pass_id: record.pass_code }) as AttendanceFact & WinFact);

/**
 * Deleted passes stay stored, since standings still look up their names. Lists and counts of
 * players have to filter them out here.
 */
const livePasses = ({ records }: Business) => Object.values(records.passes).filter(({ deleted_at }) => !deleted_at);

/** Players who were at the venue, or anywhere; in here everybody has notifications on. */
const reachable = (business: Business, venueId: string): number => {
  if (!venueId) return livePasses(business).length;
  const there = Object.values(business.records.attendance).filter((record) => record.venue_id === venueId);
  // The set counts a player with several visits once, and a voided visit does not count.
  const codes = new Set(there.filter(({ voided_at }) => !voided_at).map(({ pass_code }) => pass_code));
  return livePasses(business).filter(({ code }) => codes.has(code)).length;
};

export const playerSyncRoutes = (organisations: Organisations, passes: Passes, folder: string | undefined): Routes => {
  const businesses = openRecords<Record<string, Business>>(folder, 'player-sync', {});

  const organisationOf = ({ signedIn }: Call) => {
    const organisation = organisations.of(signedIn().account);
    if (!organisation) throw new Refusal(409, 'This account belongs to no organisation.');
    return organisation;
  };
  const businessOf = (call: Call): Business => {
    const { id } = organisationOf(call);
    // Made at the first call of an organisation, even one that merely reads. It reaches the disk
    // with the next save.
    businesses.content[id] ??= newBusiness();
    return businesses.content[id];
  };

  return {
    'POST /player-sync/batch': (call) => {
      const { records } = businessOf(call);
      const skipped: { id: string }[] = [];
      // A fact is checked against the passes stored so far, so passes from the same batch help
      // only if ENTITIES puts them before the facts.
      for (const entity of ENTITIES) {
        const sent = call.body[entity];
        // Anything but a list counts as nothing sent.
        for (const record of Array.isArray(sent) ? (sent as Stored[]) : []) {
          const key = keyOf(entity, record);
          // A fact about an unknown code is left out and its id reported to the sender. Records
          // without a pass_code are not checked.
          if (record.pass_code && !records.passes[String(record.pass_code)]) skipped.push({ id: key });
          // What is absent stays: notification settings travel only when a host saves them.
          else records[entity][key] = { ...records[entity][key], ...record };
        }
      }
      // Goes through all stored passes, not just those sent now. The learn method ignores a code
      // or address that it already has, so repeating this adds no duplicates.
      for (const { code, email, display_name } of Object.values(records.passes)) {
        if (email) passes.learn({ code: text(code), email: text(email), displayName: text(display_name) });
      }
      businesses.save();
      return { rejected: [], skipped };
    },

    'GET /player-sync/players': (call) => ({
      players: livePasses(businessOf(call)).map(({ code, display_name }) => ({ code, display_name })),
    }),

    'GET /player-sync/competitions/:id/standings': (call) => {
      const business = businessOf(call);
      const competition = business.records.competitions[call.params.id ?? ''] as SentCompetition | undefined;
      if (!competition || competition.status === 'deleted') return { standings: [], unsynced: true };
      const { rules, multipliers } = competition;
      // In these facts pass_id holds the Pass's code, because factsOf puts it there. That is why
      // the table's pass_id is given back as code and used to look up the name.
      const facts = { attendance: factsOf(business, 'attendance'), wins: factsOf(business, 'wins') };
      // Each position is that of the first row with the same points, so points of 4, 4 and 1 give
      // positions 1, 1 and 3. This relies on rows with more points coming first.
      const table = standings({ competition, rules, multipliers, ...facts });
      return {
        standings: table.map(({ pass_id: code, ...standing }) => ({
          ...standing,
          position: table.findIndex(({ points }) => points === standing.points) + 1,
          code,
          display_name: business.records.passes[code]?.display_name,
        })),
      };
    },

    'POST /player-sync/push-broadcast': (call) => {
      const { name: title } = organisationOf(call);
      const business = businessOf(call);
      const { broadcasts } = business;
      // A day is the last 24 hours, not a calendar day.
      const today = broadcasts.filter(({ at }) => at > Date.now() - DAY_MS);
      // Broadcasts are appended in order of time, so the first of these is the next to drop out
      // and free a place.
      const resetsAt = today[0] ? new Date(today[0].at + DAY_MS).toISOString() : null;
      const answer = (recipients: number, sent: number) => {
        const remainingToday = Math.max(0, BROADCASTS_A_DAY - sent);
        return { recipients, remainingToday, limit: BROADCASTS_A_DAY, resetsAt, title, titleIsFallback: false };
      };

      const recipients = reachable(business, text(call.body.venueId));
      // Comes before the checks of id and message, so a preview needs neither.
      if (call.body.preview) return answer(recipients, today.length);
      const requestId = text(call.body.requestId);
      // Searches broadcasts of any age and comes before the limit, so a repeat gets its earlier
      // count even when the day's two are used up.
      const earlier = broadcasts.find((broadcast) => broadcast.requestId === requestId);
      if (earlier) return { ...answer(earlier.recipients, today.length), duplicate: true };
      if (!text(call.body.body)) throw new Refusal(400, 'Write a message first.');
      if (today.length >= BROADCASTS_A_DAY) {
        const details = { code: 'broadcast-limit', resetsAt };
        throw new Refusal(429, 'Your notifications for today are used up.', { details });
      }
      broadcasts.push({ requestId, at: Date.now(), recipients });
      businesses.save();
      // The list for today was made before the push, hence the one more: the first broadcast
      // counts as 0 + 1 and leaves 1.
      return answer(recipients, today.length + 1);
    },
  };
};

/*
 * Answers a signed-in host's requests about their account, organisation and milestones. Names are
 * checked before anything is changed. Accounts and organisations are then changed in place, so
 * each change needs a save after it to be kept.
 */
import { Refusal } from '../lib/http/refusal.ts';
import type { Account, Accounts } from './accounts.ts';
import { openRecords } from './records.ts';
import { type Call, type Routes, text } from './routes.ts';

const LONGEST_NAME = 120;

/**
 * Empty text passes here, while filledName refuses it first. A name of 120 characters is accepted
 * and one of 121 refused.
 */
const name = (value: unknown, what: string): string => {
  if (text(value).length > LONGEST_NAME) throw new Refusal(400, `${what} can have ${LONGEST_NAME} characters at most.`);
  return text(value);
};

const filledName = (value: unknown, what: string): string => {
  if (!text(value)) throw new Refusal(400, `${what} cannot be empty.`);
  return name(value, what);
};

interface Organisation {
  id: string;
  name: string;
}

/** The organisation that the account made for trying belongs to. Everyone else is a solo host. */
export const TRIAL_ORGANISATION: Organisation = { id: 'trial-organisation', name: 'Harbour Street Venues' };

export const openOrganisations = (folder: string | undefined) => {
  // The copy matters because a rename changes the stored object in place. Without a folder that
  // object would otherwise be the exported constant itself.
  const { content, save } = openRecords(folder, 'organisations', [{ ...TRIAL_ORGANISATION }]);
  // Hands out the stored object, not a copy, so a caller can change it and then save. An account
  // with no matching organisation gets undefined, and the caller decides how to refuse.
  return { of: (account: Account) => content.find(({ id }) => id === account.organisation_id), save };
};

export type Organisations = ReturnType<typeof openOrganisations>;

/** The host's account, its organisation and what it reports of its use. */
export const profileRoutes = (accounts: Accounts, organisations: Organisations, folder: string | undefined): Routes => {
  const milestones = openRecords<Record<string, unknown[]>>(folder, 'milestones', {});

  const organisationOf = (call: Call): Organisation => {
    const organisation = organisations.of(call.signedIn().account);
    if (!organisation) throw new Refusal(404, 'This account belongs to no organisation.');
    return organisation;
  };

  return {
    'GET /profiles/me': (call) => {
      const { account, session } = call.signedIn();
      // Takes the password out, so that the answer carries the rest of the account without it.
      const { password, ...profile } = account;
      return { ...profile, device_id: session.deviceId };
    },

    'POST /profiles/update': (call) => {
      const { account } = call.signedIn();
      const { businessname, firstname, lastname } = call.body;
      const changes = {
        ...(businessname !== undefined && { businessname: filledName(businessname, 'The business name') }),
        ...(firstname !== undefined && { firstname: name(firstname, 'The first name') }),
        ...(lastname !== undefined && { lastname: name(lastname, 'The last name') }),
      };
      // By now every name sent has passed its check, so one bad name leaves the whole account as
      // it was. Fields that were absent are not in the changes and keep their values.
      Object.assign(account, changes);
      accounts.save();
      return { success: true };
    },

    'GET /organisations/me': (call) => ({ organisation: organisationOf(call) }),

    'PATCH /organisations/me': (call) => {
      const organisation = organisationOf(call);
      // Accounts with the same organisation_id share this object, so the new name shows for all of
      // them.
      organisation.name = filledName(call.body.name, 'The name');
      organisations.save();
      return { organisation };
    },

    'POST /milestones': (call) => {
      const { id } = call.signedIn().account;
      if (!Array.isArray(call.body.milestones)) throw new Refusal(400, 'Send a list of milestones.');
      // New milestones go after the earlier ones, and repeated ones are kept.
      milestones.content[id] = [...(milestones.content[id] ?? []), ...call.body.milestones];
      milestones.save();
      return {};
    },
  };
};

/*
 * Supplies the console's two builder lists and the invitation text. Both queries fetch the whole
 * list and filter it here, requests by e-mail and organizations by name.
 */
import { inviteLink } from '#/accounts/invitations/invitations';
import { contains } from '#/i18n/words';
import { query } from '#/shell/data/queries';
import { listBuilderRequests, listOrganizations } from '#/shell/session/organizations';

/**
 * Derived from the loader's result, so the row type follows any change there.
 */
export type BuilderRequest = Awaited<ReturnType<typeof listBuilderRequests>>[number];

export const requestsLike = query('builderRequests', async (text: string) =>
  (await listBuilderRequests()).filter(({ email }) => contains(email, text)),
);

export const organizationsLike = query('organizations', async (text: string) =>
  (await listOrganizations()).filter(({ name }) => contains(name, text)),
);

/** What a builder without an account is sent. */
export const ownerInvitation = (company: string, token: string) =>
  `You've been added as the builder for "${company}" on Kol Vane. Open: ${inviteLink(token)}`;

import { typedAmount } from '#/i18n/numbers';
import type { ProjectV2 } from '#/qualitydocs/model/document';
import { timeAfter } from '#/qualitydocs/model/stamps';

export type Geo = NonNullable<ProjectV2['geo']>;

/** A document's profile as it is typed; without a document, the empty form. */
export function profileOf(doc?: ProjectV2) {
  const geo: Geo = doc?.geo ?? { label: doc?.location ?? '' };
  return {
    name: doc?.name ?? '',
    projectType: doc?.projectType ?? '',
    geo,
    date: doc?.date ?? '',
    completionDate: doc?.completionDate ?? '',
    client: doc?.client ?? '',
    amount: doc?.cost ? String(doc.cost.amount) : '',
    currency: doc?.cost?.currency || 'INR',
  };
}
export type Profile = ReturnType<typeof profileOf>;

export function withProfile(doc: ProjectV2, profile: Profile): ProjectV2 {
  const { projectType, geo, date, completionDate, currency } = profile;
  const location = geo.label.trim();
  const amount = typedAmount(profile.amount.replace(/[^\d.,]/g, ''));
  return {
    ...doc,
    name: profile.name.trim(),
    projectType,
    location,
    client: profile.client.trim(),
    date,
    cost: amount ? { amount, currency } : undefined,
    // What was filled once stays as a blank: a merge would fill a missing field from the older copy.
    geo: location || geo.lat !== undefined || doc.geo ? geo : undefined,
    completionDate: completionDate || (doc.completionDate && ''),
    profileAt: timeAfter(doc.profileAt),
  };
}

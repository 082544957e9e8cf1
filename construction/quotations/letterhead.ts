/** How each line of the letterhead is typed, in the profile and in a quotation. */
export const LETTERHEAD = {
  name: { placeholder: 'e.g. Sharma Constructions' },
  tagline: { placeholder: 'Turnkey construction & interiors' },
  phone: { placeholder: '98xxxxxxxx', inputMode: 'tel' },
  email: { placeholder: 'office@example.com' },
  address: { placeholder: 'Office / firm address', grows: true },
  gstin: { placeholder: '22AAAAA0000A1Z5', autoCapitalize: 'characters' },
} as const;

/*
 * Shows saved quotations as one list, with the business details and a tile for each template above
 * them. Both queries are loaded together: `profile` feeds the header card and the dialog, `saved`
 * feeds the rows. A tile opens the editor with the template's key as `tpl`, while a saved entry
 * goes to its card along with the action that converts it.
 */
import { useState } from 'react';
import { ProfileModal } from '#/construction/quotations/hub/ProfileModal';
import { QuotationCard } from '#/construction/quotations/hub/QuotationCard';
import { useConversion } from '#/construction/quotations/hub/useConversion';
import { businessProfile, savedQuotations } from '#/construction/quotations/store';
import { QUOTE_TEMPLATES } from '#/construction/quotations/templates/templates';
import { useData } from '#/shell/data/queries';
import { Card, Inline, ListScreen, SectionTitle, Stack, Tile, Tiles, Txt } from '#/ui/kit';

export default function QuotationHub() {
  // The list's callbacks pick their part of the loaded data by these two key names, so a key
  // renamed here must be renamed in `header`, `rows` and the dialog too.
  const data = useData({ saved: savedQuotations(), profile: businessProfile() });
  // The dialog is mounted only while this is true, so each opening starts with fresh state. It
  // gets null when there is no profile yet.
  const [profileOpen, setProfileOpen] = useState(false);
  // The hook serves the whole list and gives one id, so the card whose entry has that id is the
  // one shown as converting.
  const { convert, convertingId } = useConversion();
  return (
    <ListScreen
      data={data}
      header={({ profile }) => (
        <>
          <Txt kind="muted">
            Har naye prospect ko professional quotation bhejo — sahi price ke saath uss kaam ka
            poora quality-check plan bhi, taaki bharosa bane. Ready-made patterns se seconds me
            draft banao, ya purana quotation reuse / duplicate karo.
          </Txt>
          <Card onPress={() => setProfileOpen(true)}>
            <Inline>
              <Stack grow gap="xs">
                <Txt kind="label">YOUR BUSINESS</Txt>
                <Txt kind="strong">{profile?.name || 'Set up your business details →'}</Txt>
                {profile?.phone ? <Txt kind="muted">{profile.phone}</Txt> : null}
              </Stack>
              <Txt aria-hidden>✏️</Txt>
            </Inline>
          </Card>
          <SectionTitle title="Start a new quotation" />
          <Txt kind="muted">
            Pick the construction pattern that fits — everything comes pre-filled.
          </Txt>
          <Tiles columns={2}>
            {QUOTE_TEMPLATES.map(({ key, icon, name, desc }) => (
              <Tile
                key={key}
                icon={icon}
                label={name}
                hint={desc}
                hintLines={2}
                to={{ pathname: '/quotation/edit', params: { tpl: key } }}
              />
            ))}
          </Tiles>
          <SectionTitle title="Saved quotations" />
        </>
      )}
      rows={({ saved }) => saved}
      row={(entry) => (
        <QuotationCard
          entry={entry}
          converting={entry.id === convertingId}
          onConvert={() => convert(entry)}
        />
      )}
      empty="No saved quotations yet. Start one above — it auto-saves."
    >
      {profileOpen && (
        <ProfileModal profile={data.data?.profile ?? null} onClose={() => setProfileOpen(false)} />
      )}
    </ListScreen>
  );
}

/*
 * Runs the conversion of a quotation into a project as the user sees it: question, work, result.
 * It checks that the user has an organization of his own before convertQuotation touches the
 * backend.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { convertQuotation, type Invitation } from '#/construction/quotations/conversion';
import type { QuotationMeta } from '#/construction/quotations/quotation';
import { getQuotation } from '#/construction/quotations/store';
import { Alert } from '#/platform/alert';
import { useAction } from '#/shell/data/useAction';
import { useMembership } from '#/shell/session/membership';

/**
 * Each line opens with a line break because it is appended to the success message; 'none' adds
 * nothing. The Record type demands a text for every outcome.
 */
const INVITATION_LINE: Record<Invitation, string> = {
  none: '',
  sent: '\nClient ko invite bhi bhej diya (mobile).',
  unsent: '\nClient ko abhi koi message nahi gaya — invite ka link Members screen se share kijiye.',
  failed: '\nClient invite nahi ja paya — Members screen se dobara bhejiye.',
};

/** One conversion at a time; `convertingId` names its quotation. */
export function useConversion() {
  const { ownerOrg, error, refresh } = useMembership();
  const [lastId, setLastId] = useState<string>();

  async function doConvert({ id, number }: QuotationMeta) {
    // Set before the first wait, so the right card shows the progress from the start.
    setLastId(id);
    const quotation = await getQuotation(id);
    if (!quotation) return;
    // Must come before the test of ownerOrg, or a builder whose membership failed to load would be
    // told to become one.
    if (error) throw error; // whether he is a builder is not known
    if (!ownerOrg) {
      return Alert.alert(
        'Builder organization chahiye',
        'Project banane ke liye pehle builder banna hoga — Projects tab → “Request to become a builder”. Admin approve karega, phir project ban payega.',
      );
    }
    const { projectId, invitation } = await convertQuotation(quotation, ownerOrg.org_id);
    // The project exists by now, so a failed refresh must not be reported as a failed conversion.
    await refresh().catch(() => {});
    Alert.alert(
      'Project ban gaya ✓',
      `"${number}" ab ek project hai. Agreement review karke client ko approval ke liye bhejiye.${INVITATION_LINE[invitation]}`,
      [
        { text: 'Open agreement', onPress: () => router.push(`/project/${projectId}/agreement`) },
        { text: 'OK' },
      ],
    );
  }

  const { run, busy } = useAction(doConvert, {
    confirm: ({ number, clientName }) => ({
      title: 'Project banayein?',
      message: `"${number} · ${clientName || 'client'}" se ek naya project banega — quote ke items agreement ban jayenge aur client invite hoga.`,
      label: 'Convert',
    }),
    failed: 'Convert nahi ho paya',
  });
  // The last id is not cleared after a run, so it counts only while the action is busy.
  return { convert: run, convertingId: busy ? lastId : undefined };
}

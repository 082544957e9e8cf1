/*
 * Covers a project's page with a card that asks for Google Drive, as long as `drivePromptDue` says
 * so. Connecting and putting off both end in `closed`, which hides the card until the component is
 * mounted anew. Only putting off is stored, by `snoozeDrivePrompt`.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { connectDrive, driveConnected } from '#/shell/drive/connection';
import type { ProjectRole } from '#/shell/session/projects';
import { Message, Notice, PrimaryButton, TextButton, ui } from '#/ui/kit';
import { colors, spacing } from '#/ui/theme';
import { drivePromptDue, snoozeDrivePrompt } from './drivePrompt';

const TITLE = 'Google Drive connect karein';

/** Asks for the user's Drive. It is no `Sheet`: it covers the page, and leaves the way back open. */
export function DriveGate({ projectId, role }: { projectId: string; role: ProjectRole }) {
  const due = useData({ due: drivePromptDue(projectId, role) }).data?.due;
  const [closed, setClosed] = useState(false);
  const [trouble, setTrouble] = useState('');

  const connect = useAction(
    async () => {
      setTrouble('');
      // The error only goes into the text. Whether the card closes depends on `driveConnected`,
      // asked afterwards, so an attempt that ends without an error and without a connection still
      // shows a message, just with no reason in brackets.
      const { error } = await connectDrive();
      const connected = await driveConnected();
      if (connected) setClosed(true);
      else setTrouble(`Connect nahi ho paya${error ? ` (${error})` : ''} — dobara try karein.`);
      return connected;
    },
    {
      reloads: false,
      // For an attempt that throws; one that returns unconnected has set its own text above.
      failed: () => setTrouble('Connect nahi ho paya — internet check karke dobara try karein.'),
      // False after an unconnected attempt, so the success text needs a real connection.
      done: (connected) => connected && 'Google Drive connect ho gaya ✅',
    },
  );
  const later = () => {
    // Closes at once, without waiting for the store. `snoozeDrivePrompt` swallows its own failure,
    // so the dropped promise can't reject.
    setClosed(true);
    void snoozeDrivePrompt(projectId);
  };

  // `due` is undefined until its query has answered, so the page isn't covered meanwhile.
  if (!due || closed) return null;
  return (
    <ScrollView style={styles.scrim} contentContainerStyle={styles.frame}>
      <View role="dialog" aria-label={TITLE} style={styles.card}>
        <Message
          emoji="☁️"
          title={TITLE}
          text="Quality photos aur drawings aapke apne Google Drive me save hoti hain aur team ko wahi se dikhti hain. Ek baar connect karna hai — bas ek click."
        >
          {trouble ? <Notice tone="error" text={trouble} /> : null}
          <PrimaryButton label="🔗 Drive connect karein" action={connect} />
          <TextButton label="Baad me karunga" disabled={connect.busy} onPress={later} />
        </Message>
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  scrim: { ...StyleSheet.absoluteFill, backgroundColor: colors.scrim },
  frame: { alignItems: 'center', flexGrow: 1, justifyContent: 'center', padding: spacing.lg },
  card: { ...ui.popup, maxWidth: 420, padding: spacing.xl, width: '100%' },
});

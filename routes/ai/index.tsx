/*
 * Opens the assistant on the drawing given in the route's parameters, or without one when they are
 * absent.
 */
import { useLocalSearchParams } from 'expo-router';
import { AIScreen } from '#/calc/assistant/AIScreen';

type Params = { drawingFileId?: string; drawingName?: string };

export default function Assistant() {
  const { drawingFileId, drawingName } = useLocalSearchParams<Params>();
  // Another drawing is another conversation.
  return <AIScreen key={drawingFileId} drawingFileId={drawingFileId} drawingName={drawingName} />;
}

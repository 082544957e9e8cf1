/*
 * Lists the lectures that are filed by topic and adds new ones from a pasted link. The query fixes
 * the order and `groupByTopic` only cuts that list into sections.
 */
import { ask, backend } from '#/shell/data/backend';
import { query } from '#/shell/data/queries';
import type { Database } from '#/supabase/types';
import { parseYouTubeId } from './youTubeId';

export type TopicLecture = Database['public']['Tables']['topic_lectures']['Row'];

/**
 * `sort_order` ranks lectures within a topic; creation time and id decide between equal ranks.
 */
const listTopicLectures = () =>
  ask(
    backend
      .from('topic_lectures')
      .select()
      .order('topic')
      .order('sort_order')
      .order('created_at')
      .order('id'),
  );
export const topicLectures = query('topic lectures', listTopicLectures);

/** Topics and their lectures keep the order of the list. */
export const groupByTopic = (lectures: readonly TopicLecture[]) =>
  [...new Set(lectures.map(({ topic }) => topic))].map((topic) => ({
    topic,
    items: lectures.filter((lecture) => lecture.topic === topic),
  }));

export const NO_VIDEO_ID = 'Could not read a YouTube video id from that link.';

export async function addTopicLecture(
  id: string,
  typed: { topic: string; title: string; youtubeUrl: string },
) {
  const youtube_id = parseYouTubeId(typed.youtubeUrl);
  // Thrown before anything is sent, so a link without a readable id never leaves a row behind.
  if (!youtube_id) throw new Error(NO_VIDEO_ID);
  const row = { id, topic: typed.topic.trim(), title: typed.title.trim(), youtube_id };
  await ask(backend.from('topic_lectures').upsert(row, { ignoreDuplicates: true }));
}

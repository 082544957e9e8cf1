/*
 * Shows the project's own community feed, with the team's members handed over as people to tag.
 */
import { useLocalSearchParams } from 'expo-router';
import { Feed } from '#/learning/community/Feed';
import { feedOf } from '#/learning/community/feeds';
import { useData } from '#/shell/data/queries';
import { membersOf } from '#/shell/session/projects';

export default function ProjectCommunity() {
  const { id } = useLocalSearchParams<{ id: string }>();
  // Only the posts go to the feed as its data, so their loading and failure decide what the page
  // shows.
  const data = useData({ posts: feedOf(id) });
  // Loaded apart: without the team's list the feed still works, only nobody is suggested.
  const members = useData({ members: membersOf(id) }).data?.members;
  return (
    <Feed
      project={id}
      data={data}
      members={members}
      placeholder="Share an update or ask the team… use @ to tag"
      empty="No posts yet. Start the conversation."
    />
  );
}

/*
 * Shows the community feed, or that of one project. The choice in the scope bar is the only state;
 * it decides which posts are read and which placeholder is shown.
 */
import { useState } from 'react';
import { Feed } from '#/learning/community/Feed';
import { type FeedScope, feedOf } from '#/learning/community/feeds';
import { ScopeBar } from '#/learning/community/ScopeBar';
import { useData } from '#/shell/data/queries';
import { membersOf } from '#/shell/session/projects';

export default function CommunityTab() {
  const [project, setProject] = useState<FeedScope>(null);
  // Null stands for the whole community, which has no member list to ask for.
  const data = useData({ posts: feedOf(project), members: project !== null && membersOf(project) });
  return (
    <>
      <ScopeBar value={project} onChange={setProject} />
      <Feed
        project={project}
        data={data}
        members={data.data?.members}
        placeholder={
          project === null
            ? 'Share something with the community…'
            : 'Share with the project team… use @ to tag'
        }
        empty="No posts yet. Be the first to share."
      />
    </>
  );
}

/*
 * Switches between finding and posting work. Each tab names its page component, and the chosen
 * page gets the tab bar as its `top`.
 */
import { useState } from 'react';
import { FindWork } from '#/construction/workboard/FindWork';
import { PostWork } from '#/construction/workboard/PostWork';
import { optionsOf, Tabs } from '#/ui/kit';

const TABS = {
  find: { label: 'Kaam pao', icon: 'search', Page: FindWork },
  post: { label: 'Contractor dhundo', icon: 'campaign', Page: PostWork },
};
const OPTIONS = optionsOf(TABS, (tab) => TABS[tab].label);

export default function WorkBoardScreen() {
  const [tab, setTab] = useState<keyof typeof TABS>('find');
  // The two pages are different components, so switching unmounts the old one and drops its local
  // state.
  const { Page } = TABS[tab];
  return (
    <Page
      top={
        <Tabs options={OPTIONS} iconOf={(key) => TABS[key].icon} value={tab} onChange={setTab} />
      }
    />
  );
}

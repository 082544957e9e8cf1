/*
 * Lists the open work a tradesman can quote for, under his own work profile and above the quotes
 * he has sent. One useData call loads profile, posts and quotes, and the slots of ListScreen draw
 * from that result. What he types into a quote box is kept here by post id and handed down to
 * OpenPostCard, which reports each change back.
 */
import { type ReactNode, useState } from 'react';
import { joined } from '#/i18n/words';
import { useData } from '#/shell/data/queries';
import {
  Card,
  Choice,
  EmptyState,
  IconLine,
  ListScreen,
  Row,
  SectionTitle,
  StatusBadge,
} from '#/ui/kit';
import { type MyQuote, myQuotes, mySubProfile, openWorkPosts } from './board';
import { OpenPostCard, type QuoteBox, quoteBoxOf } from './OpenPostCard';
import { Contact } from './parts';
import { tradeIcon } from './trades';
import { WorkProfile } from './WorkProfile';
import { MY_QUOTE_STATUS, offerText } from './wording';

const FILTERS = [
  { key: true, label: 'Sirf mere trades' },
  { key: false, label: 'Sab kaam' },
];

/** The tradesman's side of the board. */
export function FindWork({ top }: { top: ReactNode }) {
  const data = useData({ profile: mySubProfile(), posts: openWorkPosts(), quotes: myQuotes() });
  // Applies only once there is a profile: without one the choice is hidden and the posts of all
  // trades are listed. His own posts are left out either way.
  const [ownTrades, setOwnTrades] = useState(true);
  // Holds only the fields touched, by post id, and each row lays them over the saved quote. With a
  // saved rate of 22 and { days: '8' } typed, the box shows 22 and 8. Dropping the entry after
  // sending also closes the box, as quoteBoxOf starts with open false.
  const [typed, setTyped] = useState<Record<string, Partial<QuoteBox>>>({});
  return (
    <ListScreen
      data={data}
      top={top}
      header={({ profile }) => (
        <>
          <SectionTitle title="Mera kaam profile" />
          <WorkProfile profile={profile} />
          <SectionTitle title="Khule kaam" />
          {profile ? <Choice options={FILTERS} value={ownTrades} onChange={setOwnTrades} /> : null}
        </>
      )}
      rows={({ profile, posts }) =>
        posts.filter(
          (post) =>
            !post.is_mine && (!ownTrades || !profile || profile.trades.includes(post.trade)),
        )
      }
      row={(post, { quotes }) => (
        <OpenPostCard
          post={post}
          box={{
            ...quoteBoxOf(quotes.find(({ id }) => id === post.my_quote_id)),
            ...typed[post.id],
          }}
          onChange={(patch) =>
            setTyped((all) => ({ ...all, [post.id]: { ...all[post.id], ...patch } }))
          }
          onSent={() => setTyped(({ [post.id]: _, ...others }) => others)}
        />
      )}
      empty={
        <EmptyState
          icon="search"
          text="Abhi koi khula kaam nahi. Jaise hi aapke trade + city ka kaam post hoga, notification aa jayegi."
        />
      }
      footer={({ quotes }) =>
        quotes.length > 0 && (
          <>
            <SectionTitle title="Mere quotes" />
            {quotes.map((quote) => (
              <MyQuoteCard key={quote.id} quote={quote} />
            ))}
          </>
        )
      }
    />
  );
}

/**
 * The poster's contact shows only on an awarded quote. No unit is passed to offerText, so a
 * per-unit rate of 22 reads ₹22/unit.
 */
function MyQuoteCard({ quote }: { quote: MyQuote }) {
  return (
    <Card>
      <Row
        oneLine
        title={`${tradeIcon(quote.post_trade)} ${quote.post_title}`}
        end={<StatusBadge status={quote.status} table={MY_QUOTE_STATUS} />}
      />
      <IconLine icon="location_on" text={joined(quote.post_city, offerText(quote))} />
      {quote.status === 'awarded' ? (
        <Contact
          title="🎉 Ye kaam aapko mila! Builder se baat kijiye:"
          name={quote.poster_name}
          mobile={quote.poster_mobile}
          email={quote.poster_email}
          hint="Builder aapko apne project me invite karega — attendance, work order aur bill sab app me hi chalega."
        />
      ) : null}
    </Card>
  );
}

/*
 * Lets a poster put up work, follow his posts and award one of the quotes. NewPost sits above the
 * list; each post is a card that loads its quotes when opened. Awarding sends the quote as it was
 * displayed, so the backend can refuse it if the sub-contractor has changed it since. Once a post
 * is awarded, its card shows the winner's contact whether open or folded.
 */
import { type ReactNode, useState } from 'react';
import { counted, joined } from '#/i18n/words';
import { Alert } from '#/platform/alert';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import {
  Card,
  EmptyState,
  Fold,
  IconLine,
  Inline,
  Links,
  ListScreen,
  Loaded,
  PrimaryButton,
  Row,
  Rows,
  SectionTitle,
  Spinner,
  Stack,
  StatusBadge,
  TextButton,
  Txt,
} from '#/ui/kit';
import {
  awardWorkQuote,
  closeWorkPost,
  myWorkPosts,
  postQuotesOf,
  type WorkPost,
  type WorkQuote,
} from './board';
import { NewPost } from './NewPost';
import { Contact } from './parts';
import { tradeIcon } from './trades';
import { offerText, POST_STATUS, QUOTE_STATUS, qtyText, rateText, refusalText } from './wording';

/** The poster's side of the board. */
export function PostWork({ top }: { top: ReactNode }) {
  const data = useData({ posts: myWorkPosts() });
  return (
    <ListScreen
      data={data}
      top={top}
      header={() => (
        <>
          <NewPost />
          <SectionTitle title="Mere posts" />
        </>
      )}
      rows={({ posts }) => posts}
      row={(post) => <PostCard post={post} />}
      empty={
        <EmptyState
          icon="campaign"
          text="Aapne abhi koi kaam post nahi kiya. Kaam post karte hi matching sub-contractors ko notification jayegi aur unke rate quotes yahin dikhenge."
        />
      }
    />
  );
}

function PostCard({ post }: { post: WorkPost }) {
  const [open, setOpen] = useState(false);
  // Confirmed first, since closing also tells those who have quoted. The button is offered only
  // while the post is open.
  const close = useAction(() => closeWorkPost(post.id), {
    confirm: {
      title: 'Post band karein?',
      message: 'Sab quoters ko khabar chali jayegi.',
      label: 'Band karo',
      danger: true,
    },
    failed: 'Failed',
  });
  // The title is held to one line while the card is folded and may wrap once it is open.
  const head = (
    <>
      <Row
        oneLine={!open}
        title={`${tradeIcon(post.trade)} ${post.title}`}
        end={<StatusBadge status={post.status} table={POST_STATUS} />}
      />
      <Inline wrap gap="xs">
        <IconLine icon="location_on" text={`${joined(post.city, qtyText(post))} ·`} />
        <IconLine icon="chat_bubble" text={counted(post.quote_count, 'quote')} />
      </Inline>
    </>
  );
  // The fold has no content of its own and serves only as the switch; the quotes are drawn further
  // down so that the contact stays above them. They are mounted only while open, so a folded card
  // doesn't ask for them. Posts that are no longer open lose both buttons, but their head still
  // unfolds the quotes.
  return (
    <Card>
      <Fold head={head} open={open} onToggle={setOpen}>
        {null}
      </Fold>
      {post.status === 'awarded' && post.awarded_name ? (
        <Contact
          title="✅ Awarded — contact:"
          name={post.awarded_name}
          mobile={post.awarded_mobile}
          email={post.awarded_email}
          hint="Ab ise apne project me invite karein (Project → Members → email invite) — work order, attendance aur billing sab wahin milega."
        />
      ) : null}
      {open ? <Quotes post={post} /> : null}
      {post.status === 'open' ? (
        <Links>
          <TextButton
            label={open ? 'Quotes chhupao' : 'Quotes dekho ›'}
            onPress={() => setOpen(!open)}
          />
          <TextButton label="Post band karo" tone="error" action={close} />
        </Links>
      ) : null}
    </Card>
  );
}

function Quotes({ post }: { post: WorkPost }) {
  const data = useData({ quotes: postQuotesOf(post.id) });
  // One action serves all rows, so while an award is running every Award button of this post is
  // disabled and a second can't be started alongside.
  const award = useAction(awardWorkQuote, {
    // Gets the quote given to run, so the question names the sub-contractor and the very rate
    // being accepted, for example ₹22/sqft.
    confirm: (quote) => ({
      title: 'Kaam award karein?',
      message: `${quote.sub_name || 'Is sub-contractor'} ko "${post.title}" — ${rateText(quote, post.unit)}.\n\nAward hote hi dono ko ek-doosre ka contact dikhega aur baaki quotes close ho jayenge.`,
      label: 'Award ✓',
    }),
    failed: 'Could not award',
    explain: refusalText,
    // The call's answer isn't needed: the name comes from the quote that was passed to run.
    after: (_, quote) =>
      Alert.alert(
        'Awarded 🎉',
        `${quote.sub_name || 'Sub-contractor'} ko kaam mil gaya — contact neeche dikh raha hai. Ab use apne project me Members se invite karein, taaki attendance/work-order/billing sab app me chale.`,
      ),
  });
  // Loaded is given the quotes alone in place of the whole result, so its empty text and its child
  // both deal with the plain list. Until loading is done the list is undefined. An Award button
  // needs an open post and a submitted quote; otherwise the status is shown.
  return (
    <Loaded
      query={{ ...data, data: data.data?.quotes }}
      loading={<Spinner />}
      empty={
        <Txt kind="muted">
          Abhi koi quote nahi aaya. Notification ja chuki hai — thoda intezaar kijiye.
        </Txt>
      }
    >
      {(quotes) => (
        <Rows>
          {quotes.map((quote) => (
            <Inline key={quote.id}>
              <Offer quote={quote} unit={post.unit} />
              {post.status === 'open' && quote.status === 'submitted' ? (
                <PrimaryButton
                  small
                  label="Award"
                  tone="success"
                  disabled={award.busy}
                  onPress={() => award.run(quote)}
                />
              ) : (
                <StatusBadge status={quote.status} table={QUOTE_STATUS} />
              )}
            </Inline>
          ))}
        </Rows>
      )}
    </Loaded>
  );
}

/**
 * City, note and mobile are drawn only when the quote carries them. The number is selectable so
 * that it can be copied.
 */
function Offer({ quote, unit }: { quote: WorkQuote; unit: string | null }) {
  return (
    <Stack grow gap="xs">
      <Inline wrap gap="xs">
        <Txt>{`${quote.sub_name || 'Sub-contractor'}${quote.sub_city ? ' ·' : ''}`}</Txt>
        {quote.sub_city ? <IconLine icon="location_on" text={quote.sub_city} /> : null}
      </Inline>
      <Txt kind="strong">{offerText(quote, unit)}</Txt>
      {quote.note ? <Txt kind="muted">{quote.note}</Txt> : null}
      {quote.sub_mobile ? <Txt selectable tone="success">{`📞 ${quote.sub_mobile}`}</Txt> : null}
    </Stack>
  );
}

/*
 * Shows one open post as a folding card with a form to send, update or withdraw a quote. The card
 * keeps no typed text itself: the parent owns the box, the card sends it patches through onChange,
 * and onSent tells it to drop them. Because an update replaces the earlier quote whole, the form
 * starts from that quote and sends all its fields again.
 */
import { prettyDate } from '#/i18n/days';
import { num, typedAmount } from '#/i18n/numbers';
import { joined } from '#/i18n/words';
import { Alert } from '#/platform/alert';
import { useAction } from '#/shell/data/useAction';
import {
  Badge,
  Card,
  Choice,
  Columns,
  Fold,
  GhostButton,
  IconLine,
  Inline,
  Links,
  NumberField,
  PrimaryButton,
  Row,
  TextButton,
  TextField,
  Txt,
} from '#/ui/kit';
import { type MyQuote, type OpenPost, submitWorkQuote, withdrawWorkQuote } from './board';
import { tradeIcon, tradeLabel } from './trades';
import { qtyText, refusalText } from './wording';

/** A quote box as it opens: with all of the user's earlier quote, as an update replaces it whole. */
export const quoteBoxOf = (mine?: MyQuote) => ({
  open: false,
  rate: String(mine?.rate ?? ''),
  rateType: mine?.rate_type ?? 'per_unit',
  days: String(mine?.days ?? ''),
  crew: String(mine?.crew ?? ''),
  note: mine?.note ?? '',
});
/**
 * Numbers are held as text, as typed; a missing one is '' and becomes null or 0 only on sending.
 */
export type QuoteBox = ReturnType<typeof quoteBoxOf>;

type Props = {
  post: OpenPost;
  box: QuoteBox;
  onChange: (patch: Partial<QuoteBox>) => void;
  /** Closes the box and forgets what was typed: it opens again with the quote as it is by then. */
  onSent: () => void;
};

export function OpenPostCard(props: Props) {
  const { post, box, onChange } = props;
  // Only a standing quote counts. After a withdrawal or a rejection the card reads as not quoted
  // and offers the form for a fresh quote.
  const quoted = post.my_status === 'submitted';
  const place = post.location_hint ? `${post.city} (${post.location_hint})` : post.city;
  const head = (
    <>
      <Row title={`${tradeIcon(post.trade)} ${post.title}`} oneLine={!box.open} />
      <Inline>
        {quoted ? (
          <Badge label="✓ Quoted" tone="success" />
        ) : (
          <Badge label={tradeLabel(post.trade)} tone="primary" />
        )}
      </Inline>
      <IconLine
        icon="location_on"
        text={joined(
          place,
          qtyText(post),
          post.quote_by && `quote by ${prettyDate(post.quote_by)}`,
        )}
      />
      <Txt kind="muted">{`Post: ${post.poster_name || '—'}`}</Txt>
      {post.description ? <Txt kind="small">{post.description}</Txt> : null}
    </>
  );
  // Head and text button both open the box through the same patch. The button goes away while the
  // box is open, and the head can close it again.
  return (
    <Card>
      <Fold head={head} open={box.open} onToggle={(open) => onChange({ open })}>
        <QuoteForm {...props} quoted={quoted} />
      </Fold>
      {box.open ? null : (
        <Links>
          <TextButton
            label={quoted ? 'Quote dekhein / update karein ›' : 'Rate quote karein ›'}
            onPress={() => onChange({ open: true })}
          />
        </Links>
      )}
    </Card>
  );
}

function QuoteForm({ post, box, onChange, onSent, quoted }: Props & { quoted: boolean }) {
  // Ties an input to one key of the box and patches that key alone, leaving the others as they
  // are. The open flag is excluded because it is a boolean and belongs to the fold, not to an
  // input.
  const field = (name: Exclude<keyof QuoteBox, 'open'>) => ({
    value: box[name],
    onChange: (value: string) => onChange({ [name]: value }),
  });
  // Text that gives no amount counts as 0, and the check refuses 0, so a quote can't go out
  // without a rate.
  const rate = typedAmount(box.rate) ?? 0;
  // Days and crew are optional: blank or 0 is sent as null. The note is trimmed, and one of spaces
  // alone goes as null.
  const send = useAction(
    () =>
      submitWorkQuote({
        postId: post.id,
        rate,
        rateType: box.rateType,
        days: num(box.days) || null,
        crew: num(box.crew) || null,
        note: box.note.trim() || null,
      }),
    {
      check: () =>
        !rate && ['Rate likhiye', 'Apna rate daaliye — ye sirf kaam post karne wale ko dikhega.'],
      failed: 'Could not send',
      explain: refusalText,
      after: () => {
        onSent();
        Alert.alert(
          'Quote bheja ✓',
          'Aapka rate sirf kaam post karne wale ko dikhega. Awarded hone par aapko unka contact milega.',
        );
      },
    },
  );
  // Takes the quote's id when run, after the user has confirmed. The button shows only while a
  // quote stands, and nothing runs if the post carries no quote id.
  const withdraw = useAction(withdrawWorkQuote, {
    confirm: {
      title: 'Quote wapas lein?',
      message: 'Aapka quote is kaam se hat jayega.',
      label: 'Withdraw',
      danger: true,
    },
    failed: 'Failed',
  });
  // The keys are what is stored with the quote, and rateText tests for 'lumpsum', so they must
  // stay in step. For a post in sqft the first label reads "per sqft".
  const rateTypes = [
    { key: 'per_unit', label: `per ${post.unit || 'unit'}` },
    { key: 'lumpsum', label: 'Lumpsum' },
  ];
  return (
    <>
      <Txt kind="strong">
        {quoted
          ? 'Apna quote update karein'
          : 'Apna rate quote karein (blind — sirf poster dekhega)'}
      </Txt>
      <NumberField label="Rate ₹" {...field('rate')} />
      <Choice options={rateTypes} {...field('rateType')} />
      <Columns>
        <NumberField label="Kitne din me" {...field('days')} />
        <NumberField label="Labour/din" {...field('crew')} />
      </Columns>
      <TextField
        multiline
        placeholder="Note (experience, shart, material kaun dega…)"
        {...field('note')}
      />
      <PrimaryButton label={quoted ? 'Update quote' : 'Quote bhejo'} action={send} />
      {quoted ? (
        <GhostButton
          label="Quote withdraw karo"
          tone="error"
          loading={withdraw.busy}
          onPress={() => post.my_quote_id && withdraw.run(post.my_quote_id)}
        />
      ) : null}
    </>
  );
}

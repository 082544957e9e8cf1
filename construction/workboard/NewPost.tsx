/*
 * Starts as a button and opens into a form that posts new work to the board. The form keeps
 * everything as text; on sending, the checks run over that text and the call turns it into
 * numbers, nulls and a trade key. After a post the form is cleared but for the city, folds up, and
 * an alert tells how many sub-contractors were notified.
 */
import { useState } from 'react';
import { todayStr } from '#/i18n/days';
import { num } from '#/i18n/numbers';
import { Alert } from '#/platform/alert';
import { useAction } from '#/shell/data/useAction';
import { useRetryId } from '#/shell/data/useRetryId';
import {
  Card,
  CardTitle,
  Columns,
  DatePickerField,
  Field,
  GhostButton,
  NumberField,
  PrimaryButton,
  SearchableSelect,
  TextField,
  Txt,
  useForm,
} from '#/ui/kit';
import { createWorkPost } from './board';
import { TRADES, tradeLabel, tradeText } from './trades';
import { postedText } from './wording';

/**
 * Must keep the order of TRADES, because the chosen text is turned back into a key by its
 * position.
 */
const TRADE_TEXTS = TRADES.map(({ key }) => tradeText(key));
const WHICH_TRADE = 'Kis type ka contractor chahiye?';
const BLANK = {
  title: '',
  trade: '',
  qty: '',
  unit: '',
  city: '',
  hint: '',
  details: '',
  quoteBy: '',
};

export function NewPost() {
  const [open, setOpen] = useState(false);
  const { values, field, reset } = useForm(BLANK);
  // The select stores the text shown, not the key. With nothing chosen indexOf gives -1,
  // TRADES[-1] is undefined and trade becomes '', which the check refuses.
  const trade = TRADES[TRADE_TEXTS.indexOf(values.trade)]?.key ?? '';
  // Supplies the id that createWorkPost sends along with the values.
  const once = useRetryId();
  // Optional fields go as null when blank, and a quantity of 0 counts as blank too.
  const post = useAction(
    () =>
      once(values, (id) =>
        createWorkPost({
          id,
          title: values.title.trim(),
          trade,
          tradeLabel: tradeLabel(trade),
          qty: num(values.qty) || null,
          unit: values.unit.trim() || null,
          city: values.city.trim(),
          locationHint: values.hint.trim() || null,
          description: values.details.trim() || null,
          quoteBy: values.quoteBy || null,
        }),
      ),
    {
      // The first failing check decides the message, so the order follows the form from top to
      // bottom. Title and city are trimmed first, so spaces alone don't pass.
      check: () => {
        if (!values.title.trim())
          return ['Kaam ka naam', 'Kya kaam karwana hai — chhota sa title likhiye.'];
        if (!trade) return ['Trade chuniye', WHICH_TRADE];
        if (!values.city.trim())
          return ['City likhiye', 'Kaam kis city me hai? Sub-contractors ko post me city dikhegi.'];
        // Compares text, which is right only while both dates are written year first with padded
        // months and days. Today itself passes.
        if (values.quoteBy && values.quoteBy < todayStr())
          return ['Quote deadline', 'Ye date nikal chuki hai — aaj ya aage ki date chuniye.'];
      },
      failed: 'Could not post',
      // The trade in the message was worked out before the reset, so it still names the trade just
      // posted.
      after: ({ notified }) => {
        reset('title', 'trade', 'qty', 'unit', 'hint', 'details', 'quoteBy'); // the city stays
        setOpen(false);
        Alert.alert('Kaam post ho gaya ✓', postedText(notified, trade));
      },
    },
  );

  // Cancel only hides the form: its state lives in this component, so what was typed is there when
  // it opens again.
  if (!open) return <PrimaryButton label="＋ Naya kaam post karo" onPress={() => setOpen(true)} />;
  return (
    <Card>
      <CardTitle>Naya kaam post karo</CardTitle>
      <Txt kind="muted">
        Us trade ke saare registered sub-contractors ko turant notification jayegi (har city me —
        post me aapki city dikhegi). Kisi ka number share nahi hota. Quotes blind aate hain: sirf
        aap dekhte hain.
      </Txt>
      <TextField
        label="Kaam"
        placeholder="e.g. G+2 ka plaster karwana hai"
        maxLength={200}
        {...field('title')}
      />
      <Field label={WHICH_TRADE}>
        <SearchableSelect
          label={WHICH_TRADE}
          placeholder="Trade chuniye"
          options={TRADE_TEXTS}
          {...field('trade')}
        />
      </Field>
      <Columns>
        <NumberField label="Qty (optional)" {...field('qty')} />
        <TextField label="Unit (sqft, cum…)" autoCapitalize="none" {...field('unit')} />
      </Columns>
      <Columns>
        <TextField label="City" {...field('city')} />
        <TextField label="Area / site hint" {...field('hint')} />
      </Columns>
      <TextField
        multiline
        placeholder="Details (kaam, material kaun dega, timeline…)"
        {...field('details')}
      />
      <DatePickerField
        label="Quote deadline (optional)"
        placeholder="Kab tak quotes chahiye"
        {...field('quoteBy')}
      />
      <PrimaryButton label="Post karo + notification bhejo" action={post} />
      <GhostButton
        label="Cancel"
        tone="neutral"
        disabled={post.busy}
        onPress={() => setOpen(false)}
      />
    </Card>
  );
}

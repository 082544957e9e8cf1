/*
 * Lays out the whole quotation editor, from the status and the sender's details down to the notes.
 * It keeps no state of its own: each input shows a value from the quotation and reports a change
 * as a patch through edit. Plain fields are bound by a small helper, the sender's nested details
 * by a second one, and items, conditions and quality picks are left to their own components, which
 * get the same edit.
 */
import { LETTERHEAD } from '#/construction/quotations/letterhead';
import {
  type BusinessProfile,
  type Quotation,
  STATUS_LABEL,
} from '#/construction/quotations/quotation';
import { Card, Choice, Columns, Inline, optionsOf, SectionTitle, TextField, Txt } from '#/ui/kit';
import { Conditions } from './Conditions';
import { FigureField } from './FigureField';
import { Items, Totals } from './Prices';
import { QualityPicks } from './QualityPicks';
import type { Edit } from './useAutosaved';

/**
 * Picking "accepted" by hand only patches the status. Making a project is the work of
 * convertQuotation, which sets the same status near its end.
 */
const STATUSES = optionsOf(STATUS_LABEL, (status) => STATUS_LABEL[status]);

export function QuotationForm({ quotation, edit }: { quotation: Quotation; edit: Edit }) {
  // The type parameter ties the value to its field, so field('status') offers a status and not
  // just some string, and a misspelt name does not compile.
  const field = <Name extends keyof Quotation>(name: Name) => ({
    value: quotation[name],
    onChange: (value: Quotation[Name]) => edit({ [name]: value }),
  });
  // Brings the shared props from LETTERHEAD along. Order matters where it is spread: the GSTIN
  // placeholder stands after the spread, so it wins over one from there. Details that were never
  // filled in show as empty text.
  const from = (name: keyof BusinessProfile) => ({
    ...LETTERHEAD[name],
    value: quotation.from[name] ?? '',
    // The patch is merged one level deep, so the other details must be copied along. Sending only
    // { phone } would replace the whole sender and lose its name and address.
    onChange: (text: string) => edit({ from: { ...quotation.from, [name]: text } }),
  });
  // The days of validity are rounded and kept from going below zero before they are stored: 7.6
  // becomes 8, and -3 becomes 0.
  return (
    <>
      <Card>
        <Inline between>
          <Txt kind="heading" tone="primary">
            {quotation.number}
          </Txt>
          <Txt kind="muted">{quotation.templateName}</Txt>
        </Inline>
        <Choice options={STATUSES} {...field('status')} />
      </Card>

      <SectionTitle title="From — your business" />
      <Card>
        <TextField label="Firm / contractor name" {...from('name')} />
        <TextField label="Tagline" {...from('tagline')} />
        <Columns min={140}>
          <TextField label="Phone" {...from('phone')} />
          <TextField label="GSTIN" {...from('gstin')} placeholder="optional" />
        </Columns>
        <TextField label="Address" {...from('address')} />
      </Card>

      <SectionTitle title="Quotation for — prospect" />
      <Card>
        <TextField
          label="Client / prospect name"
          placeholder="Mr. / Ms. …"
          {...field('clientName')}
        />
        <Columns min={140}>
          <TextField
            label="Client phone"
            placeholder="optional"
            inputMode="tel"
            {...field('clientPhone')}
          />
          <FigureField
            whole
            label="Valid (days)"
            value={quotation.validityDays}
            onChange={(days) => edit({ validityDays: Math.max(0, Math.round(days)) })}
          />
        </Columns>
        <TextField
          grows
          label="Client address"
          placeholder="optional"
          {...field('clientAddress')}
        />
        <TextField
          grows
          label="Site address"
          placeholder="Project / site location"
          {...field('siteAddress')}
        />
      </Card>

      <SectionTitle title="Project & scope" />
      <Card>
        <TextField
          label="Project / work title"
          placeholder="e.g. G+1 residence at Station Road"
          {...field('title')}
        />
        <TextField grows label="Scope summary" placeholder="What is covered…" {...field('scope')} />
      </Card>

      <SectionTitle title="Priced items" />
      <Items items={quotation.items} edit={edit} />
      <Totals quotation={quotation} edit={edit} />

      <SectionTitle title="Quality assurance to attach" />
      <QualityPicks ids={quotation.qualityWorkIds} level={quotation.qualityLevel} edit={edit} />

      <SectionTitle title="Payment schedule" />
      <Card>
        <TextField
          grows
          label="Payment terms (one stage per line)"
          style={{ minHeight: 110, textAlignVertical: 'top' }}
          {...field('paymentTerms')}
        />
      </Card>

      <SectionTitle title="Terms & conditions" />
      <Conditions terms={quotation.terms} edit={edit} />

      <SectionTitle title="Notes" />
      <Card>
        <TextField
          multiline
          placeholder="Any extra note for the client (optional)…"
          {...field('notes')}
        />
      </Card>
    </>
  );
}

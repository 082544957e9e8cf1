/*
 * Asks for leave from one day to another. The form's values go through a check of the dates before
 * requestLeave sends them. A successful request closes the sheet and clears the form, while
 * closing it by hand leaves the form as it is.
 */
import { LEAVE_TYPES, type LeaveType, requestLeave } from '#/construction/staff/leave';
import { useProject } from '#/construction/useProject';
import { capitalised } from '#/i18n/words';
import { useAction } from '#/shell/data/useAction';
import { Choice, DatePickerField, FormSheet, TextField, useForm } from '#/ui/kit';

const TYPES = LEAVE_TYPES.map((key) => ({
  key,
  label: capitalised(key),
}));

type Asked = { from: string; to: string; type: LeaveType; reason: string };

/** Stays mounted: what was filled in outlasts "Cancel". */
export function LeaveSheet({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const { id: projectId } = useProject();
  const { values, field, reset } = useForm<Asked>({ from: '', to: '', type: 'casual', reason: '' });
  const { from, type } = values;
  // An empty end date means a single day: the start date is sent as both ends.
  const to = values.to || from;
  const send = useAction(
    () => requestLeave({ projectId, from, to, type, reason: values.reason.trim() || null }),
    {
      // The dates are compared as text, which is right only while they are written year first,
      // with padded months and days. "2026-05-09" after a start of "2026-05-10" is refused; the
      // same day passes.
      check: () =>
        from
          ? to < from && ['Date galat hai', 'End date start date ke baad honi chahiye.']
          : ['Date chuniye', 'Leave ki start date select karein.'],
      failed: 'Could not request',
      // Clearing is needed because the sheet stays mounted: without it, the next opening would
      // show the request already sent.
      after: () => {
        onClose();
        reset();
      },
      sound: 'submission',
      done: 'Leave requested — your builder has been notified and will approve or reject it.',
    },
  );
  return (
    <FormSheet
      title="Request leave"
      saveLabel="Send request"
      visible={visible}
      action={send}
      onClose={onClose}
    >
      <DatePickerField inline label="From" placeholder="Se (from)" {...field('from')} />
      <DatePickerField
        inline
        label="To (optional — defaults to same day)"
        placeholder="Tak (to)"
        {...field('to')}
      />
      <Choice label="Type" options={TYPES} {...field('type')} />
      <TextField
        multiline
        label="Reason (optional)"
        placeholder="Why do you need leave?"
        {...field('reason')}
      />
    </FormSheet>
  );
}

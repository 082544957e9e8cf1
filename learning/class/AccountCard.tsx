/*
 * Shows one account with the buttons that fit the list it stands in, and carries out the decision
 * made there. Rejecting and changing a role run straight from their buttons. Approving takes two
 * steps: the button opens a sheet to choose a batch, and the sheet hands its choice back to the
 * card, which makes the call. The card holds the actions, so their progress outlives the sheet.
 */
import { useState } from 'react';
import { setAppRole } from '#/accounts/console/admins';
import { approveUser, rejectUser } from '#/accounts/console/users';
import { useTranslation } from '#/i18n';
import { useAction } from '#/shell/data/useAction';
import { useAuth } from '#/shell/session/session';
import {
  Badge,
  Buttons,
  Card,
  Choice,
  FormSheet,
  GhostButton,
  Inline,
  PrimaryButton,
  Row,
  TextButton,
  Txt,
} from '#/ui/kit';
import { type Batch, batchLabel, nameOf } from './batches';
import { type Account, type PortalList, roleLine } from './portal';
import { UNTOLD } from './refusals';

/** An account in one of the portal's lists, with what can be decided there. */
export function AccountCard(props: { account: Account; list: PortalList; batches: Batch[] }) {
  // `list` decides which buttons appear; `account.app_role` then narrows what they may do.
  const { account, list, batches } = props;
  const { id, email, mobile, app_role, enrollment_no } = account;
  const { t } = useTranslation();
  // `profile` is the person signed in, not the account on the card. Only a super_admin is offered
  // the removal of an admin.
  const { profile } = useAuth();
  const [approving, setApproving] = useState(false);
  // The batch is optional: approving without one calls approveUser with undefined.
  const approve = useAction((batch?: string) => approveUser(id, batch), UNTOLD);
  const reject = useAction(() => rejectUser(id), UNTOLD);
  const promote = useAction(() => setAppRole(id, 'admin'), UNTOLD);
  const demote = useAction(() => setAppRole(id, 'user'), UNTOLD);

  // Shared by the buttons that approve a request, set a batch and grant access again, so all three
  // end in approveUser. Each waits while a rejection runs, as the rejection waits for an approval,
  // so that the card never sends both at once.
  const approval = {
    loading: approve.busy,
    disabled: reject.busy,
    // Nothing is sent yet; `approve.run` is called from the sheet.
    onPress: () => setApproving(true),
  };
  // The backend refuses to lock an administrator out, and nobody would be told.
  const rejection = { action: reject, disabled: approve.busy || app_role !== 'user' };

  // The texts and buttons depend on `list`: the same account could offer a rejection among the
  // approved and a removal of its role among the admins.
  return (
    <Card>
      <Row title={account.full_name || t('admin.noName')}>
        {email ? <Txt kind="muted">{`✉️\u00a0${email}`}</Txt> : null}
        {mobile ? <Txt kind="muted">{`📱 ${mobile}`}</Txt> : null}
        {(list === 'requests' || list === 'revoked') && <Txt kind="label">{roleLine(account)}</Txt>}
      </Row>
      {list === 'requests' && (
        <Buttons>
          <GhostButton label={t('admin.reject')} tone="error" {...rejection} />
          <PrimaryButton label={t('admin.approve')} tone="success" {...approval} />
        </Buttons>
      )}
      {list === 'approved' && (
        <Inline between wrap>
          <GhostButton
            small
            label={enrollment_no ? `🎓 ${enrollment_no}` : t('admin.setBatch')}
            {...approval}
          />
          <TextButton
            label={t('admin.revokeAccess')}
            tone={app_role === 'user' ? 'error' : 'neutral'}
            {...rejection}
          />
        </Inline>
      )}
      {list === 'revoked' && (
        <PrimaryButton label={t('admin.grantAccess')} tone="success" {...approval} />
      )}
      {list === 'admin' && (
        <Inline between>
          <Badge
            label={t(app_role === 'admin' ? 'admin.roles.admin' : 'admin.roles.superAdmin')}
            tone={app_role === 'admin' ? 'primary' : 'secondary'}
          />
          {profile?.app_role === 'super_admin' && app_role === 'admin' && (
            <GhostButton small label={t('admin.removeAdmin')} tone="error" action={demote} />
          )}
        </Inline>
      )}
      {list === 'promotable' && (
        <PrimaryButton label={t('admin.makeAdmin')} tone="success" action={promote} />
      )}
      {approving && (
        <ApprovalSheet
          name={nameOf(account)}
          batches={batches}
          onClose={() => setApproving(false)}
          onApprove={approve.run}
        />
      )}
    </Card>
  );
}

/**
 * Asks for the batch before an approval. The chosen key lives only as long as the sheet is
 * mounted, and cancelling drops it without a call.
 */
function ApprovalSheet(props: {
  name: string;
  batches: Batch[];
  /**
   * Gets the id of the chosen batch, or undefined for none.
   */
  onApprove: (batch?: string) => void;
  onClose: () => void;
}) {
  const { name, batches, onApprove, onClose } = props;
  const { t } = useTranslation();
  // The empty key is that of the "no batch" option, which is therefore selected at first.
  const [batch, setBatch] = useState('');
  return (
    <FormSheet
      title={t('admin.approveHeader', { name })}
      saveLabel={t('admin.approve')}
      cancelLabel={t('common.cancel')}
      onClose={onClose}
      onPress={() => {
        // Closing comes first and doesn't wait for the backend; the card's button shows the
        // progress from then on.
        onClose();
        // Turns the empty key into undefined: '' is a key of the choice, not the id of a batch.
        onApprove(batch || undefined);
      }}
    >
      <Choice
        label={t('admin.chooseBatch')}
        hint={batches.length === 0 ? t('admin.noBatchesCreate') : undefined}
        options={[
          { key: '', label: t('admin.noBatch') },
          ...batches.map((one) => ({ key: one.id, label: batchLabel(one) })),
        ]}
        value={batch}
        onChange={setBatch}
      />
    </FormSheet>
  );
}

/*
 * Lets the user edit their name, mobile, state, district and town. The form hook holds and writes
 * the fields, and this page adds the rules between them: the state decides which districts are
 * offered, and a change of state clears the district. Messages stand under the save button, where
 * an error hides the saved notice.
 */
import { useState } from 'react';
import { districtsOf, INDIA_STATES } from '#/accounts/profile/indiaLocations';
import { MobileInput, NameInput } from '#/accounts/profile/inputs';
import { useProfileForm } from '#/accounts/profile/useProfileForm';
import { WithProfile } from '#/accounts/profile/WithProfile';
import { useTranslation } from '#/i18n';
import { useAction } from '#/shell/data/useAction';
import { messageOf } from '#/shell/errors/failures';
import { useAuth } from '#/shell/session/session';
import { Avatar, Card, Fact, Field, PrimaryButton, Screen, SearchableSelect, Txt } from '#/ui/kit';

export default function MyProfile() {
  const { t } = useTranslation();
  const { profile } = useAuth();
  // Where field binds a single input, set changes several values in one go. The state picker needs
  // that, so that a new state never stands beside the old state's district.
  const { fields, field, set, write, saved } = useProfileForm(['state', 'district', 'city']);
  // Serves both the missing name and a failed write. Empty means no error, which is also a
  // condition for showing the saved notice.
  const [error, setError] = useState('');
  // Used twice: as the choices for the district and as suggestions for the town, where free entry
  // is allowed as well.
  const districts = districtsOf(fields.state);

  const save = useAction(
    async () => {
      // A name of spaces trims to nothing, so the message is set and write is not reached. With a
      // proper name the old message is cleared before the write starts, so a second try does not
      // run under the first one's error.
      const named = fields.name.trim();
      setError(named ? '' : t('profile.enterName'));
      if (named) await write();
    },
    { failed: (failure) => setError(messageOf(failure)) },
  );

  // Picking the state that is already set passes an empty change, so the chosen district survives.
  // Picking another one sets the district to empty, and its picker then offers the new state's
  // list. The town is left as typed in both cases.
  return (
    <Screen>
      <Card style={{ alignItems: 'center' }}>
        <Avatar name={fields.name || profile?.full_name} size={76} />
        <Txt kind="muted">{t('profile.photoSoon')}</Txt>
      </Card>
      {profile?.enrollment_no ? (
        <Card>
          <Fact strong label={t('profile.enrollmentNo')} value={profile.enrollment_no} />
        </Card>
      ) : null}

      <Card>
        <WithProfile>
          <NameInput label={t('common.fullName')} placeholder="Your name" {...field('name')} />
          <MobileInput label={t('common.mobile')} placeholder="+91 ..." {...field('mobile')} />
          <Field label={t('profile.state')}>
            <SearchableSelect
              label={t('profile.state')}
              onChange={(state) => set(state === fields.state ? {} : { state, district: '' })}
              options={INDIA_STATES}
              placeholder={t('profile.selectState')}
              value={fields.state}
            />
          </Field>
          <Field label={t('profile.district')}>
            <SearchableSelect
              disabled={!fields.state}
              label={t('profile.district')}
              onChange={(district) => set({ state: fields.state, district })}
              options={districts}
              placeholder={t(fields.state ? 'profile.selectDistrict' : 'profile.selectStateFirst')}
              value={fields.district}
            />
          </Field>
          <Field label={t('profile.city')}>
            <SearchableSelect
              allowFreeEntry
              label={t('profile.city')}
              options={districts}
              placeholder={t('profile.typeCity')}
              {...field('city')}
            />
          </Field>
          <Field label={t('common.email')}>
            <Txt>{profile?.email || '—'}</Txt>
          </Field>

          <PrimaryButton label={t('common.save')} action={save} />
          {error ? (
            <Txt role="alert" kind="label" tone="error" center>
              {error}
            </Txt>
          ) : null}
          {saved && !error ? (
            <Txt role="status" kind="label" tone="success" center>
              {t('profile.saved')}
            </Txt>
          ) : null}
        </WithProfile>
      </Card>
    </Screen>
  );
}

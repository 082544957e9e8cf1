import { useState } from 'react';
import { districtsOf, INDIA_STATES } from '#/accounts/profile/indiaLocations';
import { MobileInput, NameInput } from '#/accounts/profile/inputs';
import { useProfileForm } from '#/accounts/profile/useProfileForm';
import { WithProfile } from '#/accounts/profile/WithProfile';
import { useTranslation } from '#/i18n';
import { messageOf } from '#/shell/errors/failures';
import { Avatar, Card, Fact, Field, PrimaryButton, Screen, SearchableSelect, Txt } from '#/ui/kit';

export default function MyProfile() {
  const { t } = useTranslation();
  const form = useProfileForm(['state', 'district', 'city']);
  const { profile, fields, type } = form;
  const [nameMissing, setNameMissing] = useState(false);
  const districts = districtsOf(fields.state);

  const save = () => {
    const missing = !fields.name.trim();
    setNameMissing(missing);
    if (!missing) form.save();
  };
  const error = nameMissing ? t('profile.enterName') : form.error && messageOf(form.error);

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
          <NameInput
            label={t('common.fullName')}
            onChange={(name) => type({ name })}
            placeholder="Your name"
            value={fields.name}
          />
          <MobileInput
            label={t('common.mobile')}
            onChange={(mobile) => type({ mobile })}
            placeholder="+91 ..."
            value={fields.mobile}
          />
          <Field label={t('profile.state')}>
            <SearchableSelect
              label={t('profile.state')}
              onChange={(state) => type(state === fields.state ? {} : { state, district: '' })}
              options={INDIA_STATES}
              placeholder={t('profile.selectState')}
              value={fields.state}
            />
          </Field>
          <Field label={t('profile.district')}>
            <SearchableSelect
              disabled={!fields.state}
              label={t('profile.district')}
              onChange={(district) => type({ state: fields.state, district })}
              options={districts}
              placeholder={t(fields.state ? 'profile.selectDistrict' : 'profile.selectStateFirst')}
              value={fields.district}
            />
          </Field>
          <Field label={t('profile.city')}>
            <SearchableSelect
              allowFreeEntry
              label={t('profile.city')}
              onChange={(city) => type({ city })}
              options={districts}
              placeholder={t('profile.typeCity')}
              value={fields.city}
            />
          </Field>
          <Field label={t('common.email')}>
            <Txt>{profile?.email || '—'}</Txt>
          </Field>

          <PrimaryButton label={t('common.save')} loading={form.saving} onPress={save} />
          {error ? (
            <Txt role="alert" kind="label" tone="error" center>
              {error}
            </Txt>
          ) : null}
          {form.saved && !error ? (
            <Txt role="status" kind="label" tone="success" center>
              {t('profile.saved')}
            </Txt>
          ) : null}
        </WithProfile>
      </Card>
    </Screen>
  );
}

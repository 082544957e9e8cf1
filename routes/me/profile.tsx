import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { MobileInput, NameInput } from '#/accounts/inputs';
import { districtsOf, INDIA_STATES } from '#/accounts/profile/indiaLocations';
import { useProfileForm } from '#/accounts/profile/useProfileForm';
import { WithProfile } from '#/accounts/profile/WithProfile';
import { useTranslation } from '#/i18n';
import { messageOf } from '#/shell/errors/failures';
import { Avatar } from '#/ui/Avatar';
import { Card, Field, PrimaryButton, Screen, ui } from '#/ui/kit';
import { SearchableSelect } from '#/ui/SearchableSelect';
import { colors, font, fontSize, fonts, spacing } from '#/ui/theme';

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
    <Screen keyboard>
      <Card style={styles.head}>
        <Avatar name={fields.name || profile?.full_name} size={76} />
        <Text style={ui.muted}>{t('profile.photoSoon')}</Text>
      </Card>
      {profile?.enrollment_no ? (
        <Card>
          <Text style={ui.muted}>{t('profile.enrollmentNo')}</Text>
          <Text style={styles.enrollment}>{profile.enrollment_no}</Text>
        </Card>
      ) : null}

      <Card>
        <WithProfile>
          <NameInput
            label={t('common.fullName')}
            onChangeText={(name) => type({ name })}
            placeholder="Your name"
            value={fields.name}
          />
          <MobileInput
            label={t('common.mobile')}
            onChangeText={(mobile) => type({ mobile })}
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
            <Text style={styles.email}>{profile?.email || '—'}</Text>
          </Field>

          <PrimaryButton
            label={t('common.save')}
            loading={form.saving}
            onPress={save}
            style={styles.save}
          />
          {error ? (
            <Text role="alert" style={[styles.outcome, { color: colors.error }]}>
              {error}
            </Text>
          ) : null}
          {form.saved && !error ? (
            <Text role="status" style={[styles.outcome, { color: colors.success }]}>
              {t('profile.saved')}
            </Text>
          ) : null}
        </WithProfile>
      </Card>
    </Screen>
  );
}

const styles = StyleSheet.create({
  head: { gap: spacing.sm, alignItems: 'center', marginTop: -spacing.sm },
  enrollment: font('bold', 'lg', 'textMax'),
  email: { ...font('regular', 'md'), paddingVertical: spacing.sm },
  save: { marginTop: spacing.lg },
  outcome: {
    fontFamily: fonts.medium,
    fontSize: fontSize.sm,
    marginTop: spacing.sm,
    textAlign: 'center',
  },
});

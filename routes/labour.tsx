/*
 * Works out the labour cost of a unit of work from a crew, its wages and its daily output. The
 * crew is held as typed text and turned into numbers on each render; these give the rate, and the
 * rate with a quantity gives the totals. The same result rows go to the screen and to the shared
 * report, so the two cannot differ. The kind of work decides which units can be chosen.
 */
import { useState } from 'react';
import { CalculatorScreen, Fields, NumberInput, OptionPicker, optionsOf } from '#/calc/kit/kit';
import { useNumbers } from '#/calc/kit/useNumbers';
import { CrewCard, type CrewRow } from '#/calc/labour/CrewCard';
import {
  calcLabourRate,
  calcLabourTotals,
  DEFAULT_WAGES,
  UNIT_BY_DIM,
  WORK_PRESETS,
  type Work,
  type WorkerType,
} from '#/calc/labour/labour';
import { ShareRow } from '#/calc/labour/ShareRow';
import { useTranslation } from '#/i18n';
import { fmt, inr, inrRate, num } from '#/i18n/numbers';
import { newId } from '#/platform/random';
import { GhostButton, SectionTitle, Stack, Txt } from '#/ui/kit';
import { spacing } from '#/ui/theme';

/**
 * Count and wage are strings because they are edited as text. The id is what changes and removals
 * find the row by, as two rows may have the same type.
 */
const newRow = (type: WorkerType): CrewRow => ({
  id: newId('worker'),
  type,
  count: '1',
  wage: String(DEFAULT_WAGES[type]),
});

export default function Labour() {
  const { t } = useTranslation();
  const [work, setWork] = useState<Work>('brickwork');
  // Written out here, while later choices take theirs from the list of units. Another starting
  // work needs its own unit here.
  const [unit, setUnit] = useState<string>('m³');
  // Given as a function, so the two starting rows and their ids are made on the first render only.
  const [crew, setCrew] = useState(() => [newRow('mason'), newRow('helperMale')]);
  const { n, input } = useNumbers({ output: '', quantity: '' });

  const units = UNIT_BY_DIM[WORK_PRESETS[work]];
  const workers = crew.map(({ type, count, wage }) => ({
    type,
    count: num(count),
    dailyWage: num(wage),
  }));
  const rate = calcLabourRate(workers, n('output'));
  // Builds on the rate above, so it has to follow it. The totals are shown only if the quantity is
  // above 0.
  const totals = calcLabourTotals(rate, n('output'), n('quantity'));

  // The cost, the man-days and the number of days join the list only with a quantity, as without
  // one they would say nothing.
  const rows = [
    { label: t('labour.crewCostPerDay'), value: inr(rate.crewDailyCost) },
    { label: t('labour.totalWorkers'), value: fmt(rate.totalWorkers, 0) },
    {
      label: `${t('labour.ratePerUnit')} (₹/${unit})`,
      value: inrRate(rate.ratePerUnit),
      highlight: true,
    },
    { label: t('labour.manDaysPerUnit'), value: `${fmt(rate.manDaysPerUnit)} / ${unit}` },
    ...(n('quantity') > 0
      ? [
          { label: t('labour.totalCost'), value: inr(totals.totalCost), highlight: true },
          { label: t('labour.totalManDays'), value: fmt(totals.totalManDays, 1) },
          { label: t('labour.days'), value: fmt(totals.days, 0), pinned: true },
        ]
      : []),
  ];
  // One line per crew row for the shared report. A count of 2 at a wage of 800 gives the value
  // 1600.
  const crewReport = workers.map(({ type, count, dailyWage }) => ({
    label: `${t(`labour.cat.${type}`)} × ${count} @ ${inrRate(dailyWage)}`,
    value: inr(count * dailyWage),
  }));

  function chooseWork(next: Work) {
    // Choosing the same work again must not put the unit back to the first one after the user has
    // picked another.
    if (next === work) return;
    setWork(next);
    // Set together with the work, because the old unit may not be in the new list. The first one
    // listed becomes the default.
    setUnit(UNIT_BY_DIM[WORK_PRESETS[next]][0]);
  }

  // Neither depends on the crew, so that a key redraws only the card it is typed into.
  const change = (id: string, part: Partial<CrewRow>) =>
    setCrew((rows) => rows.map((row) => (row.id === id ? { ...row, ...part } : row)));
  // Handed to the cards only while there is more than one row, so the crew never becomes empty.
  const remove = (id: string) => setCrew((rows) => rows.filter((row) => row.id !== id));

  return (
    <CalculatorScreen
      description={t('labour.description')}
      result={{ title: t('labour.ratePerUnit'), rows }}
      footer={
        <>
          <Txt kind="muted">{t('labour.useInRate')}</Txt>
          <ShareRow
            name={t('screens.labour')}
            sections={[
              {
                title: `${t(`labour.work.${work}`)} — ${t('labour.crew')}`,
                rows: crewReport,
              },
              { title: t('labour.ratePerUnit'), rows },
            ]}
          />
        </>
      }
    >
      <OptionPicker
        label={t('labour.workType')}
        options={optionsOf(WORK_PRESETS, (key) => t(`labour.work.${key}`))}
        selected={work}
        onSelect={chooseWork}
      />
      {units.length > 1 && (
        <OptionPicker
          label={t('labour.unit')}
          options={units.map((key) => ({ key, label: key }))}
          selected={unit}
          onSelect={setUnit}
        />
      )}
      <Stack gap="sm" style={{ marginTop: spacing.sm }}>
        <SectionTitle title={t('labour.crew')} />
        {crew.map((row) => (
          <CrewCard
            key={row.id}
            row={row}
            onChange={change}
            onRemove={crew.length > 1 ? remove : undefined}
          />
        ))}
        <GhostButton
          label={`＋ ${t('labour.addRow')}`}
          onPress={() => setCrew([...crew, newRow('mason')])}
        />
      </Stack>
      <Fields>
        <NumberInput
          label={t('labour.dailyOutput')}
          info={t('labour.dailyOutputInfo')}
          unit={`${unit}/${t('labour.day')}`}
          {...input('output')}
        />
        <NumberInput
          label={t('labour.totalQty')}
          unit={unit}
          placeholder={t('labour.optional')}
          {...input('quantity')}
        />
      </Fields>
    </CalculatorScreen>
  );
}

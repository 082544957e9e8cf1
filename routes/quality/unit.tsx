/*
 * Records the check of one numbered unit of a work: its progress, an answer card for each
 * checklist point, and its signatures. The points belong to the work and are shared by its units,
 * while answers and signatures are stored per unit. An edit from a card or from the signers passes
 * through one `change` helper, which applies it to this unit inside the stored work.
 */
import { router, useLocalSearchParams } from 'expo-router';
import { Fragment } from 'react';
import { answerItem, type Change, patchUnit } from '#/qualitydocs/older/edits';
import { newUnit, type UnitResponse, type UnitV1, type WorkV1 } from '#/qualitydocs/older/model';
import { changeWork, NOT_SAVED, type Place, useOpenProject } from '#/qualitydocs/older/openProject';
import { PointCard } from '#/qualitydocs/older/PointCard';
import { ProjectPage } from '#/qualitydocs/older/ProjectPage';
import { numbered, unitProgress } from '#/qualitydocs/older/progress';
import { Signers } from '#/qualitydocs/older/Signers';
import { exportUnitPdf } from '#/qualitydocs/older/workReport';
import { useAction } from '#/shell/data/useAction';
import { share } from '#/shell/share';
import { Buttons, Card, GhostButton, Inline, SectionTitle, Txt } from '#/ui/kit';

export default function QualityUnit() {
  // The empty default gives the title and the pattern test below a string when the parameter is
  // missing.
  const { n = '' } = useLocalSearchParams<{ n?: string }>();
  const { place, work, unsaved } = useOpenProject();
  // The pattern lets through whole numbers from 1 without leading zeros: "1" and "12" pass, while
  // "0", "01", "1.5" and an empty string don't, and then no unit is drawn.
  return (
    <ProjectPage title={`${work?.name ?? 'Unit'} #${n}`}>
      {work && /^[1-9]\d*$/.test(n) && (
        <>
          <Unit place={place} work={work} n={Number(n)} />
          <Txt kind="muted" center tone={unsaved ? 'error' : undefined}>
            {unsaved ? NOT_SAVED : '✓ Auto-saved on this device.'}
          </Txt>
        </>
      )}
    </ProjectPage>
  );
}

function Unit({ place, work, n }: { place: Place; work: WorkV1; n: number }) {
  // A unit nobody has touched has no entry yet, so a blank one stands in for drawing. Opening the
  // page stores nothing by itself.
  const unit = work.units[n] ?? newUnit();
  const { done, total, yes, na, ns, pct } = unitProgress(work, n);
  // Takes a function rather than a finished unit, so an edit builds on the unit in the work handed
  // to it, not on the `unit` drawn above.
  const change = (edit: Change<UnitV1>) => changeWork(place, (old) => patchUnit(old, n, edit));
  // One handler serves the cards of all points, since a card passes back its item's id with the
  // change.
  const answer = (id: string, patch: Partial<UnitResponse>) =>
    change((old) => answerItem(old, id, patch));
  const print = useAction(() => share('Export failed', () => exportUnitPdf(work, n)), {
    failed: 'Export failed',
    reloads: false,
  });
  // Numbers run on from a section's `first`: where that is 5, the third point, at index 2, is
  // number 7. Responses are looked up by item id, so reordering the points keeps their answers
  // with them; a point without an answer gets undefined.
  return (
    <>
      <Card>
        <Inline>
          <Txt kind="title" tone="primary">{`${pct}%`}</Txt>
          <Txt
            kind="muted"
            grow
          >{`${work.name} #${n} · ${done}/${total} items · ✔${yes} / N/A${na} / ✘${ns}`}</Txt>
        </Inline>
      </Card>
      <Buttons>
        <GhostButton
          label="✎ Edit points"
          onPress={() => router.push({ pathname: '/quality/editcl', params: place })}
        />
        <GhostButton label="🖨 Share PDF" action={print} />
      </Buttons>
      <Txt kind="muted">
        Add / delete / reorder lines "Edit points" se — ye is work ke saare units pe lagu hoga.
      </Txt>
      {numbered(work.sections).map(({ label, items, first }) => (
        <Fragment key={`${first} ${label}`}>
          {label ? <SectionTitle title={label} /> : null}
          {items.map((item, at) => (
            <PointCard
              key={item.id}
              item={item}
              number={first + at}
              response={unit.responses[item.id]}
              onChange={answer}
            />
          ))}
        </Fragment>
      ))}
      <Signers
        signers={unit.signatures}
        onChange={(edit) => change((old) => ({ ...old, signatures: edit(old.signatures) }))}
      />
    </>
  );
}

/*
 * Leads to the reinforcement calculators: the shape codes, the bar weight, and a group of element
 * templates for each category. The groups come from the template registry, so a template added
 * there gets its tile here without a change. Links to the design settings and the saved schedules
 * close the screen.
 */
import { router } from 'expo-router';
import { Fragment } from 'react';
import { StyleSheet } from 'react-native';
import { ShapeDiagram } from '#/calc/steel/ShapeDiagram';
import { SHAPE_BY_CODE } from '#/calc/steel/shapes';
import {
  CATEGORY_LABEL,
  CATEGORY_ORDER,
  templatesByCategory,
} from '#/calc/steel/templates/registry';
import { Card, PrimaryButton, Row, Screen, SectionTitle, Tile, Tiles, Txt } from '#/ui/kit';
import { radius, spacing } from '#/ui/theme';

/**
 * Looked up with each entry of `CATEGORY_ORDER`, so a new category needs an icon here as well, or
 * its heading would start with "undefined".
 */
const ICONS = { footing: '🏛️', column: '🟦', beam: '🟫', slab: '🟨' };
/**
 * Looked up once, when the module loads. A map may have no such entry, so the row draws the
 * diagram only if a shape was found.
 */
const OPEN_U = SHAPE_BY_CODE.get('21');

/**
 * The saved schedules button stands beside `Screen` and not in it, so it keeps its place while the
 * content scrolls, and it comes later so that it is drawn on top. The weight row quotes its
 * formula: a bar of 12 mm gives 144 / 162.28, about 0.887 kg/m.
 */
export default function SteelHub() {
  return (
    <>
      <Screen>
        <Txt kind="muted">
          Bar Bending Schedule banaiye — shape codes se single bar ki cutting length, ya
          footing/column/beam/slab ka poora BBS. Drawing ke notation (A, B, C…) ke hisaab se values
          daaliye.
        </Txt>
        <SectionTitle title="🔠  BBS Shape Codes" />
        <Card>
          <Row
            icon={OPEN_U && <ShapeDiagram shape={OPEN_U} size={56} hideLabels />}
            title="Shape Codes"
            meta={`${SHAPE_BY_CODE.size} standard BBS shapes (BS 8666 / SP 34)`}
            to="/steel/shapes"
          />
        </Card>
        <SectionTitle title="⚖️  Weight" />
        <Card>
          <Row
            icon="🪙"
            title="Reinforcement Weight"
            meta="Quick bar weight — w = d² / 162.28 kg/m"
            to="/steel/weight"
          />
        </Card>
        {CATEGORY_ORDER.map((category) => (
          <Fragment key={category}>
            <SectionTitle title={`${ICONS[category]}  ${CATEGORY_LABEL[category]}`} />
            <Tiles columns={2}>
              {templatesByCategory(category).map(({ key, label, description }) => (
                <Tile
                  key={key}
                  label={label}
                  hint={description}
                  hintLines={3}
                  to={{ pathname: '/steel/element/[type]', params: { type: key } }}
                />
              ))}
            </Tiles>
          </Fragment>
        ))}
        <Card style={styles.apart}>
          <Row
            icon="settings"
            title="Design settings (cover, hook, lap length)"
            to="/steel/settings"
          />
        </Card>
      </Screen>
      <PrimaryButton
        label="🗂  Saved BBS"
        style={styles.floating}
        onPress={() => router.navigate('/steel/saved')}
      />
    </>
  );
}

/**
 * `floating` takes the button out of the layout and pins it to the bottom corner of the parent.
 * `end` instead of `right` lets it change sides in a right-to-left language.
 */
const styles = StyleSheet.create({
  apart: { marginTop: spacing.sm },
  floating: {
    borderRadius: radius.pill,
    bottom: spacing.lg,
    boxShadow: '0 2px 8px rgba(0,0,0,0.3)',
    end: spacing.lg,
    position: 'absolute',
  },
});

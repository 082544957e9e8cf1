/*
 * Offers the basic materials for searching and adds a tapped one to the rate list. It keeps only
 * the search text itself; the rows go straight into `list`, whose value also decides which
 * materials read "✓ added". The sheet stays open after a tap so that several can be added in a
 * row, and "Done" merely closes it.
 */
import { useState } from 'react';
import { ScrollView } from 'react-native';
import { contains } from '#/i18n/words';
import { BASIC_MATERIALS, type BasicMaterial } from '#/pricing/rates/materials';
import { PrimaryButton, Row, Rows, SearchField, Sheet, Txt } from '#/ui/kit';
import { type RateList, type RateRow, rowOfMaterial } from './rateRows';

/**
 * Goes by the key alone, whatever rate or brand was typed for the row.
 */
const holds = (rows: RateRow[], { key }: BasicMaterial) =>
  rows.some((row) => row.material_key === key);

export function AddMaterials({ list, onClose }: { list: RateList; onClose: () => void }) {
  const [search, setSearch] = useState('');
  const wanted = search.trim();
  // The group is searched too, so the name of a group brings up its materials.
  const found = BASIC_MATERIALS.filter(({ label, group }) =>
    [label, group].some((text) => contains(text, wanted)),
  );
  // The test is made inside the change, on the rows of that moment. Two quick taps, or one that
  // reaches both the row and the text at its end, therefore add the material once.
  const add = (material: BasicMaterial) =>
    list.change((rows) => (holds(rows, material) ? rows : [...rows, rowOfMaterial(material)]));
  return (
    <Sheet
      visible
      scrolls={false}
      title="Add materials"
      onClose={onClose}
      footer={<PrimaryButton label="Done" onPress={onClose} />}
    >
      <SearchField placeholder="Search material…" value={search} onChange={setSearch} />
      {/* Of one height, so that the search box stays where it is while the list shrinks. */}
      <ScrollView keyboardShouldPersistTaps="handled" style={{ flexGrow: 0, height: 380 }}>
        <Rows style={{ marginVertical: 0, paddingHorizontal: 8 }}>
          {found.map((material) => (
            <Row
              key={material.key}
              title={material.label}
              meta={material.group}
              arrow={false}
              onPress={() => add(material)}
              end={
                <Txt
                  kind="muted"
                  tone={holds(list.value, material) ? 'success' : undefined}
                  onPress={() => add(material)}
                >
                  {holds(list.value, material) ? '✓ added' : material.unit}
                </Txt>
              }
            />
          ))}
        </Rows>
      </ScrollView>
    </Sheet>
  );
}

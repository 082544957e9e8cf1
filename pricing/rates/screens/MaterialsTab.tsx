/*
 * Draws the average material rates, one card for each group, with a field for each material whose
 * group matches. Rates come in as a prop and edits go out through the draft, so the fields hold no
 * rate of their own beyond the text being typed.
 */
import { Fields } from '#/calc/kit/inputs';
import {
  BASIC_MATERIALS,
  type BasicMaterial,
  type BasicRates,
  MATERIAL_GROUPS,
} from '#/pricing/rates/materials';
import { useDraftEdits } from '#/pricing/rates/useRateDraft';
import { Card, SectionTitle, Txt } from '#/ui/kit';
import { StoredNumber } from './StoredNumber';

export function MaterialsTab({ rates }: { rates: BasicRates }) {
  return (
    <>
      <Txt kind="muted">
        Har material ka average rate (area-wise). Structural materials
        (cement/steel/sand/aggregate/bricks) se works ka analysis aur estimation chalta hai.
      </Txt>
      {MATERIAL_GROUPS.map((group) => (
        <Card key={group} style={{ gap: 0 }}>
          <SectionTitle title={group} style={{ marginTop: 0 }} />
          <Fields>
            {BASIC_MATERIALS.filter((material) => material.group === group).map((material) => (
              <MaterialRate key={material.key} material={material} rate={rates[material.key]} />
            ))}
          </Fields>
        </Card>
      ))}
    </>
  );
}

/**
 * Without a stored rate the field is empty. An edit replaces this material's key alone in a copy
 * of basicRates, so the others keep their rates.
 */
export function MaterialRate({ material, rate }: { material: BasicMaterial; rate?: number }) {
  const { setBasicRate } = useDraftEdits();
  return (
    <StoredNumber
      label={material.label}
      unit={material.unit}
      value={rate}
      onChange={(rate) => setBasicRate(material.key, rate)}
    />
  );
}

/*
 * Lists the works with their final rates in the given area, as links to their breakdowns. Rates
 * are worked out anew at each render, so the list keeps no figures of its own that could go stale.
 */
import { inrRate } from '#/i18n/numbers';
import { analyseWork } from '#/pricing/rates/analysis';
import type { RateAreaSnapshot } from '#/pricing/rates/area';
import { unitLabel } from '#/pricing/rates/units';
import { RATE_WORKS, type RateWork } from '#/pricing/rates/works';
import { Card, Row, Rows, Txt } from '#/ui/kit';

/**
 * `analyseWork` gives the bare figure, and rounding is left to the display.
 */
export function AnalysisTab({ area }: { area: RateAreaSnapshot }) {
  return (
    <>
      <Txt kind="muted">
        Material + contractor + equipment + water/electricity + profit = rate per unit. Kisi work
        par tap karke poora breakdown khol kar edit kijiye.
      </Txt>
      <Card>
        <Rows>
          {RATE_WORKS.map((work) => (
            <AnalysisRow key={work.key} work={work} rate={analyseWork(work, area).finalRate} />
          ))}
        </Rows>
      </Card>
    </>
  );
}

/**
 * The work's `key` goes into the route, as in `/rate/work/rcc_m20`, so the address depends on it
 * and not on the label.
 */
function AnalysisRow({ work: { key, label, unit }, rate }: { work: RateWork; rate: number }) {
  return (
    <Row
      title={label}
      to={{ pathname: '/rate/work/[key]', params: { key } }}
      end={
        <Txt kind="strong">
          {inrRate(rate)} <Txt kind="muted">/{unitLabel(unit)}</Txt>
        </Txt>
      }
    />
  );
}

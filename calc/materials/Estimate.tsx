import type { ReactNode } from 'react';
import { CalculatorScreen, type ResultRow } from '#/calc/kit/kit';
import { useTranslation } from '#/i18n';

/** The page of a calculator that has a single form. Its section names its texts. */
export function Estimate(props: {
  section: 'brick' | 'flooring' | 'painting' | 'railing' | 'electrical';
  rows: (ResultRow | false)[];
  /** Leaves the result card out. */
  hidden?: boolean;
  children: ReactNode;
}) {
  const { section, rows, hidden, children } = props;
  const { t } = useTranslation();
  return (
    <CalculatorScreen
      description={t(`${section}.description`)}
      result={{ title: t(`${section}.resultTitle`), rows, hidden }}
      section={section}
    >
      {children}
    </CalculatorScreen>
  );
}

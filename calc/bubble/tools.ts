import { useTranslation } from '#/i18n';

export type Tool = 'ai' | 'calc' | 'material' | 'expense';

/** How the menu and the sheet's header name each tool. */
export function useToolNames(): Record<Tool, { icon: string; label: string }> {
  const { t } = useTranslation();
  return {
    ai: { icon: 'smart_toy', label: t('screens.ai') },
    calc: { icon: 'calculate', label: t('screens.calculator') },
    material: { icon: 'grid_view', label: t('screens.material') },
    expense: { icon: 'payments', label: 'Quick expense' },
  };
}

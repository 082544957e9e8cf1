import {
  getLowStock,
  getMaterialReconciliation,
  getMaterialReconciliationDaily,
  listMaterialInward,
  listReorderLevels,
} from '#/construction/materials/stock';
import { listWbs } from '#/construction/plan/wbs';
import { query } from '#/shell/data/queries';

export type Inventory = Awaited<ReturnType<typeof loadInventory>>;

/** The sums and today's lists as one answer, so that no two loads mix. The stock shows even without the last two. */
async function loadInventory(projectId: string, today: string) {
  const [stock, day, low, inward, levels, nodes] = await Promise.all([
    getMaterialReconciliation(projectId),
    getMaterialReconciliationDaily(projectId, today),
    getLowStock(projectId),
    listMaterialInward(projectId, today),
    listReorderLevels(projectId).catch(() => null),
    listWbs(projectId).catch(() => null),
  ]);
  return {
    today,
    stock,
    day,
    low,
    inward,
    levels: levels ?? [],
    nodes: nodes ?? [],
    whole: Boolean(levels && nodes),
  };
}

export const inventoryOf = query('inventory', loadInventory);

import { listWbs } from '#/construction/plan/wbs';
import { listWorkLog } from '#/construction/progress/workLog';
import { todayStr } from '#/i18n/days';
import { query } from '#/shell/data/queries';
import {
  getLowStock,
  getMaterialReconciliation,
  getMaterialReconciliationDaily,
  listMaterialConsumption,
  listMaterialInward,
  listReorderLevels,
} from '../stock';

export type Inventory = Awaited<ReturnType<typeof loadInventory>>;

/** All lists as one answer, so that the tabs never mix two loads. The stock shows even without the last three. */
async function loadInventory(projectId: string) {
  const today = todayStr();
  const [stock, day, low, inward, consumption, levels, nodes, workLog] = await Promise.all([
    getMaterialReconciliation(projectId),
    getMaterialReconciliationDaily(projectId, today),
    getLowStock(projectId),
    listMaterialInward(projectId),
    listMaterialConsumption(projectId),
    listReorderLevels(projectId).catch(() => null),
    listWbs(projectId).catch(() => null),
    listWorkLog(projectId).catch(() => null),
  ]);
  return {
    today,
    stock,
    day,
    low,
    inward,
    consumption,
    levels: levels ?? [],
    nodes: nodes ?? [],
    workLog: workLog ?? [],
    whole: Boolean(levels && nodes && workLog),
  };
}

export const inventoryOf = query('inventory', loadInventory);

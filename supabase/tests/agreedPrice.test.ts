// The price is between builder and client (agreement.sql: "Only these two sides read any of it").
import { expect, test } from 'vitest';
import { newPerson, ok } from './people';
import { newProject } from './project';

const { site, p_project, setNode, sign, plan, dashboard } = await newProject();
await ok(setNode('Structure', { p_cost_pct: 60 }));
await ok(setNode('Finishes', { p_cost_pct: 40 }));
await sign(1_250_000);

test.each(['supervisor', 'engineer', 'consultant', 'supplier', 'subcontractor'] as const)(
  'the agreed price is hidden from the %s',
  async (who) => {
    const { client } = site[who];
    // Every other way gives nothing: the agreement no row, the plan no amount.
    expect(await ok(client.from('agreements').select('total_cost'))).toEqual([]);
    const stages = await plan(site[who]);
    expect(stages.map(({ amount }) => amount)).toEqual([0, 0]);

    const { data } = await client.from('projects').select('total_cost').eq('id', p_project);
    const price = data?.[0]?.total_cost ?? 0;
    const worth = stages.map(({ name, cost_pct }) => `${name} ${(price * cost_pct) / 100}`);
    expect(price, `reads the price, and so what each stage brings: ${worth.join(', ')}`).toBe(0);
  },
);

test('a stranger reads nothing', async () => {
  const { client } = await newPerson('Stranger');
  expect(
    (await client.from('projects').select('total_cost').eq('id', p_project)).data ?? [],
  ).toEqual([]);
});
test('staff get no price from the dashboard', async () => {
  expect(await dashboard(site.supervisor)).toMatchObject({ total_cost: 0 });
});

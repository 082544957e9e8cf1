/*
 * Checks that a labour ledger belongs to its owner alone, by trying the same rows as another user
 * and then as the owner, and by reading the totals of time worked.
 */
import { expect, test } from 'vitest';
import { newPerson, ok, refusal } from './people';

test('nobody reads, changes or adds to the labour ledger of another', async () => {
  const [owner, other] = [await newPerson('Owner'), await newPerson('Other')];
  const workers = ({ client }: typeof owner) => client.from('sub_khata_workers');
  const raju = { owner_id: owner.id, name: 'Raju', day_rate: 600 };
  const { id } = await ok(workers(owner).insert(raju).select('id').single());
  const day = { id: `${id}:2026-05-10`, worker_id: id, work_date: '2026-05-10', status: 'half' };
  const payment = { worker_id: id, amount: 5, paid_on: '2026-05-10' };

  // The stranger first poses as the owner, then uses his own id with a worker who isn't his. Both
  // must fail.
  for (const owner_id of [owner.id, other.id]) {
    expect(
      await refusal(other.client.from('sub_khata_attendance').upsert({ ...day, owner_id })),
    ).toBeDefined();
    expect(
      await refusal(other.client.from('sub_khata_payments').insert({ ...payment, owner_id })),
    ).toBeDefined();
  }
  expect(await refusal(workers(owner).update({ owner_id: other.id }).eq('id', id))).toBeDefined();
  // The same rows pass for the owner, so it was the person that was refused and not the data.
  await ok(owner.client.from('sub_khata_attendance').upsert({ ...day, owner_id: owner.id }));
  await ok(owner.client.from('sub_khata_payments').insert({ ...payment, owner_id: owner.id }));
  const timeOf = ({ client }: typeof owner, p_before: string) =>
    ok(client.rpc('get_khata_time', { p_before }));
  // A half day counts 0.5, and `p_before` leaves out its own date.
  expect(await timeOf(owner, '2026-05-11')).toEqual([{ worker_id: id, days: 0.5, hours: 0 }]);
  expect(await timeOf(owner, '2026-05-10')).toEqual([]);
  expect(await timeOf(other, '2026-05-11')).toEqual([]);
  for (const table of [
    'sub_khata_workers',
    'sub_khata_attendance',
    'sub_khata_payments',
  ] as const) {
    expect(await ok(other.client.from(table).select())).toEqual([]);
    // The delete raises no error but must remove nothing, as the owner's count shows.
    await ok(other.client.from(table).delete().eq('owner_id', owner.id));
    expect(await ok(owner.client.from(table).select())).toHaveLength(1);
  }
});

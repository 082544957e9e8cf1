import { raw, type Sql, sql } from './sql.ts';

const mostPlans = 500;
const longestQuery = 10_000;

/** Planning a small query takes as long as running it, so Postgres keeps the plans of those that come again. */
export class Plans {
  /** The plan's name by the query's text; null when the query has run once. */
  private plans = new Map<string, string | null>();
  private made = 0;

  async run<Rows>(query: Sql, run: (query: Sql) => Promise<Rows>): Promise<Rows> {
    const { text } = query;
    const plan = this.plans.get(text);
    if (plan) return run(sql`execute ${raw(plan)}`);
    if (plan === null) {
      this.plans.delete(text);
      const name = `plan_${++this.made}`;
      const rows = await run(sql`prepare ${raw(name)} as ${query}; execute ${raw(name)}`);
      this.plans.set(text, name);
      return rows;
    }
    const rows = await run(query);
    if (this.plans.size >= mostPlans) {
      this.plans.clear();
      await run(sql`deallocate all`);
    }
    if (text.length < longestQuery && !this.plans.has(text)) this.plans.set(text, null);
    return rows;
  }
}

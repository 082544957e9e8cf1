/*
 * Builds the SQL that calls a database function, from a GET's address or a POST's JSON body.
 * `readCall` collects the names of the given arguments, `findFunction` picks the one overload that
 * fits them, and the call is then written with named arguments inside a `select`. The returned
 * `isArgument` lets the caller keep a GET's arguments apart from its filters.
 */
import type { Argument, Catalog, Func } from '../catalog.ts';
import { ident, join, raw, sql } from '../sql.ts';
import { asObject, fail, parseJson } from './errors.ts';
import { columnList } from './write.ts';

/** Finds the function that a request means, and writes its call. A GET has its arguments in the address. */
export function readCall(
  catalog: Catalog,
  name: string,
  parameters: [string, string][],
  body: string | undefined,
) {
  const isPost = body !== undefined;
  const overloads = catalog.functions.filter((item) => item.name === name);
  // False for each key of a POST, whose address holds no arguments. For a GET it is enough that
  // some overload has the name, as none is chosen yet.
  const isArgument = (key: string) =>
    !isPost && overloads.some((item) => item.arguments.some((argument) => argument.name === key));
  const values = isPost
    ? asObject(parseJson(body))
    : Object.fromEntries(parameters.filter(([key]) => isArgument(key)));
  const func = findFunction(name, overloads, Object.keys(values), isPost);

  // Arguments left out are not mentioned in the call, so the database fills in their defaults.
  const given = func.arguments.filter((argument) => argument.name in values);
  const takesBody = func.arguments.length === 1 && !func.arguments[0]?.name;
  const inputs = given.map((argument) => {
    // Taken from the client's own text, since parsing it here would round large numbers.
    const value = isPost
      ? sql`_arguments.${ident(argument.name)}`
      : sql`${values[argument.name]}::${raw(argument.type)}`;
    return sql`${raw(argument.variadic ? 'variadic ' : '')}${ident(argument.name)} => ${value}`;
  });
  const call = sql`public.${ident(name)}(${takesBody ? body : join(inputs)})`;
  // A body of `{"a":1}` becomes a one-row `_arguments` with a typed column `a`, and `lateral` lets
  // the call read `_arguments.a`. With no named arguments given there is nothing to bind.
  const bindings =
    isPost && given.length
      ? sql`json_to_record(${body}) as _arguments(${columnList(given)}), lateral `
      : raw('');
  // A row keeps its own columns; any other result is named `value`, the column that the outer
  // query reads.
  const invoke =
    func.returns === 'row'
      ? sql`select _result.* from ${bindings}${call} as _result`
      : sql`select _result.value from ${bindings}${call} as _result(value)`;
  return { func, invoke, isArgument };
}

/** Overloads are told apart by the names of the arguments given. */
function findFunction(name: string, overloads: Func[], given: string[], isPost: boolean): Func {
  const accepts = (args: Argument[]) =>
    given.every((key) => args.some((item) => item.name === key)) &&
    args.every((item) => !item.required || given.includes(item.name));
  const found = overloads.filter((item) => accepts(item.arguments));
  // With `f(a)` and `f(a, b)` where `b` is optional, giving only `a` fits both, and the request is
  // refused as ambiguous.
  const [only, other] = found;
  if (only && !other) return only;
  const signature = (item: Func) =>
    `public.${name}(${item.arguments.map((argument) => `${argument.name} => ${argument.type}`).join(', ')})`;
  if (only) {
    fail(
      300,
      'PGRST203',
      `Could not choose the best candidate function between: ${found.map(signature).join(', ')}`,
      null,
      'Try renaming the parameters or the function itself in the database so function overloading can be resolved',
    );
  }
  // Tried only after matching by name has failed: a lone unnamed argument takes the whole body,
  // whatever keys it has.
  const takesBody =
    isPost &&
    overloads.find(
      ({ arguments: [first, second] }) =>
        first && !second && !first.name && /^(jsonb?|text)$/.test(first.base),
    );
  if (takesBody) return takesBody;
  const sorted = [...given].sort();
  const wanted = sorted.length
    ? `with parameter${sorted.length > 1 ? 's' : ''} ${sorted.join(', ')}`
    : 'without parameters';
  return fail(
    404,
    'PGRST202',
    `Could not find the function public.${name}${sorted.length ? `(${sorted.join(', ')})` : ' without parameters'} in the schema cache`,
    `Searched for the function public.${name} ${wanted}${isPost ? ' or with a single unnamed json/jsonb parameter' : ''}, but no matches were found in the schema cache.`,
    overloads[0]
      ? `Perhaps you meant to call the function public.${name}(${overloads[0].arguments.map((item) => item.name).join(', ')})`
      : null,
  );
}

import { getOwn, isPlainObject } from '@/foundation/data/is-equal'

type Leaf = string | number | boolean | null | undefined | Blob | Date | ((...given: never[]) => unknown)

/** The paths of all values in a form, such as `name` and `steps.0.text`. */
export type Path<Values> = Deeper<Values, [0, 0, 0]>

/** Stops at the third level. Otherwise recursive types, such as JSON, would be infinite. */
type Deeper<Value, Left extends unknown[]> = Left extends [unknown, ...infer Fewer]
  ? Value extends Leaf
    ? never
    : Value extends readonly (infer Item)[]
      ? `${number}` | `${number}.${Deeper<Item, Fewer>}`
      : { [Name in keyof Value & string]: Name | `${Name}.${Deeper<Value[Name], Fewer>}` }[keyof Value & string]
  : never

export type PathValue<Values, At extends string> = At extends `${infer Name}.${infer Rest}`
  ? PathValue<MemberOf<Values, Name>, Rest>
  : MemberOf<Values, At>

type MemberOf<Value, Name extends string> =
  NonNullable<Value> extends readonly (infer Item)[]
    ? Item
    : Name extends keyof NonNullable<Value>
      ? NonNullable<Value>[Name]
      : never

/** The names of all fields, at any level. */
export type FieldName<Values> = Names<Values, [0, 0, 0]>

type Names<Value, Left extends unknown[]> = Left extends [unknown, ...infer Fewer]
  ? Value extends Leaf
    ? never
    : Value extends readonly (infer Item)[]
      ? Names<Item, Fewer>
      : { [Name in keyof Value & string]: Name | Names<Value[Name], Fewer> }[keyof Value & string]
  : never

export function getAt(values: unknown, path: string): unknown {
  let value = values
  for (const name of path.split('.'))
    value = Array.isArray(value) ? value[Number(name)] : isPlainObject(value) ? getOwn(value, name) : undefined
  return value
}

/** Returns a copy of the values in which the one at `path` is replaced. */
export function setAt<Values>(values: Values, path: string, next: unknown): Values {
  const [name = '', ...rest] = path.split('.')
  const inner = rest.length > 0 ? setAt(getAt(values, name), rest.join('.'), next) : next
  if (Array.isArray(values)) return values.with(Number(name), inner) as Values
  return { ...values, [name]: inner }
}

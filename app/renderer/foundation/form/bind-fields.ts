import type { FieldBinding } from './use-form'

/**
 * Binds fields to an object whose properties are all optional, such as a nested object in a form:
 *
 *   const memory = bindFields(form.values.memory, (memory) => form.setValues({ memory }))
 *   <NumberField {...memory('max_results')} placeholder={6} label={…} />
 *
 * Clearing a field removes its property, so that the default applies again.
 */
export function bindFields<Fields extends object>(record: Fields, onChange: (record: Fields) => void) {
  return <Name extends keyof Fields & string>(name: Name): FieldBinding<Fields[Name]> => ({
    name,
    value: record[name],
    onChange: (value) => onChange({ ...record, [name]: isEmpty(value) ? undefined : value }),
  })
}

function isEmpty(value: unknown): boolean {
  return value === '' || (Array.isArray(value) && value.length === 0)
}

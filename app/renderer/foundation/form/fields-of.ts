import type { FieldBinding } from './use-form'

/**
 * Binds fields of the kit to a record within a form, or within the edits of a live one, whose entries are all optional:
 *
 *   const memory = fieldsOf(form.memory, (memory) => change({ memory }))
 *   <NumberField {...memory('max_results')} placeholder={6} label={…} />
 *
 * An emptied field takes its entry out of the record, so that the default holds again.
 */
export function fieldsOf<Fields extends object>(record: Fields, onChange: (record: Fields) => void) {
  return <Name extends keyof Fields & string>(name: Name): FieldBinding<Fields[Name]> => ({
    name,
    value: record[name],
    onChange: (value) => onChange({ ...record, [name]: saysNothing(value) ? undefined : value }),
  })
}

function saysNothing(value: unknown): boolean {
  return value === '' || (Array.isArray(value) && value.length === 0)
}

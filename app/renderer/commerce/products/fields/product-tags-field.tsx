import { TagsField } from '@/foundation/form/tags-field'
import type { FieldBinding } from '@/foundation/form/use-form'
import { joinCommaList, splitCommaList } from '@/foundation/format/comma-list'

type ProductTagsFieldProps = FieldBinding<string> & { label: string; placeholder: string }

/** The tags of a product, which its forms keep as one text with commas. */
export function ProductTagsField({ value, onChange, ...field }: ProductTagsFieldProps) {
  return <TagsField {...field} value={splitCommaList(value)} onChange={(tags) => onChange(joinCommaList(tags))} />
}

import { useUnfinishedText } from '@/foundation/form/unfinished-text'
import { formatUserLabel } from '@/foundation/people/format-user-label'
import { useContactResolver } from '@/foundation/people/use-contact-resolver'
import { useUserPicker } from '@/foundation/people/use-user-picker'
import { useTexts } from '@/foundation/texts/use-texts'
import { ChipField, type ChipListProps } from '@/foundation/ui/chip-field'

/** A list of users on the platform. They can be found by name or entered by id. */
export function AllowFromTagInput({ value, ...field }: ChipListProps) {
  const { t } = useTexts('channel-fields')
  const typing = useUnfinishedText()
  const { options, isOld } = useUserPicker(typing.text)
  const { resolve } = useContactResolver(value)
  return (
    <ChipField
      {...field}
      {...typing}
      value={value}
      suggestions={options}
      areOld={isOld}
      heading={t('people')}
      typedLabel={t('common:useCustomModel')}
      renderValue={(id) => <span title={id}>{formatUserLabel(id, resolve)}</span>}
    />
  )
}

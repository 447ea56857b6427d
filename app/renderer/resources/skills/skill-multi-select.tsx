import { useUnfinishedText } from '@/foundation/form/unfinished-text'
import { createTextFilter } from '@/foundation/format/text-search'
import { useTexts } from '@/foundation/texts/use-texts'
import { ChipField, type ChipListProps } from '@/foundation/ui/chip-field'
import { useSkills } from './use-skills'

/** A field for skill names, shown as chips. Any name is accepted, not only those of existing skills. */
export function SkillMultiSelect({ placeholder, ...field }: ChipListProps) {
  const { t } = useTexts('common')
  const { skills } = useSkills()
  const typing = useUnfinishedText()
  const matchesSearch = createTextFilter(typing.text)
  return (
    <ChipField
      {...field}
      {...typing}
      placeholder={placeholder ?? t('selectOrTypeSkills')}
      suggestions={skills
        .filter(({ name, description }) => matchesSearch(name, description))
        .map(({ name, description }) => ({ value: name, label: name, detail: description }))}
      heading={t('skills')}
    />
  )
}

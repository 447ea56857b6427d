import { useState } from 'react'
import { searchTexts } from '@/foundation/format/same-text'
import { useTexts } from '@/foundation/texts/use-texts'
import { ChipField, type ChipFieldProps } from '@/foundation/ui/chip-field'
import { useSkills } from './use-skills'

/** A field that lists skill names as chips. Any name is good, not only those of the workspace's skills. */
export function SkillMultiSelect({ placeholder, ...field }: ChipFieldProps) {
  const { t } = useTexts('common')
  const { skills } = useSkills()
  const [text, setText] = useState('')
  const isMeant = searchTexts(text)
  return (
    <ChipField
      {...field}
      placeholder={placeholder ?? t('selectOrTypeSkills')}
      text={text}
      onType={setText}
      suggestions={skills
        .filter(({ name, description }) => isMeant(name, description))
        .map(({ name, description }) => ({ value: name, label: name, detail: description }))}
      heading={t('skills')}
    />
  )
}

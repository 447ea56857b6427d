import { useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { ChipField, type ChipFieldProps } from '@/foundation/ui/chip-field'
import { useSkills } from './use-skills'

/** A field that lists skill names as chips. Any name is good, not only those of the workspace's skills. */
export function SkillMultiSelect({ placeholder, ...field }: ChipFieldProps) {
  const { t } = useTexts('common')
  const { skills } = useSkills()
  const [text, setText] = useState('')
  const wanted = text.trim().toLowerCase()
  return (
    <ChipField
      {...field}
      placeholder={placeholder ?? t('selectOrTypeSkills')}
      text={text}
      onType={setText}
      suggestions={skills
        .filter(({ name, description }) => `${name}\n${description}`.toLowerCase().includes(wanted))
        .map(({ name, description }) => ({ value: name, label: name, detail: description }))}
      heading={t('skills')}
    />
  )
}

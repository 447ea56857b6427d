import { SelectField } from '@/foundation/form/fields'
import { useTexts } from '@/foundation/texts/use-texts'

/** The platform doesn't support teams yet, so there is nothing to choose. */
export function TeamField() {
  const { t } = useTexts('channel-fields')
  return (
    <SelectField
      label={t('team.label')}
      hint={t('team.hint')}
      value=""
      onChange={() => {}}
      noneLabel={t('team.solo')}
      choices={[]}
    />
  )
}

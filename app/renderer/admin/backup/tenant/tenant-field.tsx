import { Field } from '@/foundation/form/fields'
import { useTexts } from '@/foundation/texts/use-texts'
import { Combobox } from '@/foundation/ui/combobox'
import { useTenantChoices } from './use-tenant-choices'

interface TenantFieldProps {
  value: string
  onChange: (tenantId: string) => void
}

export function TenantField(props: TenantFieldProps) {
  const { t } = useTexts('backup')
  const options = useTenantChoices()
  return (
    <Field label={t('tenant.selectTenant')}>
      {(control) => (
        <Combobox {...control} {...props} options={options} placeholder={t('tenant.selectTenantPlaceholder')} />
      )}
    </Field>
  )
}

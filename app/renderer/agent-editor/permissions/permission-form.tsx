import { Plus } from 'lucide-react'
import { Field, SelectField } from '@/foundation/form/fields'
import { Form } from '@/foundation/form/form'
import { useForm } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { Combobox } from '@/foundation/ui/combobox'
import { UserPickerCombobox } from '@/foundation/ui/user-picker-combobox'
import type { HeartbeatTarget } from '../heartbeat/use-heartbeat'
import { buildPermissionScopeOptions, FILE_WRITER, PERMISSION_CONFIG_TYPES } from './permission-rules'
import type { NewPermission } from './use-agent-permissions'

interface PermissionFormProps {
  targets: HeartbeatTarget[]
  onGrant: (rule: NewPermission) => Promise<unknown>
}

/** Adds a rule. The type, scope and permission are kept for the next user. */
export function PermissionForm({ targets, onGrant }: PermissionFormProps) {
  const { t } = useTexts('agents')
  const form = useForm<NewPermission>(undefined, {
    userId: '',
    configType: FILE_WRITER,
    scope: firstScope(FILE_WRITER),
    permission: 'allow',
  })
  const { userId, configType } = form.values
  const user = form.field('userId')
  const scope = form.field('scope')
  const type = form.field('configType')
  const description = PERMISSION_CONFIG_TYPES.find(({ value }) => value === configType)?.description

  const grant = (rule: NewPermission) => onGrant({ ...rule, userId: rule.userId.trim() })

  // A user id that was typed while saving is kept for the next rule.
  const startNext = () => form.startNextEntry({ ...form.getValues(), userId: '' })

  return (
    <Form
      form={form}
      whileSaving="next-entry"
      onSubmit={grant}
      onSaved={startNext}
      className="grid gap-3 rounded-lg border border-border bg-surface p-4 sm:grid-cols-2 lg:grid-cols-[minmax(0,5fr)_minmax(0,3fr)_minmax(0,4fr)_minmax(0,2fr)_auto]"
    >
      <Field label={t('permissions.userField')}>
        {(control) => (
          <UserPickerCombobox
            {...control}
            value={user.value}
            onChange={user.onChange}
            placeholder={t('permissions.userPlaceholder')}
          />
        )}
      </Field>
      <SelectField
        {...type}
        onChange={(chosen) => {
          type.onChange(chosen)
          scope.onChange(firstScope(chosen))
        }}
        label={t('permissions.type')}
        choices={PERMISSION_CONFIG_TYPES}
      />
      <Field label={t('permissions.scope')}>
        {(control) => (
          <Combobox
            {...control}
            value={scope.value}
            onChange={scope.onChange}
            options={buildPermissionScopeOptions(configType, targets)}
            placeholder={t('permissions.scopePlaceholder')}
          />
        )}
      </Field>
      <SelectField
        {...form.field('permission')}
        label={t('permissions.permission')}
        choices={[
          { value: 'allow', label: 'Allow' },
          { value: 'deny', label: 'Deny' },
        ]}
      />
      <Button
        className="self-end max-lg:order-last sm:max-lg:justify-self-start"
        disabled={!userId.trim()}
        loading={form.isSaving}
      >
        <Plus />
        {t('permissions.add')}
      </Button>
      <p className="col-span-full text-muted-foreground text-sm">{description && t(description)}</p>
    </Form>
  )
}

function firstScope(configType: string): string {
  return configType === FILE_WRITER ? 'group:*' : 'agent'
}

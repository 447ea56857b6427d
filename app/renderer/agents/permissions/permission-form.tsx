import { Plus } from 'lucide-react'
import { type FormEvent, useId, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { Combobox } from '@/foundation/ui/combobox'
import { FormField } from '@/foundation/ui/form-field'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { Spinner } from '@/foundation/ui/spinner'
import { UserPickerCombobox } from '@/foundation/ui/user-picker-combobox'
import type { HeartbeatTarget } from '../heartbeat/use-heartbeat'
import { buildPermissionScopeOptions, FILE_WRITER, PERMISSION_CONFIG_TYPES } from './permission-rules'
import type { NewPermission } from './use-agent-permissions'

interface PermissionFormProps {
  targets: HeartbeatTarget[]
  /** Gives whether the rule was made. */
  onGrant: (rule: NewPermission) => Promise<boolean>
}

/** Adds one rule. Type, scope and permission stay for the next user. */
export function PermissionForm({ targets, onGrant }: PermissionFormProps) {
  const { t } = useTexts('agents')
  const id = useId()
  const [userId, setUserId] = useState('')
  const [configType, setConfigType] = useState<string>(FILE_WRITER)
  const [scope, setScope] = useState(firstScope(FILE_WRITER))
  const [permission, setPermission] = useState('allow')
  const [adding, setAdding] = useState(false)
  const description = PERMISSION_CONFIG_TYPES.find(({ value }) => value === configType)?.description

  async function add(event: FormEvent) {
    event.preventDefault()
    if (!userId.trim() || adding) return
    setAdding(true)
    const granted = await onGrant({ scope, configType, userId: userId.trim(), permission })
    // Whoever was typed in meanwhile is the next one.
    if (granted) setUserId((current) => (current === userId ? '' : current))
    setAdding(false)
  }

  return (
    <form
      onSubmit={add}
      className="grid gap-3 rounded-lg border border-border bg-surface p-4 sm:grid-cols-2 lg:grid-cols-[minmax(0,5fr)_minmax(0,3fr)_minmax(0,4fr)_minmax(0,2fr)_auto]"
    >
      <FormField id={`${id}-user`} label={t('permissions.userField')}>
        <UserPickerCombobox
          id={`${id}-user`}
          value={userId}
          onChange={setUserId}
          placeholder={t('permissions.userPlaceholder')}
        />
      </FormField>
      <FormField id={`${id}-type`} label={t('permissions.type')}>
        <Select
          value={configType}
          onValueChange={(type) => {
            setConfigType(type)
            setScope(firstScope(type))
          }}
        >
          <SelectTrigger id={`${id}-type`} aria-describedby={`${id}-description`}>
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            {PERMISSION_CONFIG_TYPES.map(({ value, label }) => (
              <SelectItem key={value} value={value}>
                {label}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      </FormField>
      <FormField id={`${id}-scope`} label={t('permissions.scope')}>
        <Combobox
          id={`${id}-scope`}
          value={scope}
          onChange={setScope}
          options={buildPermissionScopeOptions(configType, targets)}
          placeholder={t('permissions.scopePlaceholder')}
        />
      </FormField>
      <FormField id={`${id}-permission`} label={t('permissions.permission')}>
        <Select value={permission} onValueChange={setPermission}>
          <SelectTrigger id={`${id}-permission`}>
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            <SelectItem value="allow">Allow</SelectItem>
            <SelectItem value="deny">Deny</SelectItem>
          </SelectContent>
        </Select>
      </FormField>
      <Button className="self-end max-lg:order-last sm:max-lg:justify-self-start" disabled={adding || !userId.trim()}>
        {adding ? <Spinner className="text-current" /> : <Plus />}
        {t('permissions.add')}
      </Button>
      <p id={`${id}-description`} className="col-span-full text-muted-foreground text-sm">
        {description && t(description)}
      </p>
    </form>
  )
}

function firstScope(configType: string): string {
  return configType === FILE_WRITER ? 'group:*' : 'agent'
}

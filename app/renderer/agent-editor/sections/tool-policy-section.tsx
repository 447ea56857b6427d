import type { ToolsConfig } from '@/agents/agent'
import { ToolPermissionPanel } from '@/agents/tool-permission-panel'
import { bindFields } from '@/foundation/form/bind-fields'
import { Field, SelectField, TextField } from '@/foundation/form/fields'
import type { FieldBinding } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { Disclosure } from '@/foundation/ui/disclosure'
import { SettingsSection } from '@/foundation/ui/settings-row'
import { ToolNameSelect } from '@/resources/tools/tool-name-select'
import { OptionalSettings } from './optional-settings'

interface ToolPolicySectionProps {
  enabled: boolean
  value: ToolsConfig
  onToggle: (enabled: boolean) => void
  onChange: (value: ToolsConfig) => void
}

/** The tools that an agent may use: presets and switches and, for experts, the underlying lists. */
export function ToolPolicySection({ enabled, value, onToggle, onChange }: ToolPolicySectionProps) {
  const { t } = useTexts('agents')
  const field = bindFields(value, onChange)
  return (
    <OptionalSettings
      layout="open"
      title={t('configSections.toolPolicy.title')}
      description={t('configSections.toolPolicy.description')}
      enabled={enabled}
      onToggle={onToggle}
    >
      <ToolPermissionPanel value={value} onChange={onChange} heading={t('configSections.toolPolicy.quickPresets')} />
      <Disclosure label={t('configSections.toolPolicy.advanced')}>
        <SettingsSection>
          <SelectField
            row
            {...field('profile')}
            label={t('configSections.toolPolicy.baseProfile')}
            tip="Base tool profile. 'full' allows all tools, 'coding' includes filesystem/runtime/sessions/memory, 'messaging' includes messaging/sessions, 'minimal' allows only session_status."
            placeholder="full"
            choices={['full', 'coding', 'messaging', 'minimal']}
          />
          <TextField
            row
            {...field('toolCallPrefix')}
            code
            label={t('configSections.toolPolicy.toolCallPrefix')}
            tip="Prefix to strip from model tool call names (e.g. 'custom_'). Leave empty for none."
            placeholder={t('configSections.toolPolicy.toolCallPrefixPlaceholder')}
          />

          <ToolListField
            {...field('allow')}
            label={t('configSections.toolPolicy.allow')}
            tip="Tools explicitly allowed. When specified, only these tools can be used."
            placeholder={t('configSections.toolPolicy.allowPlaceholder')}
          />
          <ToolListField
            {...field('deny')}
            label={t('configSections.toolPolicy.deny')}
            tip="Tools explicitly denied. These tools are never available regardless of profile."
            placeholder={t('configSections.toolPolicy.denyPlaceholder')}
          />
          <ToolListField
            {...field('alsoAllow')}
            label={t('configSections.toolPolicy.alsoAllow')}
            tip="Additional tools on top of profile defaults. Useful for enabling optional tools without overriding the whole profile."
            placeholder={t('configSections.toolPolicy.alsoAllowPlaceholder')}
          />
        </SettingsSection>
      </Disclosure>
    </OptionalSettings>
  )
}

interface ToolListFieldProps extends FieldBinding<string[] | undefined> {
  label: string
  tip: string
  placeholder: string
}

function ToolListField({ label, tip, placeholder, value, onChange }: ToolListFieldProps) {
  return (
    <Field label={label} tip={tip} className="py-3">
      {({ id, 'aria-describedby': notes }) => (
        <ToolNameSelect
          id={id}
          aria-describedby={notes}
          value={value ?? []}
          onChange={onChange}
          placeholder={placeholder}
        />
      )}
    </Field>
  )
}

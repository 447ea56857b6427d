import { Bot } from 'lucide-react'
import { useState } from 'react'
import type { Agent } from '@/agents/agent'
import { useAgentStatusLabel } from '@/agents/agent-status-badge'
import { CopyField } from '@/foundation/form/copy-field'
import { SelectField, SwitchField, TextAreaField, TextField } from '@/foundation/form/fields'
import type { UseFormReturn } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { Input } from '@/foundation/ui/input'
import { SettingsSection } from '@/foundation/ui/settings-row'
import type { AgentForm } from './agent-form'
import { pickFirstEmoji } from './first-emoji'

interface AgentIdentitySectionProps {
  /** For the values that are shown but can't be edited. */
  agent: Agent
  form: UseFormReturn<AgentForm>
}

export function AgentIdentitySection({ agent, form }: AgentIdentitySectionProps) {
  const { t } = useTexts('agents')
  const statusLabel = useAgentStatusLabel()
  const status = form.field('status')
  const { frontmatter } = form.values
  const isSetByServer = status.value !== 'active' && status.value !== 'inactive'
  return (
    <SettingsSection title={t('detail.identity.title')} layout="fields">
      <div className="flex items-start gap-4">
        <EmojiField {...form.field('emoji')} />
        <div className="grid min-w-0 flex-1 gap-4 sm:grid-cols-2">
          <TextField
            {...form.field('displayName')}
            label={t('detail.identity.displayName')}
            placeholder={t('detail.identity.displayNamePlaceholder')}
          />
          <SelectField
            {...status}
            label={t('detail.identity.status')}
            choices={[
              { value: 'active', label: t('status.active') },
              { value: 'inactive', label: t('status.inactive') },
              ...(isSetByServer
                ? [
                    {
                      value: status.value,
                      label: status.value === 'summon_failed' ? t('detail.importFailed') : statusLabel(status.value),
                      disabled: true,
                    },
                  ]
                : []),
            ]}
          />
        </div>
      </div>
      <TextAreaField
        {...form.field('frontmatter')}
        label={t('detail.identity.frontmatter')}
        placeholder={t('detail.identity.frontmatterPlaceholder')}
        hint={frontmatter && `${t('detail.identity.frontmatterPreview')}: "${frontmatter}"`}
        className="[&>p]:truncate"
      />
      <TextAreaField
        value={agent.agent_description ?? ''}
        onChange={() => {}}
        readOnly
        rows={4}
        label={t('detail.identity.description')}
        hint={t('detail.identity.descriptionHint')}
      />
      <div className="grid gap-x-8 gap-y-4 sm:grid-cols-2">
        <CopyField label={t('detail.identity.key')} value={agent.agent_key} />
        <SwitchField {...form.field('isDefault')} label={t('detail.identity.defaultAgent')} className="sm:self-end" />
      </div>
    </SettingsSection>
  )
}

/** A button with the emoji. A click opens a text field to change it. */
function EmojiField({ value, onChange }: { value: string; onChange: (emoji: string) => void }) {
  const { t } = useTexts('agents')
  const [isEditing, setEditing] = useState(false)
  return (
    <div className="flex w-14 shrink-0 flex-col items-center gap-1">
      <button
        type="button"
        title={t('detail.identity.emojiTip')}
        aria-label={t('detail.identity.emojiTip')}
        onClick={() => setEditing(true)}
        className="flex size-14 items-center justify-center rounded-lg border border-border-strong border-dashed bg-muted text-2xl leading-none transition-colors hover:border-muted-foreground/60"
      >
        {value || <Bot className="size-6 text-muted-foreground" />}
      </button>
      {isEditing ? (
        <Input
          autoFocus
          value={value}
          placeholder="🤖"
          aria-label={t('detail.identity.icon')}
          autoComplete="off"
          className="h-control-sm px-1 text-center"
          onChange={(event) => onChange(pickFirstEmoji(event.target.value))}
          onBlur={() => setEditing(false)}
        />
      ) : (
        <span className="whitespace-nowrap text-muted-foreground text-xs">{t('detail.identity.icon')}</span>
      )}
    </div>
  )
}

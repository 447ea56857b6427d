import { Bot, Check, Copy } from 'lucide-react'
import { useId, useState } from 'react'
import { useClipboard } from '@/foundation/hooks/use-clipboard'
import { useTexts } from '@/foundation/texts/use-texts'
import { Card, CardContent, CardHeader, CardTitle } from '@/foundation/ui/card'
import { IconButton } from '@/foundation/ui/icon-button'
import { Input } from '@/foundation/ui/input'
import { Label } from '@/foundation/ui/label'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { Switch } from '@/foundation/ui/switch'
import { Textarea } from '@/foundation/ui/textarea'
import type { Agent } from '../agent'
import { useAgentStatusLabel } from '../agent-status-badge'
import type { AgentForm } from './agent-form'
import { pickFirstEmoji } from './first-emoji'

interface AgentIdentitySectionProps {
  /** Gives what is shown here without being edited. */
  agent: Agent
  form: AgentForm
  onChange: (changes: Partial<AgentForm>) => void
}

export function AgentIdentitySection({ agent, form, onChange }: AgentIdentitySectionProps) {
  const { t } = useTexts('agents')
  const id = useId()
  return (
    <Card>
      <CardHeader>
        <CardTitle>{t('detail.identity.title')}</CardTitle>
      </CardHeader>
      <CardContent className="flex flex-col gap-4">
        <div className="flex items-start gap-4">
          <EmojiField value={form.emoji} onChange={(emoji) => onChange({ emoji })} />
          <div className="grid min-w-0 flex-1 gap-4 sm:grid-cols-2">
            <div className="flex flex-col gap-1">
              <Label htmlFor={`${id}-name`}>{t('detail.identity.displayName')}</Label>
              <Input
                id={`${id}-name`}
                value={form.displayName}
                placeholder={t('detail.identity.displayNamePlaceholder')}
                autoComplete="off"
                onChange={(event) => onChange({ displayName: event.target.value })}
              />
            </div>
            <StatusField id={`${id}-status`} value={form.status} onChange={(status) => onChange({ status })} />
          </div>
        </div>
        <div className="flex flex-col gap-1">
          <Label htmlFor={`${id}-summary`}>{t('detail.identity.frontmatter')}</Label>
          <Textarea
            id={`${id}-summary`}
            rows={3}
            value={form.frontmatter}
            placeholder={t('detail.identity.frontmatterPlaceholder')}
            onChange={(event) => onChange({ frontmatter: event.target.value })}
          />
          {form.frontmatter && (
            <p className="truncate text-muted-foreground text-xs">
              {t('detail.identity.frontmatterPreview')}: "{form.frontmatter}"
            </p>
          )}
        </div>
        <div className="flex flex-col gap-1">
          <Label htmlFor={`${id}-source`}>{t('detail.identity.description')}</Label>
          <Textarea
            id={`${id}-source`}
            rows={4}
            readOnly
            value={agent.agent_description ?? ''}
            aria-describedby={`${id}-source-hint`}
            className="text-muted-foreground"
          />
          <p id={`${id}-source-hint`} className="text-muted-foreground text-xs">
            {t('detail.identity.descriptionHint')}
          </p>
        </div>
        <div className="grid gap-4 sm:grid-cols-2">
          <KeyField id={`${id}-key`} agentKey={agent.agent_key} />
          <div className="flex min-h-control items-center gap-2.5 sm:self-end">
            <Switch
              id={`${id}-default`}
              checked={form.isDefault}
              onCheckedChange={(isDefault) => onChange({ isDefault })}
              aria-label={t('detail.identity.defaultAgent')}
            />
            <Label htmlFor={`${id}-default`}>{t('detail.identity.defaultAgent')}</Label>
          </div>
        </div>
      </CardContent>
    </Card>
  )
}

/** A tile that shows the emoji; pressed, it gives way to typing one. */
function EmojiField({ value, onChange }: { value: string; onChange: (emoji: string) => void }) {
  const { t } = useTexts('agents')
  const [typing, setTyping] = useState(false)
  return (
    <div className="flex w-14 shrink-0 flex-col items-center gap-1">
      <button
        type="button"
        title={t('detail.identity.emojiTip')}
        aria-label={t('detail.identity.emojiTip')}
        onClick={() => setTyping(true)}
        className="flex size-14 items-center justify-center rounded-lg border border-border-strong border-dashed bg-muted text-2xl leading-none transition-colors hover:border-muted-foreground/60"
      >
        {value || <Bot className="size-6 text-muted-foreground" />}
      </button>
      {typing ? (
        <Input
          autoFocus
          value={value}
          placeholder="🤖"
          aria-label={t('detail.identity.icon')}
          autoComplete="off"
          className="h-control-sm px-1 text-center"
          onChange={(event) => onChange(pickFirstEmoji(event.target.value))}
          onBlur={() => setTyping(false)}
        />
      ) : (
        <span className="whitespace-nowrap text-muted-foreground text-xs">{t('detail.identity.icon')}</span>
      )}
    </div>
  )
}

function StatusField({ id, value, onChange }: { id: string; value: string; onChange: (status: string) => void }) {
  const { t } = useTexts('agents')
  const statusLabel = useAgentStatusLabel()
  return (
    <div className="flex flex-col gap-1">
      <Label htmlFor={id}>{t('detail.identity.status')}</Label>
      <Select value={value} onValueChange={onChange}>
        <SelectTrigger id={id}>
          <SelectValue />
        </SelectTrigger>
        <SelectContent>
          <SelectItem value="active">{t('status.active')}</SelectItem>
          <SelectItem value="inactive">{t('status.inactive')}</SelectItem>
          {value !== 'active' && value !== 'inactive' && (
            <SelectItem value={value} disabled>
              {value === 'summon_failed' ? t('detail.importFailed') : statusLabel(value)}
            </SelectItem>
          )}
        </SelectContent>
      </Select>
    </div>
  )
}

function KeyField({ id, agentKey }: { id: string; agentKey: string }) {
  const { t } = useTexts('agents', 'common')
  const { copied, copy } = useClipboard()
  return (
    <div className="flex flex-col gap-1">
      <Label htmlFor={id}>{t('detail.identity.key')}</Label>
      <div className="flex gap-2">
        <Input id={id} readOnly value={agentKey} className="font-mono" />
        <IconButton label={t('common:copy')} variant="outline" onClick={() => copy(agentKey)}>
          {copied ? <Check className="text-success" /> : <Copy />}
        </IconButton>
      </div>
    </div>
  )
}

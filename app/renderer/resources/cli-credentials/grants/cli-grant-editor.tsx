import { Pencil, Plus } from 'lucide-react'
import { type SyntheticEvent, useState } from 'react'
import { type Agent, getAgentDisplayName } from '@/agents/agent'
import type { Change } from '@/foundation/data/use-change'
import { ChoiceField, NumberField, SwitchField, TextAreaField, TextField } from '@/foundation/form/fields'
import { joinCommaList, splitCommaList } from '@/foundation/format/comma-list'
import { useUnsavedWarning } from '@/foundation/hooks/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import type { CliAgentGrant, CliAgentGrantBody, CliCredential } from '../cli-credential'

interface CliGrantEditorProps {
  binary: CliCredential
  agents: Agent[]
  /** Missing for a new one. Its agent stays. */
  grant: CliAgentGrant | undefined
  save: Change<{ id?: string; body: CliAgentGrantBody }, unknown>
  onDone: () => void
}

/** One grant. Fields left empty leave the credential's own values in force. */
export function CliGrantEditor({ binary, agents, grant, save, onDone }: CliGrantEditorProps) {
  const { t } = useTexts('cli-credentials', 'common')
  const [stored] = useState(() => ({
    agentId: grant?.agent_id ?? '',
    denyArgs: joinCommaList(grant?.deny_args),
    denyVerbose: joinCommaList(grant?.deny_verbose),
    timeout: grant?.timeout_seconds ?? undefined,
    tips: grant?.tips ?? '',
    enabled: grant?.enabled ?? true,
  }))
  const [values, setValues] = useState(stored)
  const [error, setError] = useState<string>()
  const forgetEdits = useUnsavedWarning(JSON.stringify(values) !== JSON.stringify(stored))
  const field = <Name extends keyof typeof values>(name: Name) => ({
    value: values[name],
    onChange: (value: (typeof values)[Name]) => setValues((now) => ({ ...now, [name]: value })),
  })
  const listOf = (text: string) => {
    const list = splitCommaList(text)
    return list.length > 0 ? list : null
  }

  async function submit(event: SyntheticEvent) {
    event.preventDefault()
    if (save.isRunning) return
    const body: CliAgentGrantBody = {
      agent_id: values.agentId,
      deny_args: listOf(values.denyArgs),
      deny_verbose: listOf(values.denyVerbose),
      timeout_seconds: values.timeout === undefined || Number.isNaN(values.timeout) ? null : Math.trunc(values.timeout),
      tips: values.tips.trim() || null,
      enabled: values.enabled,
    }
    setError(undefined)
    await save.run({ id: grant?.id, body }).then(
      () => {
        forgetEdits()
        setValues(stored)
        onDone()
      },
      (failure: Error) => setError(failure.message || t('form.saveFailed')),
    )
  }

  const orDefault = (text: string) => text || t('grants.default')
  return (
    <form onSubmit={submit} className="flex flex-col gap-4 rounded-lg border border-border p-4">
      <div className="flex items-center justify-between gap-2">
        <h3 className="font-medium text-sm">{t(grant ? 'grants.edit' : 'grants.add')}</h3>
        {grant && (
          <Button type="button" variant="ghost" size="sm" onClick={onDone}>
            {t('common:cancel')}
          </Button>
        )}
      </div>
      <ChoiceField
        {...field('agentId')}
        disabled={!!grant}
        label={t('grants.agent')}
        placeholder={t('grants.selectAgent')}
        choices={agents.map((agent) => ({
          value: agent.id,
          label: getAgentDisplayName(agent, agent.agent_key),
          description: agent.agent_key,
        }))}
      />
      <div className="grid items-start gap-4 sm:grid-cols-2">
        <TextField
          {...field('denyArgs')}
          code
          label={t('grants.denyArgs')}
          placeholder={orDefault(joinCommaList(binary.deny_args))}
        />
        <TextField
          {...field('denyVerbose')}
          code
          label={t('grants.denyVerbose')}
          placeholder={orDefault(joinCommaList(binary.deny_verbose))}
        />
      </div>
      <NumberField
        {...field('timeout')}
        label={t('grants.timeout')}
        min={1}
        placeholder={`${binary.timeout_seconds} (default)`}
      />
      <TextAreaField {...field('tips')} rows={2} label={t('grants.tips')} placeholder={orDefault(binary.tips)} />
      <div className="flex items-center justify-between gap-3">
        <SwitchField {...field('enabled')} label={t('common:enabled')} />
        <Button disabled={!values.agentId} waits={save.isRunning}>
          {grant ? <Pencil /> : <Plus />}
          {grant ? t('common:update') : t('grants.grant')}
        </Button>
      </div>
      {error && (
        <p role="alert" className="wrap-anywhere text-danger text-sm">
          {error}
        </p>
      )}
    </form>
  )
}

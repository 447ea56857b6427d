import { Pencil, Plus } from 'lucide-react'
import { useState } from 'react'
import { z } from 'zod'
import { type Agent, getAgentDisplayName } from '@/agents/agent'
import { AgentField } from '@/agents/agent-field'
import type { AppMutation } from '@/foundation/data/use-app-mutation'
import { getMutationErrorMessage } from '@/foundation/errors/get-error-message'
import { CommaListField } from '@/foundation/form/comma-list-field'
import { SwitchField, TextAreaField } from '@/foundation/form/fields'
import { EditedWhileSavingNotice, Form } from '@/foundation/form/form'
import { NumberField } from '@/foundation/form/number-field'
import { useForm } from '@/foundation/form/use-form'
import { joinCommaList } from '@/foundation/format/comma-list'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DeferredContent } from '@/foundation/ui/deferred-content'
import type { CliAgentGrant, CliAgentGrantBody, CliCredential } from '../cli-credential'
import type { GrantChange } from '../use-cli-credentials'

interface CliGrantEditorProps {
  binary: CliCredential
  agents: Agent[]
  /** Undefined for a new grant. The agent of an existing grant can't be changed. */
  grant: CliAgentGrant | undefined
  save: AppMutation<GrantChange, unknown>
  onDone: () => void
}

const grantSchema = z.object({
  agentId: z.string(),
  denyArgs: z.array(z.string()),
  denyVerbose: z.array(z.string()),
  timeout: z.number().optional(),
  tips: z.string(),
  enabled: z.boolean(),
})

type GrantValues = z.infer<typeof grantSchema>

/** Edits one grant. Empty fields inherit the credential's values. */
export function CliGrantEditor({ binary, agents, grant, save, onDone }: CliGrantEditorProps) {
  const { t } = useTexts('cli-credentials')
  const form = useForm(grantSchema, valuesOf(grant))
  const [error, setError] = useState<string>()

  async function submit(values: GrantValues, merge: (stored: GrantValues) => GrantValues) {
    setError(undefined)
    const buildBody = (stored?: CliAgentGrant) => bodyOf(stored ? merge(valuesOf(stored)) : values)
    await save.mutateAsync({ id: grant?.id, buildBody }).catch((failure: Error) => {
      setError(getMutationErrorMessage(failure) || t('form.saveFailed'))
      throw failure
    })
  }

  const orDefault = (text: string) => text || t('grants.default')
  return (
    <Form
      form={form}
      whileSaving={grant ? 'editable' : 'next-entry'}
      onSubmit={submit}
      onSaved={() => {
        form.startNextEntry(valuesOf(undefined))
        onDone()
      }}
      closableWhileSaving
      className="flex flex-col gap-4 rounded-lg border border-border p-4"
    >
      <div className="flex items-center justify-between gap-2">
        <h3 className="font-medium text-sm">{t(grant ? 'grants.edit' : 'grants.add')}</h3>
        {grant && (
          <Button type="button" variant="ghost" size="sm" onClick={onDone}>
            {t('common:cancel')}
          </Button>
        )}
      </div>
      <AgentField
        {...form.field('agentId')}
        disabled={!!grant}
        label={t('grants.agent')}
        placeholder={t('grants.selectAgent')}
        choices={agents.map((agent) => ({
          value: agent.id,
          label: getAgentDisplayName(agent, agent.agent_key),
          description: agent.agent_key,
        }))}
      />
      <DeferredContent height="h-75">
        <div className="grid items-start gap-4 sm:grid-cols-2">
          <CommaListField
            {...form.field('denyArgs')}
            code
            label={t('grants.denyArgs')}
            placeholder={orDefault(joinCommaList(binary.deny_args))}
          />
          <CommaListField
            {...form.field('denyVerbose')}
            code
            label={t('grants.denyVerbose')}
            placeholder={orDefault(joinCommaList(binary.deny_verbose))}
          />
        </div>
        <NumberField
          {...form.field('timeout')}
          label={t('grants.timeout')}
          min={1}
          placeholder={`${binary.timeout_seconds} (default)`}
        />
        <TextAreaField {...form.field('tips')} rows={2} label={t('grants.tips')} placeholder={orDefault(binary.tips)} />
        <SwitchField {...form.field('enabled')} label={t('common:enabled')} />
      </DeferredContent>
      {error && (
        <p role="alert" data-error="" className="wrap-anywhere text-danger text-sm">
          {error}
        </p>
      )}
      <EditedWhileSavingNotice />
      <Button className="self-end" disabled={!form.values.agentId} loading={form.isSaving}>
        {grant ? <Pencil /> : <Plus />}
        {grant ? t('common:update') : t('grants.grant')}
      </Button>
    </Form>
  )
}

function valuesOf(grant: CliAgentGrant | undefined): GrantValues {
  return {
    agentId: grant?.agent_id ?? '',
    denyArgs: grant?.deny_args ?? [],
    denyVerbose: grant?.deny_verbose ?? [],
    timeout: grant?.timeout_seconds ?? undefined,
    tips: grant?.tips ?? '',
    enabled: grant?.enabled ?? true,
  }
}

/** The request body. Empty fields become null, so that the credential's values apply. */
function bodyOf(values: GrantValues): CliAgentGrantBody {
  const listOf = (list: string[]) => (list.length > 0 ? list : null)
  return {
    agent_id: values.agentId,
    deny_args: listOf(values.denyArgs),
    deny_verbose: listOf(values.denyVerbose),
    timeout_seconds: values.timeout ?? null,
    tips: values.tips.trim() || null,
    enabled: values.enabled,
  }
}

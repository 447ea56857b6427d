import { useState } from 'react'
import { z } from 'zod'
import { AgentField } from '@/agents/agent-field'
import { useAgents } from '@/agents/use-agents'
import { SelectField, SwitchField, TextAreaField, TextField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { useForm } from '@/foundation/form/use-form'
import { formatUserLabel } from '@/foundation/people/format-user-label'
import { type Texts, useTexts } from '@/foundation/texts/use-texts'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { SegmentedControl } from '@/foundation/ui/segmented-control'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { type MemoryDocumentInput, useMemoryChanges, useMemoryDocuments } from '../use-memory'

interface MemoryCreateDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** The agent selected on the screen, if any. */
  agentId: string
  /** Users and groups that the agent already has documents about. */
  knownUserIds: string[]
}

export function MemoryCreateDialog({ open, onOpenChange, ...props }: MemoryCreateDialogProps) {
  const { t } = useTexts('memory')
  return (
    <TitledDialog open={open} onOpenChange={onOpenChange} size="2xl" title={t('createDialog.title')}>
      <DocumentForm {...props} onClose={() => onOpenChange(false)} />
    </TitledDialog>
  )
}

type DocumentValues = z.output<ReturnType<typeof documentSchema>>

type ScopeValues = Pick<DocumentValues, 'scopeMode' | 'selectedUserId' | 'customUserId'>

function documentSchema(t: Texts<'memory'>['t']) {
  const filled = (message: string) => z.string().refine((text) => text.trim() !== '', message)
  const fields = z.object({
    agentId: z.string().min(1, t('createDialog.agentRequired')),
    path: filled(t('createDialog.pathRequired')).refine(isPath, t('createDialog.pathInvalid')),
    content: filled(t('createDialog.contentRequired')),
    scopeMode: z.enum(['global', 'existing', 'custom']),
    selectedUserId: z.string(),
    customUserId: z.string(),
    autoIndex: z.boolean(),
  })
  return fields.superRefine((values, context) => {
    const { scopeMode } = values
    // Without a user, the document would apply to everyone.
    if (scopeMode === 'global' || personOf(values)) return
    const path = [scopeMode === 'existing' ? 'selectedUserId' : 'customUserId']
    context.addIssue({ code: 'custom', path, message: t('createDialog.personRequired') })
  })
}

function personOf({ scopeMode, selectedUserId, customUserId }: ScopeValues): string {
  return { global: '', existing: selectedUserId, custom: customUserId.trim() }[scopeMode]
}

function isPath(text: string): boolean {
  return text
    .trim()
    .split('/')
    .every((part) => !['', '.', '..'].includes(part))
}

function documentOf(values: DocumentValues): MemoryDocumentInput {
  const { agentId, path, content } = values
  return { agent_id: agentId, path: path.trim(), content, user_id: personOf(values) || undefined }
}

interface DocumentFormProps extends Pick<MemoryCreateDialogProps, 'agentId' | 'knownUserIds'> {
  onClose: () => void
}

function DocumentForm({ agentId, knownUserIds, onClose }: DocumentFormProps) {
  const { t } = useTexts('memory')
  const { agents } = useAgents()
  const { create, index } = useMemoryChanges()
  const form = useForm<DocumentValues>(documentSchema(t), {
    agentId,
    path: '',
    content: '',
    scopeMode: 'global',
    selectedUserId: '',
    customUserId: '',
    autoIndex: true,
  })
  const { scopeMode } = form.values
  const query = useMemoryDocuments({ agentId: form.values.agentId || undefined })
  /** A document that would replace another one, until the user confirms it. */
  const [replacement, setReplacement] = useState<DocumentValues>()
  /** The key of a document that was created, although indexing it failed. A retry may replace it without asking. */
  const [createdKey, setCreatedKey] = useState<string>()
  const [hasFailed, setFailed] = useState(false)

  async function saveDocument(values: DocumentValues) {
    const document = documentOf(values)
    try {
      await create.mutateAsync(document)
      setCreatedKey(keyOf(document))
      if (values.autoIndex) await index.mutateAsync(document)
    } catch (error) {
      setFailed(true)
      throw error
    }
  }

  async function submit(values: DocumentValues) {
    const key = keyOf(documentOf(values))
    setFailed(false)
    if (key === createdKey) return saveDocument(values)
    // Another user may have created the same document since the last fetch.
    const { data } = await query.refetch({ throwOnError: true }).catch((error) => {
      setFailed(true)
      throw error
    })
    if (!data?.some((known) => keyOf(known) === key)) return saveDocument(values)
    setReplacement(values)
    throw new Error('The user has to confirm the replacement')
  }

  return (
    <Form form={form} onSubmit={submit} onSaved={onClose}>
      <AgentField
        {...form.field('agentId')}
        required
        label={t('createDialog.agentId')}
        placeholder={t('createDialog.agentIdPlaceholder')}
        hint={agents.find(({ id }) => id === form.values.agentId)?.workspace}
      />
      <div className="flex flex-col gap-2">
        <span className="font-medium text-sm">{t('createDialog.scope')}</span>
        <SegmentedControl
          label={t('createDialog.scope')}
          value={scopeMode}
          onChange={(mode) => form.setValue('scopeMode', mode)}
          choices={[
            { value: 'global' as const, label: t('scopeLabel.global') },
            ...(knownUserIds.length > 0
              ? [{ value: 'existing' as const, label: t('createDialog.existingScope') }]
              : []),
            { value: 'custom' as const, label: t('createDialog.customScope') },
          ]}
        />
        {scopeMode === 'existing' && (
          <SelectField
            {...form.field('selectedUserId')}
            required
            label={t('createDialog.existingScope')}
            placeholder={t('createDialog.selectGroupUser')}
            choices={knownUserIds.map((id) => ({ value: id, label: formatUserLabel(id) }))}
          />
        )}
        {scopeMode === 'custom' && (
          <TextField
            {...form.field('customUserId')}
            code
            required
            label={t('createDialog.customScope')}
            placeholder="e.g. group:telegram:-100123456"
          />
        )}
        <p className="text-muted-foreground text-xs">{t('createDialog.scopeHint')}</p>
      </div>
      <TextField
        {...form.field('path')}
        code
        required
        label={t('createDialog.path')}
        placeholder={t('createDialog.pathPlaceholder')}
      />
      <TextAreaField
        {...form.field('content')}
        code
        rows={10}
        required
        label={t('createDialog.content')}
        placeholder={t('createDialog.contentPlaceholder')}
      />
      <SwitchField {...form.field('autoIndex')} label={t('createDialog.autoIndex')} />
      {hasFailed && (
        <p role="alert" className="text-danger text-sm">
          {t('createDialog.createFailed')}
        </p>
      )}
      <FormFooter
        isSaving={form.isSaving}
        onCancel={onClose}
        label={t(form.isSaving ? 'createDialog.creating' : 'createDialog.create')}
      />
      <ConfirmDialog
        open={!!replacement}
        onOpenChange={(open) => open || setReplacement(undefined)}
        title={t('createDialog.replaceTitle')}
        description={t('createDialog.replaceDescription', { path: replacement?.path.trim() ?? '' })}
        confirmLabel={t('createDialog.replace')}
        variant="destructive"
        // If this fails, the form stays open and shows the error.
        onConfirm={() => replacement && saveDocument(replacement).then(onClose, () => {})}
      />
    </Form>
  )
}

function keyOf({ agent_id, path, user_id }: Pick<MemoryDocumentInput, 'agent_id' | 'path' | 'user_id'>): string {
  return JSON.stringify([agent_id, path, user_id || ''])
}

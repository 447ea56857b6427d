import { useState } from 'react'
import { getMutationErrorMessage } from '@/foundation/errors/get-error-message'
import { Form, FormFooter } from '@/foundation/form/form'
import { useForm } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert } from '@/foundation/ui/alert'
import { DeferredContent } from '@/foundation/ui/deferred-content'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import type { CreateAgentRequest } from '../agent'
import { CustomInstructionsField } from '../custom-instructions-field'
import { ToolPermissionPanel } from '../tool-permission-panel'
import { AgentBasicsFields } from './agent-basics-fields'
import { type CreateAgentForm, createAgentSchema, EMPTY_FORM, toCreateRequest, valuesOfRole } from './create-agent-form'
import { RolePresetPicker } from './role-preset-picker'
import type { RolePreset } from './role-presets'
import { type AgentPurposeAvailability, useAgentPurposes } from './use-agent-purposes'

interface CreateAgentDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Rejects if the agent wasn't created. The dialog then stays open with its input. */
  onCreate: (request: CreateAgentRequest) => Promise<unknown>
}

/** Creates an agent. The form is empty whenever the dialog opens. */
export function CreateAgentDialog({ open, onOpenChange, onCreate }: CreateAgentDialogProps) {
  const { t } = useTexts('agents')
  const { purposes } = useAgentPurposes()
  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      size="2xl"
      className="sm:max-h-[90dvh]"
      title={t('create.title')}
    >
      <CreateForm purposes={purposes} onCreate={onCreate} onClose={() => onOpenChange(false)} />
    </TitledDialog>
  )
}

interface CreateFormProps {
  purposes: AgentPurposeAvailability[]
  onCreate: CreateAgentDialogProps['onCreate']
  onClose: () => void
}

function CreateForm({ purposes, onCreate, onClose }: CreateFormProps) {
  const { t } = useTexts('agents')
  const form = useForm<CreateAgentForm>(createAgentSchema, EMPTY_FORM, { validateOnChange: true })
  const [failure, setFailure] = useState('')

  async function create(values: CreateAgentForm) {
    setFailure('')
    await onCreate(toCreateRequest(values)).catch((error: unknown) => {
      setFailure(getMutationErrorMessage(error) || t('create.failed'))
      throw error
    })
  }

  function fillFrom(role: RolePreset) {
    for (const [name, value] of Object.entries(valuesOfRole(role, form.values)))
      form.setValue(name as keyof CreateAgentForm, value)
  }

  return (
    <Form form={form} onSubmit={create} onSaved={onClose} closableWhileSaving>
      <div className="flex flex-col gap-6">
        <AgentBasicsFields form={form} purposes={purposes} />
        <DeferredContent height="h-dvh">
          <ToolPermissionPanel
            value={form.values.tools}
            onChange={(tools) => form.setValue('tools', tools)}
            heading={t('create.toolPermissions')}
            description={t('create.toolPermissionsDesc')}
            detailsLabel={t('create.customizePermissions')}
          />
          <RolePresetPicker
            selected={form.values.role?.id}
            onSelect={fillFrom}
            description={form.field('description')}
          />
          <CustomInstructionsField id="create-agent-custom-instructions" {...form.field('customInstructions')} />
        </DeferredContent>
        {failure && (
          <Alert variant="destructive" ref={bringIntoView}>
            {failure}
          </Alert>
        )}
      </div>
      <FormFooter
        isSaving={form.isSaving}
        disabled={!form.isValid}
        onCancel={onClose}
        label={form.isSaving ? t('create.creating') : t('create.create')}
      />
    </Form>
  )
}

/** The form is longer than the dialog, so the error may be outside the visible part. */
function bringIntoView(element: HTMLElement | null) {
  element?.scrollIntoView({ block: 'center' })
}

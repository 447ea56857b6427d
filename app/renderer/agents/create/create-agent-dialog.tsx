import { type FormEvent, type RefObject, useRef, useState } from 'react'
import { useUnsavedWarning } from '@/foundation/hooks/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import type { CreateAgentRequest } from '../agent'
import { CustomInstructionsField } from '../sections/custom-instructions-field'
import { ToolPermissionPanel } from '../sections/tool-permission-panel'
import { applyToolPreset } from '../sections/tool-permissions'
import { AgentBasicsFields } from './agent-basics-fields'
import {
  type CreateAgentForm,
  EMPTY_FORM,
  errorsOf,
  isFilledIn,
  toCreateRequest,
  valuesOfPreset,
} from './create-agent-form'
import { RolePresetPicker } from './role-preset-picker'
import { type AgentPurposeAvailability, useAgentPurposes } from './use-agent-purposes'

interface CreateAgentDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Fails when the agent was not created; the dialog then stays open with what was typed. */
  onCreate: (request: CreateAgentRequest) => Promise<unknown>
}

/** Creates one agent. Every opening starts with an empty form. */
export function CreateAgentDialog({ open, onOpenChange, onCreate }: CreateAgentDialogProps) {
  const { purposes } = useAgentPurposes()
  const nameField = useRef<HTMLInputElement>(null)
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        className="max-w-2xl sm:max-h-[90dvh]"
        // On a phone the keyboard would cover the form at once.
        initialFocus={(opened) => (opened === 'touch' ? true : nameField.current)}
      >
        <CreateForm nameField={nameField} purposes={purposes} onCreate={onCreate} onClose={() => onOpenChange(false)} />
      </DialogContent>
    </Dialog>
  )
}

interface CreateFormProps {
  nameField: RefObject<HTMLInputElement | null>
  purposes: AgentPurposeAvailability[]
  onCreate: CreateAgentDialogProps['onCreate']
  onClose: () => void
}

function CreateForm({ nameField, purposes, onCreate, onClose }: CreateFormProps) {
  const { t } = useTexts('agents', 'common')
  const [form, setForm] = useState(EMPTY_FORM)
  const [changed, setChanged] = useState<Partial<Record<keyof CreateAgentForm, true>>>({})
  const [toolsConfig, setToolsConfig] = useState(() => applyToolPreset('cskh'))
  const [presetId, setPresetId] = useState<string>()
  const [creating, setCreating] = useState(false)
  const [failure, setFailure] = useState('')
  const errors = errorsOf(form)
  const isValid = Object.keys(errors).length === 0
  useUnsavedWarning(!creating && isFilledIn(form))

  function change(values: Partial<CreateAgentForm>) {
    setForm((current) => ({ ...current, ...values }))
    setChanged((current) => ({ ...current, ...Object.fromEntries(Object.keys(values).map((name) => [name, true])) }))
  }

  function submit(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    const shown = event.currentTarget
    if (!isValid || creating) return
    setCreating(true)
    setFailure('')
    onCreate(toCreateRequest(form, toolsConfig))
      // A form dismissed meanwhile must not close the one that was opened after it.
      .then(() => shown.isConnected && onClose())
      .catch((error: unknown) => setFailure(error instanceof Error ? error.message : t('create.failed')))
      .finally(() => setCreating(false))
  }

  return (
    <form className="contents" onSubmit={submit} noValidate>
      <DialogHeader>
        <DialogTitle>{t('create.title')}</DialogTitle>
      </DialogHeader>
      <div className="flex flex-col gap-6">
        <AgentBasicsFields
          nameField={nameField}
          form={form}
          errors={{
            displayName: changed.displayName && errors.displayName,
            agentKey: changed.agentKey && errors.agentKey,
          }}
          onChange={change}
          purposes={purposes}
        />
        <ToolPermissionPanel
          value={toolsConfig}
          onChange={setToolsConfig}
          heading={t('create.toolPermissions')}
          description={t('create.toolPermissionsDesc')}
          detailsLabel={t('create.customizePermissions')}
        />
        <RolePresetPicker
          selected={presetId}
          onSelect={(preset) => {
            setPresetId(preset.id)
            change(valuesOfPreset(preset))
          }}
          description={form.description}
          onDescriptionChange={(description) => change({ description })}
        />
        <CustomInstructionsField
          id="create-agent-custom-instructions"
          value={form.customInstructions}
          onChange={(customInstructions) => change({ customInstructions })}
        />
        {failure && (
          <Alert variant="destructive" ref={bringIntoView}>
            {failure}
          </Alert>
        )}
      </div>
      <DialogFooter>
        <Button type="button" variant="outline" disabled={creating} onClick={onClose}>
          {t('common:cancel')}
        </Button>
        <Button type="submit" disabled={!isValid || creating}>
          {creating ? t('create.creating') : t('create.create')}
        </Button>
      </DialogFooter>
    </form>
  )
}

/** The form is longer than its window, and whoever presses "Create" may be looking at its beginning. */
function bringIntoView(element: HTMLElement | null) {
  element?.scrollIntoView({ block: 'center' })
}

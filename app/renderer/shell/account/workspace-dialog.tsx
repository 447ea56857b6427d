import { pathSegment } from '@/foundation/connection/path-segment'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { TextField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { useForm } from '@/foundation/form/use-form'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useRights } from '@/foundation/session/use-rights'
import { useTenants } from '@/foundation/session/use-tenants'
import { useTexts } from '@/foundation/texts/use-texts'
import { TitledDialog } from '@/foundation/ui/titled-dialog'

interface WorkspaceDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
}

export function WorkspaceDialog({ open, onOpenChange }: WorkspaceDialogProps) {
  const { t } = useTexts('tenants')
  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      size="md"
      title={t('workspaceInfo.title')}
      description={t('workspaceInfo.description')}
    >
      <WorkspaceForm onDone={() => onOpenChange(false)} />
    </TitledDialog>
  )
}

function WorkspaceForm({ onDone }: { onDone: () => void }) {
  const { t } = useTexts('tenants')
  const { currentTenantId, currentTenantName } = useTenants()
  const rename = useRenameWorkspace()
  const { canManage: mayEdit } = useRights()
  const form = useForm(undefined, { name: currentTenantName })
  const name = form.values.name.trim()

  return (
    <Form
      form={form}
      whileSaving="editable"
      // Saving an untouched name could overwrite a newer one.
      onSubmit={async () => form.isTouched && rename.mutateAsync(name)}
      onSaved={onDone}
    >
      <TextField
        {...form.field('name')}
        label={t('workspaceInfo.name')}
        hint={mayEdit ? undefined : t('workspaceInfo.readOnly')}
        readOnly={!mayEdit}
        maxLength={50}
      />
      {mayEdit && <FormFooter isSaving={form.isSaving} disabled={!name || !currentTenantId} onCancel={onDone} />}
    </Form>
  )
}

function useRenameWorkspace() {
  const { t } = useTexts('tenants')
  const { currentTenantId } = useTenants()
  return useAppMutation({
    async mutationFn(name: string, { http }) {
      await http.patch(`/v1/tenants/${pathSegment(currentTenantId)}`, { name })
      useAuthStore.setState(({ availableTenants }) => ({
        tenantName: name,
        availableTenants: availableTenants.map((one) => (one.id === currentTenantId ? { ...one, name } : one)),
      }))
    },
    writes: ['workspace', currentTenantId],
    successToast: t('workspaceInfo.saved'),
    errorToast: t('workspaceInfo.saveError'),
  })
}

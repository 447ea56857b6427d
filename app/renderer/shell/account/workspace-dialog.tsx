import { type FormEvent, useState } from 'react'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-ws'
import { hasMinimumRole, useAuthStore } from '@/foundation/session/auth-store'
import { toast } from '@/foundation/session/toast-store'
import { useTenants } from '@/foundation/session/use-tenants'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@/foundation/ui/dialog'
import { FormField } from '@/foundation/ui/form-field'
import { Input } from '@/foundation/ui/input'

interface WorkspaceDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
}

export function WorkspaceDialog({ open, onOpenChange }: WorkspaceDialogProps) {
  const { t } = useTexts('tenants')
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="max-w-md">
        <DialogHeader>
          <DialogTitle>{t('workspaceInfo.title')}</DialogTitle>
          <DialogDescription>{t('workspaceInfo.description')}</DialogDescription>
        </DialogHeader>
        <WorkspaceForm onDone={() => onOpenChange(false)} />
      </DialogContent>
    </Dialog>
  )
}

function WorkspaceForm({ onDone }: { onDone: () => void }) {
  const { t } = useTexts('tenants')
  const http = useHttp()
  const { currentTenantId, currentTenantName } = useTenants()
  const mayEdit = useAuthStore((state) => hasMinimumRole(state.role, 'admin'))
  const [name, setName] = useState(currentTenantName)
  const [saving, setSaving] = useState(false)
  const trimmed = name.trim()

  const save = async (event: FormEvent) => {
    event.preventDefault()
    setSaving(true)
    try {
      await http.patch(`/v1/tenants/${pathSegment(currentTenantId)}`, { name: trimmed })
      useAuthStore.setState(({ availableTenants }) => ({
        tenantName: trimmed,
        availableTenants: availableTenants.map((one) => (one.id === currentTenantId ? { ...one, name: trimmed } : one)),
      }))
      toast.success(t('workspaceInfo.saved'))
      onDone()
    } catch {
      toast.error(t('workspaceInfo.saveError'))
      setSaving(false)
    }
  }

  return (
    <form onSubmit={save} className="flex flex-col gap-4">
      <FormField
        id="workspace-name"
        label={t('workspaceInfo.name')}
        hint={mayEdit ? undefined : t('workspaceInfo.readOnly')}
      >
        <Input
          id="workspace-name"
          value={name}
          onChange={(event) => setName(event.target.value)}
          readOnly={!mayEdit}
          required
          maxLength={50}
          aria-describedby={mayEdit ? undefined : 'workspace-name-note'}
        />
      </FormField>
      {mayEdit && (
        <DialogFooter>
          <Button type="button" variant="outline" onClick={onDone}>
            {t('common:cancel')}
          </Button>
          <Button disabled={saving || !trimmed || trimmed === currentTenantName || !currentTenantId}>
            {saving ? t('common:saving') : t('common:save')}
          </Button>
        </DialogFooter>
      )}
    </form>
  )
}

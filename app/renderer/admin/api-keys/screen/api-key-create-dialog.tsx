import { KeyRound } from 'lucide-react'
import { Field, SelectField, TextField } from '@/foundation/form/fields'
import { Form } from '@/foundation/form/form'
import { type UseFormReturn, useForm } from '@/foundation/form/use-form'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useRights } from '@/foundation/session/use-rights'
import { useTenants } from '@/foundation/session/use-tenants'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { Checkbox } from '@/foundation/ui/checkbox'
import { DialogFooter } from '@/foundation/ui/dialog'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { API_KEY_EXPIRIES, API_KEY_SCOPES, type ApiKeyCreateRequest, type ApiKeyExpiry } from '../api-key'
import { type ApiKeyFormValues, apiKeyFormSchema, toCreateRequest } from './api-key-form'

interface ApiKeyCreateDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Whether the user may create keys for the workspace, and personal keys for other users. */
  allowAdminKeys: boolean
  /** Rejects if no key was created; the caller has then shown the error. */
  onCreate: (request: ApiKeyCreateRequest) => Promise<void>
}

export function ApiKeyCreateDialog({ open, onOpenChange, allowAdminKeys, onCreate }: ApiKeyCreateDialogProps) {
  const { t } = useTexts('api-keys')
  const { isOwner } = useRights()
  const { currentTenantId } = useTenants()
  const userId = useAuthStore((state) => state.userId)
  // Kept here instead of inside the dialog, so that a reopened form still has its values.
  const form = useForm<ApiKeyFormValues>(apiKeyFormSchema, initialValues(), { validateOnChange: true })
  const { keyType, ownerId, scopes, tenantValue } = form.values

  function initialValues(): ApiKeyFormValues {
    return {
      name: '',
      scopes: [],
      expiry: 'never',
      tenantValue: currentTenantId,
      keyType: allowAdminKeys ? 'tenant' : 'user',
      ownerId: userId,
    }
  }

  const isIncomplete = keyType === 'tenant' ? scopes.length === 0 : !ownerId.trim() || (isOwner && !tenantValue)

  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      size="2xl"
      icon={KeyRound}
      title={t('form.title')}
      description={t('description')}
    >
      <Form
        form={form}
        keepsValuesOnClose
        onSubmit={(values) => onCreate(toCreateRequest(values, { allowAdminKeys, isOwner }))}
        onSaved={() => form.reset(initialValues())}
      >
        <div className="grid items-start gap-4 sm:grid-cols-2">
          <TextField
            {...form.field('name')}
            label={t('form.name')}
            placeholder={t('form.namePlaceholder')}
            className={isOwner ? undefined : 'sm:col-span-2'}
          />
          {isOwner && <TenantField form={form} />}
          <KeyTypeField form={form} allowAdminKeys={allowAdminKeys} userId={userId} />
          <SelectField<ApiKeyExpiry>
            {...form.field('expiry')}
            label={t('form.expiry')}
            choices={(Object.keys(API_KEY_EXPIRIES) as ApiKeyExpiry[]).map((value) => ({
              value,
              label: t(`form.expiryOptions.${value}`),
            }))}
          />
        </div>
        {keyType === 'user' && (
          <TextField
            {...form.field('ownerId')}
            // After the field was emptied, the key belongs to the current user.
            onChange={(text) => form.setValue('ownerId', text.trim() ? text : userId)}
            readOnly={!allowAdminKeys}
            spellCheck={false}
            label={t('form.ownerId')}
            placeholder={t('form.ownerIdPlaceholder')}
            hint={t('form.userApiKeyHelp')}
          />
        )}
        <ScopesField form={form} />
        <DialogFooter>
          <Button type="button" variant="outline" onClick={() => onOpenChange(false)}>
            {t('form.cancel')}
          </Button>
          <Button type="submit" disabled={isIncomplete} loading={form.isSaving}>
            {t(form.isSaving ? 'form.creating' : 'form.create')}
          </Button>
        </DialogFooter>
      </Form>
    </TitledDialog>
  )
}

interface FieldProps {
  form: UseFormReturn<ApiKeyFormValues>
}

function TenantField({ form }: FieldProps) {
  const { t } = useTexts('api-keys')
  const { currentTenantId: id, currentTenantName: name } = useTenants()
  const tenant = form.field('tenantValue')
  return (
    <SelectField
      {...tenant}
      // A personal key is limited to one workspace.
      onChange={(chosen) => tenant.onChange(form.values.keyType === 'user' && id ? id : chosen)}
      label={t('columns.tenant')}
      noneLabel={t('form.tenantSystem')}
      choices={id ? [{ value: id, label: name || id }] : []}
    />
  )
}

function KeyTypeField({ form, allowAdminKeys, userId }: FieldProps & { allowAdminKeys: boolean; userId: string }) {
  const { t } = useTexts('api-keys')
  const { currentTenantId } = useTenants()
  const type = form.field('keyType')
  return (
    <SelectField
      {...type}
      disabled={!allowAdminKeys}
      label={t('form.keyType')}
      choices={[
        { value: 'tenant', label: t('form.keyTypeOptions.tenant') },
        { value: 'user', label: t('form.keyTypeOptions.user') },
      ]}
      onChange={(chosen) => {
        type.onChange(chosen)
        if (chosen === 'tenant') return
        // A personal key needs an owner and a workspace.
        if (!form.values.ownerId.trim()) form.setValue('ownerId', userId)
        if (!form.values.tenantValue) form.setValue('tenantValue', currentTenantId)
      }}
    />
  )
}

function ScopesField({ form }: FieldProps) {
  const { t } = useTexts('api-keys')
  const { value: chosen, onChange, error } = form.field('scopes')
  if (form.values.keyType === 'user')
    return (
      <Field group label={t('form.scopes')}>
        {() => (
          <p className="flex items-center gap-2.5 rounded-md border border-border bg-muted px-3 py-2 text-muted-foreground text-sm">
            <Badge variant="secondary" className="font-mono">
              write
            </Badge>
            {t('form.userApiKeyScopesFixed')}
          </p>
        )}
      </Field>
    )
  return (
    <Field group label={t('form.scopes')} error={error}>
      {({ id, 'aria-describedby': notes }) => (
        // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out as a grid in every browser
        <div
          role="group"
          aria-labelledby={`${id}-label`}
          aria-describedby={notes}
          className="grid gap-2 sm:grid-cols-2"
        >
          {API_KEY_SCOPES.map((name) => {
            const scope = `operator.${name}`
            return (
              // biome-ignore lint/a11y/noLabelWithoutControl: the checkbox inside is a control
              <label
                key={scope}
                className="flex cursor-pointer items-start gap-2.5 rounded-md border border-border px-3 py-2 text-sm hover:bg-muted has-data-checked:border-primary has-data-checked:bg-brand-muted"
              >
                <Checkbox
                  className="mt-0.5"
                  checked={chosen.includes(scope)}
                  onCheckedChange={(ticked) =>
                    onChange(ticked ? [...chosen, scope] : chosen.filter((one) => one !== scope))
                  }
                />
                <span className="min-w-0">
                  <code className="block font-medium font-mono">{name}</code>
                  <span className="block text-muted-foreground text-xs">{t(`form.scopeDescriptions.${name}`)}</span>
                </span>
              </label>
            )
          })}
        </div>
      )}
    </Field>
  )
}

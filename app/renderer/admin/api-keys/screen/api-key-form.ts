import { z } from 'zod'
import { API_KEY_EXPIRIES, type ApiKeyCreateRequest, type ApiKeyExpiry, type ApiKeyType } from '../api-key'

export interface ApiKeyFormValues {
  name: string
  scopes: string[]
  expiry: ApiKeyExpiry
  /** The id of the workspace; empty for the whole system. */
  tenantValue: string
  keyType: ApiKeyType
  ownerId: string
}

export const apiKeyFormSchema = z
  .object({
    name: z.string().min(1, 'Required').max(100),
    scopes: z.array(z.string()),
    expiry: z.enum(['never', '7d', '30d', '90d']),
    tenantValue: z.string(),
    keyType: z.enum(['tenant', 'user']),
    ownerId: z.string(),
  })
  .superRefine(({ keyType, scopes, ownerId }, context) => {
    if (keyType === 'tenant' && scopes.length === 0)
      context.addIssue({ code: 'custom', path: ['scopes'], message: 'Select at least one scope' })
    if (keyType === 'user' && !ownerId.trim())
      context.addIssue({ code: 'custom', path: ['ownerId'], message: 'Required' })
  })

interface Rights {
  /** Whether the user may create keys for the workspace, and personal keys for other users. */
  allowAdminKeys: boolean
  isOwner: boolean
}

export function toCreateRequest(values: ApiKeyFormValues, { allowAdminKeys, isOwner }: Rights): ApiKeyCreateRequest {
  const { keyType, tenantValue } = values
  const seconds = API_KEY_EXPIRIES[values.expiry]
  return {
    name: values.name.trim(),
    // Personal keys are for the extension, which always needs write access.
    scopes: keyType === 'user' ? ['operator.write'] : values.scopes,
    ...(seconds > 0 && { expires_in: seconds }),
    ...(allowAdminKeys && { key_type: keyType }),
    ...(allowAdminKeys && keyType === 'user' && { owner_id: values.ownerId.trim() }),
    ...(isOwner && tenantValue && { tenant_id: tenantValue }),
  }
}

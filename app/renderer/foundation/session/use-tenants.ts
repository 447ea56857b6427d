import { useAuthStore } from './auth-store'

/** The user's workspaces and the chosen one, from the session store. It sends no request. */
export function useTenants() {
  const { availableTenants: tenants, tenantId, tenantName, tenantSlug } = useAuthStore()
  return {
    tenants,
    currentTenantId: tenantId,
    currentTenantName: tenantName,
    currentTenantSlug: tenantSlug,
    currentTenant: tenants.find((tenant) => tenant.slug === tenantSlug),
  }
}

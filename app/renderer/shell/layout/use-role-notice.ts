import { useEffect } from 'react'
import { hasMinimumRole, useAuthStore } from '@/foundation/session/auth-store'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { ROLE_TEXTS } from '../role-texts'

/** Notifies users whose role was lowered. Otherwise screens and buttons would disappear without an explanation. */
export function useRoleNotice() {
  const { t } = useTexts('shell')
  useEffect(
    () =>
      useAuthStore.subscribe((now, before) => {
        if (!now.role || !before.role || now.tenantId !== before.tenantId) return
        if (!hasMinimumRole(now.role, before.role))
          toast.warning(
            t('roleLowered.title'),
            t('roleLowered.message', { role: t(`tenants:${ROLE_TEXTS[now.role]}`) }),
          )
      }),
    [t],
  )
}

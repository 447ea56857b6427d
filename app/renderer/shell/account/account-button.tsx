import { ChevronsUpDown } from 'lucide-react'
import type { ComponentProps } from 'react'
import { useTenants } from '@/foundation/session/use-tenants'
import { useTexts } from '@/foundation/texts/use-texts'
import { PlanName } from './plan-name'
import { WorkspaceBadge } from './workspace-badge'

/** The button that opens the account menu. It shows the workspace and its plan. */
export function AccountButton(props: ComponentProps<'button'>) {
  const { t } = useTexts('shell')
  const { currentTenantName: name } = useTenants()
  return (
    <button
      type="button"
      aria-haspopup="menu"
      {...props}
      className="flex h-9 min-w-0 max-w-64 items-center gap-2.5 rounded-md px-1.5 text-left transition-colors hover:bg-muted data-popup-open:bg-muted"
    >
      <span className="sr-only">
        {t('menu.open')}: <span className="md:hidden">{name}</span>
      </span>
      <WorkspaceBadge name={name} />
      <span className="flex min-w-0 flex-col max-md:hidden">
        <span className="truncate font-medium text-sm leading-4">{name}</span>
        <span className="truncate text-muted-foreground text-xs leading-4">
          <PlanName />
        </span>
      </span>
      <ChevronsUpDown aria-hidden className="size-3.5 shrink-0 text-muted-foreground max-md:hidden" />
    </button>
  )
}

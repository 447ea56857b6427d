import { Menu } from '@base-ui/react/menu'
import { Building2, KeyRound, LogOut, Monitor, Moon, Sun, Wallet } from 'lucide-react'
import { type ReactNode, useEffect, useState } from 'react'
import { Link } from 'react-router'
import { useDesktopPayment } from '@/admin/billing/use-desktop-payment'
import { useCreditBalance } from '@/admin/wallet/use-credit-balance'
import { refetchTenants } from '@/foundation/connection/connect-with-session'
import { signOut } from '@/foundation/connection/sign-out'
import { useWs } from '@/foundation/connection/use-ws'
import { formatMicroVnd } from '@/foundation/format/money'
import { ROUTES } from '@/foundation/routes'
import { useAuthStore } from '@/foundation/session/auth-store'
import { type Theme, useUiStore } from '@/foundation/session/ui-store'
import { useRights } from '@/foundation/session/use-rights'
import { useTenants } from '@/foundation/session/use-tenants'
import { LANGUAGES, type Language } from '@/foundation/texts/translator'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuGroup,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@/foundation/ui/dropdown-menu'
import { ROLE_TEXTS } from '../role-texts'
import { AccountButton } from './account-button'
import { PlanName } from './plan-name'
import { useConfirmLeaveSession } from './use-confirm-leave-session'
import { WorkspaceBadge } from './workspace-badge'
import { WorkspaceDialog } from './workspace-dialog'

/** Opens on mount: `AccountControl` renders it when the user clicks the account button. */
export function AccountMenu() {
  const { t } = useTexts('tenants')
  const { currentTenantName: name } = useTenants()
  const role = useAuthStore((state) => state.role)
  const [showsWorkspace, setShowsWorkspace] = useState(false)
  const { leave, confirmation } = useConfirmLeaveSession()

  return (
    <>
      <DropdownMenu defaultOpen>
        <DropdownMenuTrigger render={<AccountButton />} />
        <DropdownMenuContent align="end" className="w-72">
          <div className="flex items-center gap-2.5 px-2 py-2">
            <WorkspaceBadge name={name} />
            <div className="min-w-0 flex-1">
              <p className="truncate font-medium text-sm">{name}</p>
              <p className="flex text-muted-foreground text-xs">
                <span className="truncate">
                  <PlanName />
                </span>
                {role && <span className="shrink-0 whitespace-pre">{` · ${t(ROLE_TEXTS[role])}`}</span>}
              </p>
            </div>
          </div>
          <BalanceItem />
          <DropdownMenuSeparator />
          <WorkspaceSwitch onChange={(slug) => leave(() => useAuthStore.getState().chooseTenant(slug))} />
          <DropdownMenuItem onClick={() => setShowsWorkspace(true)}>
            <Building2 />
            {t('workspaceInfo.title')}
          </DropdownMenuItem>
          <DropdownMenuItem render={<Link to={ROUTES.API_KEYS} />}>
            <KeyRound />
            {t('shell:menu.apiKeys')}
          </DropdownMenuItem>
          <DropdownMenuSeparator />
          <Preferences />
          <DropdownMenuSeparator />
          <DropdownMenuItem onClick={() => leave(signOut)}>
            <LogOut />
            {t('shell:signOut')}
          </DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
      <WorkspaceDialog open={showsWorkspace} onOpenChange={setShowsWorkspace} />
      {confirmation}
    </>
  )
}

function BalanceItem() {
  const { t } = useTexts('shell')
  const { data: balance } = useCreditBalance()
  const { canManage: mayTopUp } = useRights()
  const { desktop, openOnWeb } = useDesktopPayment()
  const path = mayTopUp ? `${ROUTES.WALLET}?topup=1` : ROUTES.WALLET
  const paysOnWeb = desktop && mayTopUp
  return (
    <DropdownMenuItem
      {...(paysOnWeb ? { onClick: () => openOnWeb(path) } : { render: <Link to={path} /> })}
      className="justify-between"
    >
      <Wallet />
      <span className="flex-1 font-medium tabular-nums">{balance === undefined ? '—' : formatMicroVnd(balance)}</span>
      {mayTopUp && <span className="font-medium text-brand text-xs">{t('menu.topUp')}</span>}
    </DropdownMenuItem>
  )
}

function WorkspaceSwitch({ onChange }: { onChange: (slug: string) => void }) {
  const { t } = useTexts('tenants')
  const { tenants, currentTenantSlug } = useTenants()
  const ws = useWs()
  // Refetches the list each time the menu opens. If that fails, the known list stays.
  useEffect(() => void refetchTenants(useAuthStore, ws).catch(() => {}), [ws])
  if (tenants.length < 2) return null

  return (
    <>
      <DropdownMenuRadioGroup
        value={currentTenantSlug}
        onValueChange={(slug: string) => slug !== currentTenantSlug && onChange(slug)}
        className="max-h-64 overflow-y-auto"
      >
        <DropdownMenuLabel>{t('currentTenant')}</DropdownMenuLabel>
        {tenants.map(({ slug, name }) => (
          <DropdownMenuRadioItem key={slug} value={slug} closeOnClick>
            <WorkspaceBadge name={name || slug} small />
            <span className="truncate">{name || slug}</span>
          </DropdownMenuRadioItem>
        ))}
      </DropdownMenuRadioGroup>
      <DropdownMenuSeparator />
    </>
  )
}

const THEMES = [
  ['light', <Sun key="icon" />],
  ['dark', <Moon key="icon" />],
  ['system', <Monitor key="icon" />],
] as const

function Preferences() {
  const { t } = useTexts('shell')
  const { theme, setTheme, setLanguage } = useUiStore()
  const { language } = useTexts('common')
  return (
    <>
      <Choice label={t('menu.theme')} value={theme} onChange={(value) => setTheme(value as Theme)}>
        {THEMES.map(([value, icon]) => (
          <Option key={value} value={value} label={t(`menu.${value}`)}>
            {icon}
          </Option>
        ))}
      </Choice>
      <Choice label={t('menu.language')} value={language} onChange={(value) => setLanguage(value as Language)}>
        {LANGUAGES.map(([value, name]) => (
          <Option key={value} value={value} label={name}>
            {name}
          </Option>
        ))}
      </Choice>
    </>
  )
}

interface ChoiceProps {
  label: string
  value: string
  onChange: (value: string) => void
  children: ReactNode
}

/** A radio group in a single row of the menu. */
function Choice({ label, value, onChange, children }: ChoiceProps) {
  return (
    <DropdownMenuGroup className="flex min-h-8 items-center justify-between gap-3 px-2 py-0.5 text-sm pointer-coarse:text-base">
      <span aria-hidden>{label}</span>
      <Menu.RadioGroup
        aria-label={label}
        value={value}
        onValueChange={onChange}
        className="flex gap-px rounded-md bg-muted p-0.5"
      >
        {children}
      </Menu.RadioGroup>
    </DropdownMenuGroup>
  )
}

function Option({ value, label, children }: { value: string; label: string; children: ReactNode }) {
  return (
    <Menu.RadioItem
      value={value}
      aria-label={label}
      title={label}
      className={cn(
        'flex h-6 min-w-8 cursor-default items-center justify-center rounded-sm px-2 text-muted-foreground text-xs outline-none [&_svg]:size-3.5 pointer-coarse:h-9',
        'data-highlighted:text-foreground data-highlighted:outline-2 data-highlighted:outline-ring',
        'data-checked:bg-surface dark:data-checked:bg-hover data-checked:font-medium data-checked:text-foreground data-checked:shadow-sm',
      )}
    >
      {children}
    </Menu.RadioItem>
  )
}

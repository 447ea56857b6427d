import { Pencil, RotateCcw, Sparkles, Trash2 } from 'lucide-react'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge, type BadgeVariant } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { IconButton } from '@/foundation/ui/icon-button'
import { RowActions } from '@/foundation/ui/row-actions'
import { StatusBadge } from '@/foundation/ui/status-badge'
import { Switch } from '@/foundation/ui/switch'
import { Table, TableActions, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import { Tooltip, TooltipContent, TooltipTrigger } from '@/foundation/ui/tooltip'
import { summarizeDeps } from '../missing-deps'
import {
  SKILL_VISIBILITIES,
  type Skill,
  type SkillVisibility,
  useSetSkillVisibility,
  useTenantSkillConfig,
  useToggleSkill,
} from '../use-skills'

interface SkillTableProps {
  skills: Skill[]
  /** Whether these are uploaded skills, which have more columns. */
  isCustom: boolean
  onOpen: (skill: Skill) => void
  onEdit: (skill: Skill) => void
  onDelete: (skill: Skill) => void
}

export function SkillTable({ skills, isCustom, ...actions }: SkillTableProps) {
  const { t } = useTexts('skills')
  return (
    <Table>
      <TableHeader>
        <TableRow>
          <TableHead>{t('columns.name')}</TableHead>
          <TableHead>{t('columns.description')}</TableHead>
          {isCustom && <TableHead>{t('columns.author')}</TableHead>}
          <TableHead>{t('columns.status')}</TableHead>
          {isCustom && <TableHead>{t('columns.visibility')}</TableHead>}
          <TableHead actions>{t('columns.actions')}</TableHead>
        </TableRow>
      </TableHeader>
      <TableBody>
        {skills.map((skill) => (
          <SkillRow key={skill.id ?? skill.name} skill={skill} isCustom={isCustom} {...actions} />
        ))}
      </TableBody>
    </Table>
  )
}

type SkillRowProps = Omit<SkillTableProps, 'skills'> & { skill: Skill }

function SkillRow({ skill, isCustom, onOpen, onEdit, onDelete }: SkillRowProps) {
  const { t } = useTexts('skills')
  const isArchived = skill.status === 'archived'
  const isDimmed = isArchived || skill.enabled === false
  return (
    <TableRow className={cn(isDimmed && 'text-muted-foreground')}>
      <TableCell main>
        <span className="flex min-w-0 items-center gap-x-2 gap-y-1 stacked:flex-wrap">
          <Sparkles aria-hidden className="size-4 shrink-0 text-muted-foreground stacked:hidden" />
          <button
            type="button"
            onClick={() => onOpen(skill)}
            className="text-left font-medium hover:underline not-stacked:max-w-72 not-stacked:truncate"
          >
            {skill.name}
          </button>
          {skill.is_system && <Badge variant="outline">{t('system')}</Badge>}
          {!!skill.version && (
            <span className="shrink-0 text-muted-foreground text-xs tabular-nums">v{skill.version}</span>
          )}
        </span>
      </TableCell>
      <TableCell
        className="text-muted-foreground not-stacked:w-full not-stacked:max-w-0 not-stacked:truncate"
        title={skill.description}
      >
        {skill.description || t('noDescription')}
      </TableCell>
      {isCustom && <TableCell className="not-stacked:whitespace-nowrap">{skill.author || '—'}</TableCell>}
      <TableCell>
        <span className="flex flex-col items-start gap-0.5">
          <StatusBadge
            status={isArchived ? 'warning' : 'success'}
            label={t(isArchived ? 'deps.statusArchived' : 'deps.statusActive')}
          />
          {!!skill.missing_deps?.length && (
            <span className="text-muted-foreground text-xs not-stacked:whitespace-nowrap">
              {summarizeDeps(skill.missing_deps)}
            </span>
          )}
        </span>
      </TableCell>
      {isCustom && (
        <TableCell>
          <VisibilityBadge skill={skill} />
        </TableCell>
      )}
      <TableActions>
        {skill.id && (
          <>
            <SkillSwitch skill={skill} id={skill.id} />
            <RowActions
              actions={[
                { label: t('edit.button'), icon: Pencil, onSelect: () => onEdit(skill) },
                !skill.is_system && {
                  label: t('delete.confirmLabel'),
                  icon: Trash2,
                  destructive: true,
                  onSelect: () => onDelete(skill),
                },
              ]}
            />
          </>
        )}
      </TableActions>
    </TableRow>
  )
}

const VISIBILITY_BADGE_VARIANTS: Record<SkillVisibility, BadgeVariant> = {
  public: 'default',
  internal: 'secondary',
  private: 'outline',
}

/** A click switches to the next visibility. */
function VisibilityBadge({ skill: { id, visibility } }: { skill: Skill }) {
  const { t, tOr } = useTexts('skills')
  const change = useSetSkillVisibility()
  if (!visibility) return null
  const badge = (
    <Badge variant={VISIBILITY_BADGE_VARIANTS[visibility] ?? 'outline'}>
      {tOr(`visibility.${visibility}`, visibility)}
    </Badge>
  )
  if (!id) return badge
  const next = SKILL_VISIBILITIES[(SKILL_VISIBILITIES.indexOf(visibility) + 1) % SKILL_VISIBILITIES.length]
  return (
    <Button
      type="button"
      variant="ghost"
      size="xs"
      title={t('visibility.clickToCycle')}
      className="-mx-1 px-1 pointer-coarse:px-1"
      onClick={() => change.mutate({ id, visibility: next })}
    >
      {badge}
    </Button>
  )
}

function SkillSwitch({ skill, id }: { skill: Skill; id: string }) {
  const { t } = useTexts('skills')
  const isInWorkspace = useAuthStore((state) => state.tenantId !== '')
  const toggle = useToggleSkill()
  if (isInWorkspace) return <SkillTenantOverride skill={skill} id={id} />
  const isEnabled = skill.enabled !== false
  const label = t(isEnabled ? 'toggle.disable' : 'toggle.enable')
  return (
    <Switch
      checked={isEnabled}
      aria-label={label}
      title={label}
      onCheckedChange={(enabled) => toggle.mutate({ id, enabled })}
    />
  )
}

/** Turns the skill on or off for this workspace, overriding the platform's setting. */
function SkillTenantOverride({ skill, id }: { skill: Skill; id: string }) {
  const { t } = useTexts('skills')
  const config = useTenantSkillConfig()
  const override = skill.tenant_enabled ?? undefined
  return (
    <>
      {override !== undefined && (
        <IconButton label={t('tenant.resetDefault')} onClick={() => config.mutate({ id })}>
          <RotateCcw />
        </IconButton>
      )}
      <Tooltip>
        <TooltipTrigger
          delay={200}
          render={<Badge variant={override === undefined ? 'outline' : override ? 'default' : 'secondary'} />}
          // In a narrow window the other columns need the space more than the default state does.
          className={cn(override === undefined && 'max-xl:hidden')}
        >
          {t(override === undefined ? 'tenant.default' : override ? 'tenant.enabled' : 'tenant.disabled')}
        </TooltipTrigger>
        <TooltipContent>{t('tenant.overrideHint')}</TooltipContent>
      </Tooltip>
      <Switch
        className="mx-2"
        checked={override ?? skill.enabled !== false}
        aria-label={t('tenant.overrideHint')}
        onCheckedChange={(enabled) => config.mutate({ id, enabled })}
      />
    </>
  )
}

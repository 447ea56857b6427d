import { CircleAlert, CircleCheck, CircleX, TriangleAlert } from 'lucide-react'
import { getOwn } from '@/foundation/data/is-equal'
import { getMutationErrorMessage } from '@/foundation/errors/get-error-message'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { depName, groupDeps } from '../missing-deps'
import { type SkillRuntimeStatus, useInstallDep } from '../use-skills'

/** The state of a dependency's installation. */
export type InstallState = 'running' | 'done' | { error: string }

interface MissingDepsPanelProps {
  deps: string[]
  /** Undefined for skills that don't need any. */
  runtimes: SkillRuntimeStatus | undefined
  installs: Record<string, InstallState>
  onChange: (dep: string, state: InstallState) => void
}

/** Lists what has to be installed before all skills of a tab work. */
export function MissingDepsPanel({ deps, runtimes, installs, onChange }: MissingDepsPanelProps) {
  const { t } = useTexts('skills')
  const install = useInstallDep()
  if (runtimes && !runtimes.ready) return <MissingRuntimes runtimes={runtimes.runtimes ?? []} />
  if (deps.length === 0) return null

  function start(dep: string) {
    onChange(dep, 'running')
    return install.mutateAsync(dep).then(
      () => onChange(dep, 'done'),
      (error) => onChange(dep, { error: getMutationErrorMessage(error) }),
    )
  }

  return (
    <Alert tone="warning" icon={<TriangleAlert />}>
      <AlertTitle>{t('deps.missingTitle')}</AlertTitle>
      <div className="mt-1 flex flex-wrap gap-x-8 gap-y-3 text-foreground">
        {groupDeps(deps).map((group) => (
          <section key={group.kind}>
            <h3 className="text-muted-foreground text-xs">{t(`deps.${group.kind}Label`)}</h3>
            <ul className="flex flex-col pointer-coarse:gap-1.5">
              {group.deps.map((dep) => (
                <MissingDep key={dep} dep={dep} state={getOwn(installs, dep)} onInstall={() => start(dep)} />
              ))}
            </ul>
          </section>
        ))}
      </div>
    </Alert>
  )
}

interface MissingDepProps {
  dep: string
  state: InstallState | undefined
  onInstall: () => Promise<void>
}

function MissingDep({ dep, state, onInstall }: MissingDepProps) {
  const { t } = useTexts('skills')
  const name = depName(dep)
  return (
    <li className="flex min-h-8 items-center gap-2">
      <code className="wrap-anywhere">{name}</code>
      {state === 'done' && <CircleCheck role="img" aria-label={t('deps.installed')} className="size-4 text-success" />}
      {typeof state === 'object' && (
        <span title={state.error}>
          <CircleX
            role="img"
            aria-label={t('deps.installFailed', { reason: state.error })}
            className="size-4 text-danger"
          />
        </span>
      )}
      {state !== 'done' && (
        <Button
          type="button"
          variant="outline"
          size="xs"
          aria-label={`${t('deps.installItem')} ${name}`}
          loading={state === 'running'}
          onClick={onInstall}
        >
          {t('deps.installItem')}
        </Button>
      )}
    </li>
  )
}

function MissingRuntimes({ runtimes }: { runtimes: { name: string; available: boolean }[] }) {
  const { t } = useTexts('skills')
  return (
    <Alert variant="destructive" icon={<CircleAlert />}>
      <AlertTitle>{t('deps.runtimeMissing')}</AlertTitle>
      <AlertDescription>{t('deps.runtimeMissingDesc')}</AlertDescription>
      <AlertDescription>{t('deps.runtimeMissingAction')}</AlertDescription>
      <div className="mt-1 flex flex-wrap gap-1">
        {runtimes
          .filter(({ available }) => !available)
          .map(({ name }) => (
            <Badge key={name} variant="destructive">
              {name}
            </Badge>
          ))}
      </div>
    </Alert>
  )
}

import { Check } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useWsEvent } from '@/foundation/connection/use-ws-event'
import { formatClock } from '@/foundation/format/durations'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button, type ButtonLook } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { DialogFooter } from '@/foundation/ui/dialog'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import type { AgentStatus } from '../agent'
import './agent-summoning-dialog.css'

interface AgentSummoningEvent {
  agent_id: string
  /** Other values may come and mean nothing here. */
  type: 'file_generated' | 'completed' | 'failed'
  file?: string
  error?: string
}

declare module '@/foundation/connection/gateway-events' {
  interface GatewayPayloads {
    'agent.summoning': AgentSummoningEvent
  }
}

interface AgentSummoningDialogProps {
  agentId: string
  agentName: string
  /** The dialog opens as it is mounted; this is told once it has closed. */
  onClosed: () => void
  /** Told when the summoning ended, well or not. */
  onCompleted: () => void
  /** Asks the server how the agent is now, where an event may have been missed. */
  fetchStatus: (agentId: string) => Promise<AgentStatus>
  onResummon: (agentId: string) => Promise<unknown>
  /** Without it no cancel is offered. */
  onCancel?: (agentId: string) => Promise<unknown>
}

/** Follows the server as it writes the instruction files of one agent. */
export function AgentSummoningDialog({
  agentId,
  agentName,
  onClosed,
  onCompleted,
  fetchStatus,
  onResummon,
  onCancel,
}: AgentSummoningDialogProps) {
  const { t } = useTexts('agents')
  const [open, setOpen] = useState(true)
  const [phase, setPhase] = useState<'summoning' | 'completed' | 'failed'>('summoning')
  const [written, setWritten] = useState<string[]>([])
  const [failure, setFailure] = useState('')
  const seconds = useSecondsWhile(open && phase === 'summoning')

  /** Events that came while the server was being asked to start again; they may belong to the new summoning. */
  const early = useRef<AgentSummoningEvent[]>(undefined)

  useWsEvent('agent.summoning', (event) => {
    if (event.agent_id !== agentId) return
    if (early.current) early.current.push(event)
    else follow(event)
  })

  // An end told before the dialog listened, or while the connection was lost, isn't told again.
  const connected = useAuthStore((state) => state.connected)
  const catchUp = useEffectEvent(() => fetchStatus(agentId).then(learn, () => {}))
  const learn = useEffectEvent((status: AgentStatus) => {
    if (phase !== 'summoning' || early.current || status === 'summoning') return
    follow({ agent_id: agentId, type: status === 'summon_failed' ? 'failed' : 'completed' })
  })
  useEffect(() => {
    if (connected) catchUp()
  }, [connected])

  function follow({ type, file, error }: AgentSummoningEvent) {
    if (type === 'file_generated' && file) setWritten((names) => [...names, file])
    if (type === 'completed') setWritten(SUMMONING_FILES.map(({ name }) => name))
    if (type === 'completed' || type === 'failed') {
      setPhase(type)
      setFailure(error || t('summoning.titleFailed'))
      onCompleted()
    }
  }

  function summonAgain() {
    const events: AgentSummoningEvent[] = []
    early.current = events
    return onResummon(agentId)
      .then(() => {
        setWritten([])
        setPhase('summoning')
      })
      .finally(() => {
        early.current = undefined
        events.forEach(follow)
      })
  }

  return (
    <TitledDialog
      open={open}
      onOpenChange={setOpen}
      onOpenChangeComplete={(isOpen) => !isOpen && onClosed()}
      disablePointerDismissal={phase === 'summoning'}
      size="small"
      title={t(TITLES[phase])}
    >
      <Emblem phase={phase} />
      <p role="status" className="wrap-anywhere text-center text-sm">
        {phase === 'summoning' && (
          <>
            {t('summoning.preparing')} <strong className="font-semibold">{agentName}</strong>...
          </>
        )}
        {phase === 'completed' && t('summoning.ready', { name: agentName })}
        {phase === 'failed' && <span className="text-danger">{failure}</span>}
      </p>
      <ol className="flex flex-col gap-1.5">
        {SUMMONING_FILES.map(({ name, label }, place) => (
          <SummoningFile key={name} place={place + 1} name={name} label={t(label)} done={written.includes(name)} />
        ))}
      </ol>
      {phase === 'summoning' && (
        <p className="text-center text-muted-foreground text-xs tabular-nums">
          {t('summoning.wait')} ({formatClock(seconds)})
        </p>
      )}
      {phase === 'summoning' && onCancel && seconds >= SUMMON_SLOW_NOTICE_SECONDS && (
        <DialogFooter className="justify-between pt-0">
          <span className="text-muted-foreground text-sm">{t('summoning.slow')}</span>
          <AskButton
            variant="outline"
            label={t('common:cancel')}
            busyLabel={t('summoning.cancelling')}
            ask={() => onCancel(agentId)}
          />
        </DialogFooter>
      )}
      {phase === 'failed' && (
        <DialogFooter className="pt-0">
          <AskButton label={t('common:retry')} busyLabel={t('summoning.retrying')} ask={summonAgain} />
        </DialogFooter>
      )}
    </TitledDialog>
  )
}

/** The documents that every agent gets. Others may be written too and aren't listed. */
const SUMMONING_FILES = [
  { name: 'SOUL.md', label: 'summoning.fileLabelSOUL' },
  { name: 'IDENTITY.md', label: 'summoning.fileLabelIDENTITY' },
] as const

const SUMMON_SLOW_NOTICE_SECONDS = 60

const TITLES = {
  summoning: 'summoning.titleSummoning',
  completed: 'summoning.titleCompleted',
  failed: 'summoning.titleFailed',
} as const

const EMBLEMS = { summoning: '🪄', completed: '✨', failed: '💨' }

function Emblem({ phase }: { phase: keyof typeof EMBLEMS }) {
  return (
    <div aria-hidden className="relative mx-auto flex size-24 items-center justify-center text-4xl">
      {phase === 'summoning' && (
        <>
          <span className="summoning-ring absolute inset-2 rounded-full bg-brand-muted" />
          <span className="summoning-ring absolute inset-5 rounded-full bg-brand-border [animation-delay:-1.2s]" />
        </>
      )}
      <span
        key={phase}
        className={cn(
          'relative',
          phase === 'summoning' && 'summoning-sway',
          phase === 'completed' && 'summoning-growth',
        )}
      >
        {EMBLEMS[phase]}
      </span>
    </div>
  )
}

function SummoningFile({ place, name, label, done }: { place: number; name: string; label: string; done: boolean }) {
  const { t } = useTexts('agents')
  return (
    <li className="flex items-center gap-3 rounded-lg border border-border bg-surface px-3 py-2">
      <span
        className={cn(
          'flex size-6 shrink-0 items-center justify-center rounded-full text-xs tabular-nums',
          done ? 'bg-success-muted text-success' : 'bg-muted text-muted-foreground',
        )}
      >
        {done ? <Check aria-hidden className="size-3.5" /> : place}
      </span>
      <span className="min-w-0 flex-1">
        <span className="block font-mono text-sm">{name}</span>
        <span className="block text-muted-foreground text-xs">{label}</span>
      </span>
      {done && <span className="text-success text-xs">{t('summoning.done')}</span>}
    </li>
  )
}

interface AskButtonProps extends ButtonLook {
  label: string
  busyLabel: string
  ask: () => Promise<unknown>
}

/** A refusal leaves everything as it is: the next event tells what became of the agent. */
function AskButton({ label, busyLabel, ask, ...look }: AskButtonProps) {
  const [busy, setBusy] = useState(false)
  return (
    <Button
      type="button"
      waits={busy}
      onClick={() => {
        setBusy(true)
        ask()
          .catch(() => {})
          .finally(() => setBusy(false))
      }}
      {...look}
    >
      {busy ? busyLabel : label}
    </Button>
  )
}

/** Whole seconds, counted while `running` and kept while not. */
function useSecondsWhile(running: boolean): number {
  const [seconds, setSeconds] = useState(0)
  useEffect(() => {
    if (!running) return
    const timer = setInterval(() => setSeconds((current) => current + 1), 1000)
    return () => clearInterval(timer)
  }, [running])
  return seconds
}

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
  /** Servers may send further values, which are ignored. */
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
  /** Called after the dialog has closed. It opens when it is mounted. */
  onClosed: () => void
  /** Called when the summoning has succeeded or failed. */
  onCompleted: () => void
  /** Fetches the current status, in case an event was missed. */
  fetchStatus: (agentId: string) => Promise<AgentStatus>
  onResummon: (agentId: string) => Promise<unknown>
  /** Without it there is no cancel button. */
  onCancel?: (agentId: string) => Promise<unknown>
}

/** Shows the progress while the server writes the instruction files of an agent. */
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
  const [writtenFiles, setWrittenFiles] = useState<string[]>([])
  const [failure, setFailure] = useState('')
  const seconds = useSecondsWhile(open && phase === 'summoning')

  /** Events that arrived during a request to start again. They may belong to the new attempt. */
  const earlyEvents = useRef<AgentSummoningEvent[]>(undefined)

  useWsEvent('agent.summoning', (event) => {
    if (event.agent_id !== agentId) return
    if (earlyEvents.current) earlyEvents.current.push(event)
    else handleEvent(event)
  })

  // Events aren't repeated. The final one may have been sent before the dialog opened or while the connection was lost.
  const connected = useAuthStore((state) => state.connected)
  const catchUp = useEffectEvent(() => fetchStatus(agentId).then(applyStatus, () => {}))
  const applyStatus = useEffectEvent((status: AgentStatus) => {
    if (phase !== 'summoning' || earlyEvents.current || status === 'summoning') return
    handleEvent({ agent_id: agentId, type: status === 'summon_failed' ? 'failed' : 'completed' })
  })
  useEffect(() => {
    if (connected) catchUp()
  }, [connected])

  function handleEvent({ type, file, error }: AgentSummoningEvent) {
    if (type === 'file_generated' && file) setWrittenFiles((names) => [...names, file])
    if (type === 'completed') setWrittenFiles(SUMMONING_FILES.map(({ name }) => name))
    if (type === 'completed' || type === 'failed') {
      setPhase(type)
      setFailure(error || t('summoning.titleFailed'))
      onCompleted()
    }
  }

  function resummon() {
    const events: AgentSummoningEvent[] = []
    earlyEvents.current = events
    return onResummon(agentId)
      .then(() => {
        setWrittenFiles([])
        setPhase('summoning')
      })
      .finally(() => {
        earlyEvents.current = undefined
        events.forEach(handleEvent)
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
        {SUMMONING_FILES.map(({ name, label }, position) => (
          <SummoningFile
            key={name}
            position={position + 1}
            name={name}
            label={t(label)}
            done={writtenFiles.includes(name)}
          />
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
          <RequestButton
            variant="outline"
            label={t('common:cancel')}
            busyLabel={t('summoning.cancelling')}
            request={() => onCancel(agentId)}
          />
        </DialogFooter>
      )}
      {phase === 'failed' && (
        <DialogFooter className="pt-0">
          <RequestButton label={t('common:retry')} busyLabel={t('summoning.retrying')} request={resummon} />
        </DialogFooter>
      )}
    </TitledDialog>
  )
}

/** The files that every agent gets. Further files aren't listed. */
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

function SummoningFile({
  position,
  name,
  label,
  done,
}: {
  position: number
  name: string
  label: string
  done: boolean
}) {
  const { t } = useTexts('agents')
  return (
    <li className="flex items-center gap-3 rounded-lg border border-border bg-surface px-3 py-2">
      <span
        className={cn(
          'flex size-6 shrink-0 items-center justify-center rounded-full text-xs tabular-nums',
          done ? 'bg-success-muted text-success' : 'bg-muted text-muted-foreground',
        )}
      >
        {done ? <Check aria-hidden className="size-3.5" /> : position}
      </span>
      <span className="min-w-0 flex-1">
        <span className="block font-mono text-sm">{name}</span>
        <span className="block text-muted-foreground text-xs">{label}</span>
      </span>
      {done && <span className="text-success text-xs">{t('summoning.done')}</span>}
    </li>
  )
}

interface RequestButtonProps extends ButtonLook {
  label: string
  busyLabel: string
  request: () => Promise<unknown>
}

/** Ignores errors: the next event shows the state of the agent. */
function RequestButton({ label, busyLabel, request, ...look }: RequestButtonProps) {
  const [busy, setBusy] = useState(false)
  return (
    <Button
      type="button"
      loading={busy}
      onClick={() => {
        setBusy(true)
        request()
          .catch(() => {})
          .finally(() => setBusy(false))
      }}
      {...look}
    >
      {busy ? busyLabel : label}
    </Button>
  )
}

/** Counts seconds while `running`, and keeps the count afterwards. */
function useSecondsWhile(running: boolean): number {
  const [seconds, setSeconds] = useState(0)
  useEffect(() => {
    if (!running) return
    const timer = setInterval(() => setSeconds((current) => current + 1), 1000)
    return () => clearInterval(timer)
  }, [running])
  return seconds
}

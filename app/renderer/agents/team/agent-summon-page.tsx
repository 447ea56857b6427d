import { useState } from 'react'
import { useUnsavedWarning } from '@/foundation/hooks/use-unsaved-warning'
import { SummonFormView } from './summon-form-view'
import { buildSummonRequest, NEW_SUMMON_FORM } from './summon-request'
import { SummonStatusPanel } from './summon-status-panel'
import { useAgentSummon } from './use-agent-summon'

/** Creates a whole team of agents from a short brief of the business. */
export function AgentSummonPage() {
  const summon = useAgentSummon()
  const [form, setForm] = useState(NEW_SUMMON_FORM)
  useUnsavedWarning(summon.status === 'running' || (summon.status === 'idle' && form !== NEW_SUMMON_FORM))

  function startOver() {
    setForm(NEW_SUMMON_FORM)
    summon.clearPreview()
    summon.reset()
  }

  if (summon.status !== 'idle')
    return <SummonStatusPanel summon={summon} onAdjust={summon.reset} onStartOver={startOver} />
  return (
    <SummonFormView
      form={form}
      onChange={(changes) => setForm((current) => ({ ...current, ...changes }))}
      summon={summon}
      onReset={startOver}
      onPreview={() => summon.refreshPreview(buildSummonRequest(form, 'preview'))}
      onExecute={() => summon.execute(buildSummonRequest(form, 'execute'))}
    />
  )
}

import { useForm } from '@/foundation/form/use-form'
import { useRunningJobWarning } from '@/foundation/leaving/use-running-job-warning'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { SummonFormView } from './summon-form-view'
import { buildSummonRequest, NEW_SUMMON_FORM, type SummonForm } from './summon-request'
import { SummonStatusPanel } from './summon-status-panel'
import { useAgentSummon } from './use-agent-summon'

/** Creates a whole team of agents from a short description of the business. */
export function AgentSummonPage() {
  const summon = useAgentSummon()
  const form = useForm<SummonForm>(undefined, NEW_SUMMON_FORM)
  useUnsavedWarning(summon.status === 'idle' && form.isDirty)
  useRunningJobWarning(summon.status === 'running' && !summon.isCutShort)

  function startOver() {
    form.reset(NEW_SUMMON_FORM)
    summon.clearPreview()
    summon.reset()
  }

  if (summon.status !== 'idle')
    return <SummonStatusPanel summon={summon} onAdjust={summon.reset} onStartOver={startOver} />
  return (
    <SummonFormView
      form={form}
      summon={summon}
      onReset={startOver}
      onPreview={() => summon.refreshPreview(buildSummonRequest(form.values, 'preview'))}
      onExecute={() => summon.execute(buildSummonRequest(form.values, 'execute'))}
    />
  )
}

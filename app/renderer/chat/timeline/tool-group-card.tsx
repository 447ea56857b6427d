import { ListChecks, Wrench } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { cn } from '@/foundation/ui/cn'
import type { ChatMessage, ToolDetail } from '../chat-message'
import { StepResponseCard } from '../message/step-response-card'
import { ThinkingBlock } from '../thinking-block'
import { ToolCallEntry } from '../tool-call-entry'
import { ActivityCard } from './activity-card'
import { AssistantRow } from './assistant-row'

/** Consecutive messages that only call tools, as one card. */
export function ToolGroupCard({ messages }: { messages: ChatMessage[] }) {
  const { t } = useTexts('chat')
  const tools = messages.flatMap(({ toolDetails = [] }) => toolDetails)
  const thinking = messages.map((message) => message.thinking).filter(Boolean)
  return (
    <AssistantRow>
      <ActivityCard icon={Wrench} title={t('timeline.assistantActions')} badge={<ActionCount count={tools.length} />}>
        {thinking.length > 0 && (
          <div className="px-3 py-1.5">
            <ThinkingBlock text={thinking.join('\n\n')} />
          </div>
        )}
        <ToolRows tools={tools} />
      </ActivityCard>
    </AssistantRow>
  )
}

/** The tool calls and texts of one step of an execution task. */
export function ExecutionStepGroup({ messages, stepTitle }: { messages: ChatMessage[]; stepTitle: string }) {
  const { t } = useTexts('chat')
  const tools = messages.flatMap(({ toolDetails = [] }) => toolDetails)
  const reasoning = messages
    .filter(({ executionActivityKind }) => executionActivityKind === 'reasoning')
    .map(({ content }) => content.trim())
    .filter(Boolean)
  return (
    <AssistantRow>
      <ActivityCard
        icon={ListChecks}
        title={stepTitle || t('timeline.assistantActions')}
        badge={<ActionCount count={tools.length + (reasoning.length > 0 ? 1 : 0)} />}
      >
        <ToolRows tools={tools} />
        {reasoning.length > 0 && (
          <StepResponseCard
            compact
            label={t('timeline.modelResponse')}
            summary={t('timeline.stepSummary')}
            content={reasoning.join('\n\n')}
            status="completed"
          />
        )}
      </ActivityCard>
    </AssistantRow>
  )
}

/** One row per tool call. Running calls are highlighted. */
export function ToolRows({ tools }: { tools: ToolDetail[] }) {
  return tools.map((tool) => (
    <div key={tool.toolCallId} className={cn(tool.phase === 'calling' && 'bg-brand-muted/40')}>
      <ToolCallEntry entry={tool} compact />
    </div>
  ))
}

function ActionCount({ count }: { count: number }) {
  const { t } = useTexts('chat')
  return <Badge variant="secondary">{t('timeline.actionCount', { count })}</Badge>
}

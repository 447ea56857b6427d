import { FlaskConical, Play } from 'lucide-react'
import { type ReactNode, useId, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { FormField } from '@/foundation/ui/form-field'
import { Input } from '@/foundation/ui/input'
import { Textarea } from '@/foundation/ui/textarea'
import { type Hook, type HookTestResult, useTestHook } from '../use-hooks'
import { TestResult } from './hook-test-result'
import { HookToolPicker } from './hook-tool-picker'
import { SAMPLE_TOOL_INPUTS } from './sample-tool-inputs'
import { loadHookTestInput, saveHookTestInput } from './stored-test-input'

interface HookTestPanelProps {
  hook: Hook
}

/** Runs a hook with a sample tool call and shows its decision. This has no side effects. */
export function HookTestPanel({ hook }: HookTestPanelProps) {
  const { t } = useTexts('hooks')
  const id = useId()
  const { fetch: runTest, isFetching } = useTestHook()
  const [stored] = useState(() => loadHookTestInput(hook.id))
  const [toolName, setToolName] = useState(stored?.toolName || 'bash')
  const [toolInput, setToolInput] = useState(stored?.toolInputRaw ?? toText({ command: 'ls -la' }))
  const [message, setMessage] = useState(stored?.rawInput ?? '')
  const [isInputInvalid, setInputInvalid] = useState(false)
  const [result, setResult] = useState<HookTestResult>()

  function offerSample(tool: string) {
    const sample = Object.hasOwn(SAMPLE_TOOL_INPUTS, tool) ? SAMPLE_TOOL_INPUTS[tool] : undefined
    if (!sample) return
    const replaceable = ['', '{}'].includes(toolInput.trim()) || window.confirm(t('test.overwriteConfirm'))
    if (replaceable) setToolInput(toText(sample))
  }

  async function test() {
    const input = parse(toolInput)
    setInputInvalid(!input)
    if (!input) return
    saveHookTestInput(hook.id, { toolName, toolInputRaw: toolInput, rawInput: message })
    const sampleEvent = { toolName, toolInput: input.value, rawInput: message || undefined }
    const response = await runTest({ config: hook, sampleEvent })
    // After an error the previous result stays.
    if (response) setResult(response.result)
  }

  return (
    <div className="grid min-w-0 gap-6 lg:grid-cols-2">
      <Section title={t('test.sampleEvent')} hint={t('test.sampleEventHint')}>
        <FormField id={`${id}-tool`} label={t('test.toolName')} hint={t('test.toolNameHint')}>
          <HookToolPicker
            id={`${id}-tool`}
            aria-describedby={`${id}-tool-note`}
            value={toolName}
            onChange={setToolName}
            onToolSelect={offerSample}
            placeholder={t('test.toolNamePickerPlaceholder')}
          />
        </FormField>
        <FormField
          id={`${id}-input`}
          label={t('test.toolInput')}
          hint={t('test.toolInputHint')}
          error={isInputInvalid ? t('test.parseError') : undefined}
        >
          <Textarea
            id={`${id}-input`}
            aria-describedby={`${id}-input-note`}
            aria-invalid={isInputInvalid || undefined}
            rows={10}
            spellCheck={false}
            value={toolInput}
            onChange={({ target }) => setToolInput(target.value)}
            placeholder={'{"command": "ls -la"}'}
            className="font-mono"
          />
        </FormField>
        <FormField id={`${id}-message`} label={t('test.rawInput')} hint={t('test.rawInputHint')}>
          <Input
            id={`${id}-message`}
            aria-describedby={`${id}-message-note`}
            value={message}
            onChange={({ target }) => setMessage(target.value)}
            placeholder={t('test.rawInputPlaceholder')}
          />
        </FormField>
        <Button type="button" onClick={test} disabled={isFetching} className="w-full">
          <Play />
          {isFetching ? t('test.firing') : t('test.fire')}
        </Button>
      </Section>
      <Section title={t('test.resultTitle')} hint={t('test.resultHint')}>
        <div role="status" className="flex min-w-0 flex-1 flex-col gap-3">
          {isFetching && <p className="animate-pulse text-muted-foreground text-sm">{t('test.firing')}</p>}
          {result && <TestResult result={result} input={parse(toolInput)?.value ?? {}} />}
          {!result && !isFetching && (
            <div className="flex flex-1 flex-col items-center justify-center gap-2 rounded-lg border border-border border-dashed px-6 py-12 text-center text-muted-foreground text-sm">
              <FlaskConical className="size-5" />
              {t('test.emptyState')}
            </div>
          )}
        </div>
      </Section>
    </div>
  )
}

function Section({ title, hint, children }: { title: string; hint: string; children: ReactNode }) {
  return (
    <section className="flex min-w-0 flex-col gap-4">
      <div>
        <h3 className="font-semibold text-base">{title}</h3>
        <p className="text-muted-foreground text-sm">{hint}</p>
      </div>
      {children}
    </section>
  )
}

function toText(value: unknown): string {
  return JSON.stringify(value, null, 2)
}

/** Returns the value in a wrapper, because `null` and `false` are valid JSON, too. */
function parse(text: string): { value: unknown } | undefined {
  try {
    return { value: JSON.parse(text) }
  } catch {
    return undefined
  }
}

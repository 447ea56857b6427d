import { Code } from 'lucide-react'
import { useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { CopyButton } from '@/foundation/ui/copy-button'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { HighlightedCode } from '@/markdown/code-highlighter'
import { BASE_URL, buildCurlSample, buildGoSample, buildTypeScriptSample, KEY_PLACEHOLDER } from './code-samples'

const SAMPLES = {
  curl: { build: buildCurlSample, language: 'bash' },
  typescript: { build: buildTypeScriptSample, language: 'typescript' },
  go: { build: buildGoSample, language: 'go' },
}
type Sample = keyof typeof SAMPLES

interface ApiKeyCodeDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
}

/** Code samples for calling the platform with an API key. */
export function ApiKeyCodeDialog({ open, onOpenChange }: ApiKeyCodeDialogProps) {
  const { t } = useTexts('api-keys')
  const [tab, setTab] = useState<Sample>('curl')
  const comments = {
    chat: t('codeDialog.comments.chat'),
    listAgents: t('codeDialog.comments.listAgents'),
    listSessions: t('codeDialog.comments.listSessions'),
  }
  const code = SAMPLES[tab].build(BASE_URL, KEY_PLACEHOLDER, comments)
  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      size="3xl"
      className="sm:max-h-[85dvh]"
      icon={Code}
      title={t('codeDialog.title')}
      description={t('codeDialog.description')}
    >
      <Tabs value={tab} onValueChange={setTab}>
        <div className="flex items-center justify-between gap-4">
          <TabsList>
            {(Object.keys(SAMPLES) as Sample[]).map((one) => (
              <TabsTrigger key={one} value={one}>
                {t(`codeDialog.tabs.${one}`)}
              </TabsTrigger>
            ))}
          </TabsList>
          <CopySample key={tab} code={code} />
        </div>
        <TabsContent value={tab}>
          {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls long lines */}
          <pre tabIndex={0} className={CODE_BOX}>
            <HighlightedCode code={code} language={SAMPLES[tab].language} />
          </pre>
        </TabsContent>
      </Tabs>
    </TitledDialog>
  )
}

const CODE_BOX = 'overflow-x-auto rounded-md border border-border bg-surface p-3 font-mono text-xs leading-5'

function CopySample({ code }: { code: string }) {
  const { t } = useTexts('api-keys')
  return (
    <CopyButton size="sm" value={code} copied={t('codeDialog.copied')}>
      {t('codeDialog.copy')}
    </CopyButton>
  )
}

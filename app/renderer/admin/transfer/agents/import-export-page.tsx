import { useSearchParam } from '@/foundation/hooks/use-search-param'
import { useTexts } from '@/foundation/texts/use-texts'
import { PageHeader } from '@/foundation/ui/page-header'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { ArchiveExportPanel } from '../skills-mcp/archive-export-panel'
import { ArchiveImportPanel } from '../skills-mcp/archive-import-panel'
import { AgentExportPanel } from './agent-export-panel'
import { AgentImportPanel } from './agent-import-panel'

const SUBJECTS = ['agents', 'skills-mcp'] as const
const DIRECTIONS = ['export', 'import'] as const

/** Moves agents, skills and MCP servers from one installation to another. */
export function ImportExportPage() {
  const { t } = useTexts('import-export')
  const [subject, setSubject] = useSearchParam('tab', 'agents')
  const [selectedDirection, setSelectedDirection] = useSearchParam('inner', 'export')
  const panels = {
    agents: { export: <AgentExportPanel />, import: <AgentImportPanel /> },
    'skills-mcp': { export: <KindTabs panel={ArchiveExportPanel} />, import: <KindTabs panel={ArchiveImportPanel} /> },
  }
  return (
    <div className="flex flex-col gap-5">
      <PageHeader title={t('title')} description={t('description')} />
      <p className="rounded-lg border border-border border-dashed px-4 py-3 text-muted-foreground text-sm">
        {t('access.ownerNotice')}
      </p>
      <Tabs value={subject} onValueChange={setSubject}>
        <TabsList>
          <TabsTrigger value="agents">{t('tabs.agents')}</TabsTrigger>
          <TabsTrigger value="skills-mcp">{t('tabs.skillsMcp')}</TabsTrigger>
        </TabsList>
        {/* `keepMounted`: running operations and the user's input survive a change of the tab. */}
        {SUBJECTS.map((one) => (
          <TabsContent key={one} value={one} keepMounted>
            <Tabs value={selectedDirection} onValueChange={setSelectedDirection} className="max-w-3xl">
              <TabsList inner>
                {DIRECTIONS.map((direction) => (
                  <TabsTrigger key={direction} value={direction}>
                    {t(`tabs.${direction}`)}
                  </TabsTrigger>
                ))}
              </TabsList>
              {DIRECTIONS.map((direction) => (
                <TabsContent key={direction} value={direction} keepMounted>
                  {panels[one][direction]}
                </TabsContent>
              ))}
            </Tabs>
          </TabsContent>
        ))}
      </Tabs>
    </div>
  )
}

function KindTabs({ panel: Panel }: { panel: typeof ArchiveExportPanel }) {
  const { t } = useTexts('import-export')
  return (
    <Tabs defaultValue="skills">
      <TabsList inner>
        <TabsTrigger value="skills">{t('skillsMcp.skillsTab')}</TabsTrigger>
        <TabsTrigger value="mcp">{t('skillsMcp.mcpTab')}</TabsTrigger>
      </TabsList>
      <TabsContent value="skills" keepMounted>
        <Panel kind="skills" />
      </TabsContent>
      <TabsContent value="mcp" keepMounted>
        <Panel kind="mcp" />
      </TabsContent>
    </Tabs>
  )
}

import { usePublishRecordName } from '@/foundation/screens/record-name'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { DataState } from '@/foundation/ui/data-state'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import { Skeleton } from '@/foundation/ui/skeleton'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { MarkdownRenderer } from '@/markdown/markdown-renderer'
import { type Skill, useSkill } from '../use-skills'
import { SkillFiles } from './skill-files'

interface SkillDetailDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** The skill from the list. Its instructions are loaded here. */
  skill: Skill
}

export function SkillDetailDialog({ open, onOpenChange, skill }: SkillDetailDialogProps) {
  const { t, tOr } = useTexts('skills')
  const { id, name, source, visibility, version, description, tags } = skill
  usePublishRecordName(open ? name : '')
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="sm:h-[85dvh] sm:max-w-4xl">
        <DialogHeader>
          <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
            <DialogTitle className="min-w-0">{name}</DialogTitle>
            <Badge variant="outline">{source || 'file'}</Badge>
            {visibility && <Badge variant="secondary">{tOr(`visibility.${visibility}`, visibility)}</Badge>}
            {!!version && <span className="text-muted-foreground text-xs tabular-nums">v{version}</span>}
          </div>
          {description && <DialogDescription>{description}</DialogDescription>}
          {!!tags?.length && (
            <div className="mt-1 flex flex-wrap gap-1">
              {[...new Set(tags)].map((tag) => (
                <Badge key={tag} variant="outline">
                  {tag}
                </Badge>
              ))}
            </div>
          )}
        </DialogHeader>
        <Tabs defaultValue="content" className="min-h-80 flex-1 basis-0">
          <TabsList>
            <TabsTrigger value="content">{t('detail.content')}</TabsTrigger>
            {id && <TabsTrigger value="files">{t('detail.files')}</TabsTrigger>}
          </TabsList>
          <TabsContent value="content" className="min-h-0 flex-1 overflow-y-auto border border-border bg-surface p-4">
            <SkillContent name={name} />
          </TabsContent>
          {id && (
            <TabsContent value="files" className="flex min-h-0 flex-1 flex-col gap-3">
              <SkillFiles id={id} />
            </TabsContent>
          )}
        </Tabs>
      </DialogContent>
    </Dialog>
  )
}

function SkillContent({ name }: { name: string }) {
  const { t } = useTexts('skills')
  return (
    <DataState
      query={useSkill(name)}
      skeleton={<Skeleton className="h-40" />}
      isEmpty={({ content }) => !content}
      empty={<p className="text-muted-foreground text-sm">{t('detail.noContent')}</p>}
    >
      {({ content = '' }) => <MarkdownRenderer content={content} />}
    </DataState>
  )
}

import { useState } from 'react'
import { FileBrowser } from '@/files/file-browser'
import { buildFileTree } from '@/foundation/files/file-tree'
import { useTexts } from '@/foundation/texts/use-texts'
import { DataState, LoadFailure } from '@/foundation/ui/data-state'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { Skeleton } from '@/foundation/ui/skeleton'
import { useSkillFileContent, useSkillFiles, useSkillVersions } from '../use-skills'

/** The files of a skill, in any of its versions. */
export function SkillFiles({ id }: { id: string }) {
  const { t } = useTexts('skills')
  const [chosen, setChosen] = useState<{ version?: number; path?: string }>({})
  const { data: { versions, current } = {} } = useSkillVersions(id)
  const files = useSkillFiles(id, chosen.version)
  const content = useSkillFileContent(id, chosen.path, chosen.version)
  const labelOf = (version: number) => `v${version}${version === current ? ` ${t('detail.current')}` : ''}`

  return (
    <>
      {versions && versions.length > 1 && (
        <div className="flex items-center gap-2 text-sm">
          <span aria-hidden>{t('detail.version')}</span>
          <Select
            value={String(chosen.version ?? current)}
            onValueChange={(version) => setChosen({ version: Number(version) })}
          >
            <SelectTrigger size="sm" className="w-auto" aria-label={t('detail.version')}>
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              {versions.map((version) => (
                <SelectItem key={version} value={String(version)}>
                  {labelOf(version)}
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
        </div>
      )}
      {content.error && (
        <LoadFailure error={content.error} retrying={content.isFetching} onRetry={() => content.refetch()} />
      )}
      <DataState query={files} skeleton={<Skeleton className="min-h-0 flex-1" />}>
        {(entries) => (
          <FileBrowser
            className="min-h-0 flex-1"
            tree={buildFileTree(entries)}
            filesLoading={false}
            activePath={chosen.path}
            onSelect={(path) => setChosen({ ...chosen, path })}
            contentLoading={content.isLoading}
            fileContent={content.data}
          />
        )}
      </DataState>
    </>
  )
}

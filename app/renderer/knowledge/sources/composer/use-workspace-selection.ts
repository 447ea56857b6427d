import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { getOwn } from '@/foundation/data/is-equal'
import { knowledgeKeys } from '@/knowledge/sources/knowledge-keys'
import type { WorkspaceLister } from '../workspace-files'
import {
  collectSelectedWorkspaceFiles,
  type FolderTicks,
  type WorkspacePickerItem,
  type WorkspaceSelection,
} from '../workspace-picker-items'

export type WorkspaceChoice = ReturnType<typeof useWorkspaceSelection>

/** The selection in a team's workspace: single files, and folders with ticked files. */
export function useWorkspaceSelection(teamId: string, listFiles: WorkspaceLister) {
  const listing = useQuery({
    queryKey: [...knowledgeKeys.all, 'workspace', teamId],
    queryFn: () => listFiles(teamId),
    enabled: teamId !== '',
    staleTime: 0,
  })
  const [selections, setSelections] = useState<WorkspaceSelection[]>([])
  const [ticks, setTicks] = useState<FolderTicks>({})
  const entries = listing.data ?? []
  const isChosen = (item: Pick<WorkspaceSelection, 'path' | 'kind'>) =>
    selections.some(({ path, kind }) => path === item.path && kind === item.kind)

  return {
    listing,
    entries,
    selections,
    ticks,
    /** All selected and ticked files. */
    files: collectSelectedWorkspaceFiles(entries, selections, ticks),
    isChosen,
    choose({ path, label, kind, disabled }: WorkspacePickerItem) {
      if (!disabled && !isChosen({ path, kind })) setSelections([...selections, { path, label, kind }])
    },
    remove(removed: WorkspaceSelection) {
      setSelections(selections.filter((selection) => selection !== removed))
      if (removed.kind === 'folder') setTicks({ ...ticks, [removed.path]: [] })
    },
    tick(folder: string, path: string, isTicked: boolean) {
      const others = (getOwn(ticks, folder) ?? []).filter((one) => one !== path)
      setTicks({ ...ticks, [folder]: isTicked ? [...others, path] : others })
    },
  }
}

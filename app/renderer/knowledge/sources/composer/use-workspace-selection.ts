import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { getOwn } from '@/foundation/data/is-equal'
import { knowledgeKeys } from '@/knowledge/sources/knowledge-keys'
import type { WorkspaceLister } from '../workspace-files'
import {
  type CheckedFilesByFolder,
  collectSelectedWorkspaceFiles,
  type WorkspacePickerItem,
  type WorkspaceSelection,
} from '../workspace-picker-items'

export type WorkspaceChoice = ReturnType<typeof useWorkspaceSelection>

/** The selection in a team's workspace: single files, and folders with checked files. */
export function useWorkspaceSelection(teamId: string, listFiles: WorkspaceLister) {
  const listing = useQuery({
    queryKey: [...knowledgeKeys.all, 'workspace', teamId],
    queryFn: () => listFiles(teamId),
    enabled: teamId !== '',
    staleTime: 0,
  })
  const [selections, setSelections] = useState<WorkspaceSelection[]>([])
  const [checkedFiles, setCheckedFiles] = useState<CheckedFilesByFolder>({})
  const entries = listing.data ?? []
  const isChosen = (item: Pick<WorkspaceSelection, 'path' | 'kind'>) =>
    selections.some(({ path, kind }) => path === item.path && kind === item.kind)

  return {
    listing,
    entries,
    selections,
    checkedFiles,
    /** All selected and checked files. */
    files: collectSelectedWorkspaceFiles(entries, selections, checkedFiles),
    isChosen,
    choose({ path, label, kind, disabled }: WorkspacePickerItem) {
      if (!disabled && !isChosen({ path, kind })) setSelections([...selections, { path, label, kind }])
    },
    remove(removed: WorkspaceSelection) {
      setSelections(selections.filter((selection) => selection !== removed))
      if (removed.kind === 'folder') setCheckedFiles({ ...checkedFiles, [removed.path]: [] })
    },
    setChecked(folder: string, path: string, isChecked: boolean) {
      const others = (getOwn(checkedFiles, folder) ?? []).filter((one) => one !== path)
      setCheckedFiles({ ...checkedFiles, [folder]: isChecked ? [...others, path] : others })
    },
  }
}

import { useState } from 'react'
import type { AIDataImportPreview } from '../ai-data'
import type { AIDataMutations } from '../use-ai-data-mutations'

export type DatasetImport = ReturnType<typeof useDatasetImport>

/**
 * The state of an import, from selecting the file to the result. It belongs to no dataset, so it is kept when another
 * one is opened.
 */
export function useDatasetImport({ importPreview, importInfer, importConfirm }: AIDataMutations) {
  const [file, setFile] = useState<File>()
  const [operationId, setOperationId] = useState('')
  const [preview, setPreview] = useState<AIDataImportPreview>()
  /** The server's latest proposal, and the operation that it belongs to. */
  const [proposal, setProposal] = useState<{ id: string; response: unknown }>()

  function resetPreview() {
    setPreview(undefined)
    setProposal(undefined)
  }

  return {
    file,
    choose(next: File | undefined) {
      setFile(next)
      // Confirming imports the previewed file, so the preview must not outlive the selection.
      resetPreview()
    },
    operationId,
    preview,
    isReading: importPreview.isFetching,
    /** Errors are shown in a toast. */
    async read(chosen: File) {
      resetPreview()
      const response = await importPreview.fetch(chosen)
      if (!response) return
      setPreview(response)
      setOperationId(response.operation.id)
    },
    async infer() {
      const id = preview?.operation.id
      const [sheet] = preview?.preview.sheets ?? []
      if (!id || !sheet) return
      const sent = await importInfer.mutateAsync({ id, preview: sheet }).then(
        (response) => ({ response }),
        () => undefined,
      )
      if (sent) setProposal({ id, ...sent })
    },
    async confirm() {
      if (!preview) return
      const { id, media_id } = preview.operation
      const proposed = proposal?.id === id ? { proposal: proposal.response } : {}
      const modes = { target_mode: 'create', import_mode: 'insert' } as const
      await importConfirm.mutate({ id, body: { media_id, preview: preview.preview, ...proposed, ...modes } })
    },
  }
}

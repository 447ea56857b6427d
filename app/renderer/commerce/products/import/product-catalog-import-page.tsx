import { Check } from 'lucide-react'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { RecordHeader } from '@/foundation/ui/record-header'
import { CardSkeleton } from '@/foundation/ui/skeleton'
import { type ImportOperation, isImporting, useCatalogImport, useCatalogImportOperation } from '../use-catalog-import'
import { ImportProgress } from './import-progress'
import {
  buildImportConfirmBody,
  type ImportProposal,
  optionKeysOf,
  toProposal,
  unresolvedMedia,
  validateImportMapping,
} from './import-proposal'
import { MappingCard } from './mapping-card'
import { MediaReview } from './media-review'
import { UploadCard } from './upload-card'

/**
 * Imports products from a file. The URL contains the id of the operation, so that its progress is still shown after a
 * reload.
 */
export function ProductCatalogImportPage() {
  const { t } = useTexts('product-catalog')
  const [parameters, setParameters] = useSearchParams()
  const operationId = parameters.get('operation_id') ?? ''
  const showOperation = (id: string) => setParameters({ operation_id: id }, { replace: true })
  const operation = useCatalogImportOperation(operationId)
  const { preview, confirm, action } = useCatalogImport()
  const [file, setFile] = useState<File>()
  const [proposal, setProposal] = useState<ImportProposal>()
  // The options of one file stay available for the next.
  const [optionKeys, setOptionKeys] = useState<string[]>([])
  const isActive = isImporting(operation.data?.status)

  /** Errors are shown in a toast, and nothing changes. */
  async function readFile(chosen: File) {
    const response = await preview.fetch(chosen)
    if (!response) return
    setProposal(toProposal(response))
    setOptionKeys((keys) => [...new Set([...keys, ...optionKeysOf(response)])])
    showOperation(response.operation_id)
  }

  async function start(current: ImportProposal, revision: number) {
    const body = buildImportConfirmBody(current, revision)
    const response = await confirm
      .mutateAsync({ operationId: current.preview.operation_id, body })
      .catch(() => undefined)
    if (response?.id) showOperation(response.id)
  }

  const change = (next: (current: ImportProposal) => ImportProposal) =>
    setProposal((current) => current && next(current))

  return (
    <div className="flex flex-col gap-5">
      <RecordHeader
        backTo={ROUTES.PRODUCT_CATALOG}
        backLabel={t('import.back')}
        name={t('import.title')}
        details={t('import.description')}
      />
      <UploadCard
        file={file}
        onChoose={(chosen) => {
          setFile(chosen)
          setProposal(undefined)
        }}
        preview={proposal?.preview}
        isReading={preview.isFetching}
        disabled={isActive}
        onRead={readFile}
      />
      {proposal && (
        <>
          <MappingCard
            key={proposal.preview.operation_id}
            proposal={proposal}
            onChange={change}
            optionKeys={optionKeys}
            onOptionKeys={setOptionKeys}
          />
          {proposal.preview.media_items.length > 0 && <MediaReview proposal={proposal} onChange={setProposal} />}
          <ConfirmButton
            proposal={proposal}
            operation={operation.data}
            isConfirming={confirm.isPending}
            onConfirm={start}
          />
        </>
      )}
      {operationId && (
        <DataState query={operation} skeleton={<CardSkeleton className="h-48" />} errorTitle={t('states.error')}>
          {(shown) => <ImportProgress operation={shown} action={action} />}
        </DataState>
      )}
    </div>
  )
}

interface ConfirmButtonProps {
  proposal: ImportProposal
  operation: ImportOperation | undefined
  isConfirming: boolean
  onConfirm: (proposal: ImportProposal, revision: number) => void
}

function ConfirmButton({ proposal, operation, isConfirming, onConfirm }: ConfirmButtonProps) {
  const { t } = useTexts('product-catalog')
  // Only the proposal of the displayed operation can be confirmed, with its latest revision.
  const revision = operation?.id === proposal.preview.operation_id ? operation.proposal_revision : undefined
  const status = operation?.status
  useUnsavedWarning(status === 'previewed' || status === 'uploaded')
  // After failed rows or a cancellation, the import can be started again with a corrected mapping.
  const isConfirmed = isImporting(status) || status === 'completed'
  const isReady = validateImportMapping(proposal).length === 0 && unresolvedMedia(proposal).length === 0
  return (
    <Button
      type="button"
      size="lg"
      className="self-start"
      disabled={!isReady || revision === undefined || isConfirmed}
      loading={isConfirming}
      onClick={() => revision !== undefined && onConfirm(proposal, revision)}
    >
      <Check />
      {t('import.confirm')}
    </Button>
  )
}

import { getOwn } from '@/foundation/data/is-equal'
import { translator } from '@/foundation/texts/translator'
import type {
  ColumnMapping,
  ImportConfirmBody,
  ImportMediaItem,
  ImportOperation,
  ImportPreview,
  ImportSheet,
  ImportTargetMode,
} from '../use-catalog-import'
import {
  COMMON_IMPORT_OPTIONS,
  describeImportTarget,
  isMergeableTarget,
  isSingleColumnTarget,
  OPTION_PREFIX,
  UNMAPPED,
} from './import-targets'

/** The server's proposal for an import, with the user's changes. */
export interface ImportProposal {
  preview: ImportPreview
  /** By sheet id, like `modes`. */
  mappings: Record<string, ColumnMapping>
  modes: Record<string, ImportTargetMode>
  /** The ids of pictures that aren't imported. */
  ignoredIds: string[]
}

export function toProposal(preview: ImportPreview): ImportProposal {
  return {
    preview,
    mappings: Object.fromEntries(preview.sheets.map(({ id, mapping }) => [id, mapping])),
    modes: Object.fromEntries(preview.sheets.map(({ id, target_mode }) => [id, target_mode])),
    ignoredIds: [],
  }
}

/** The option keys of a proposal that the menu doesn't contain by default. */
export function optionKeysOf({ sheets }: ImportPreview): string[] {
  return sheets
    .flatMap(({ mapping }) => Object.values(mapping))
    .filter((target) => target.startsWith(OPTION_PREFIX))
    .map((target) => target.slice(OPTION_PREFIX.length))
    .filter((key) => key !== '' && !COMMON_IMPORT_OPTIONS.includes(key))
}

export function targetOf(mapping: ColumnMapping, title: string): string | undefined {
  return getOwn(mapping, title)
}

/** Returns the titles of the columns for each target. */
export function columnsByTarget({ headers }: ImportSheet, mapping: ColumnMapping): Map<string, string[]> {
  const columns = new Map<string, string[]>()
  // Columns with the same title share one entry of the mapping, so they count as one.
  for (const title of new Set(headers)) {
    const target = targetOf(mapping, title)
    if (target && target !== UNMAPPED) columns.set(target, [...(columns.get(target) ?? []), title])
  }
  return columns
}

/** Returns a message for each error that prevents the import. */
export function validateImportMapping({ preview, mappings, modes }: ImportProposal): string[] {
  return preview.sheets
    .filter(({ id }) => modes[id] !== 'skip')
    .flatMap((sheet) => {
      const columns = columnsByTarget(sheet, mappings[sheet.id] ?? {})
      const name = { sheet: sheet.sheet_name }
      const taken = [...columns].filter(([target, titles]) => isSingleColumnTarget(target) && titles.length > 1)
      return [
        ...(columns.has('product_sku') ? [] : [translator.t('product-catalog:import.validationMissingSku', name)]),
        ...(columns.has('product_name') ? [] : [translator.t('product-catalog:import.validationMissingName', name)]),
        ...taken.map(([target]) =>
          translator.t('product-catalog:import.validationDisallowedDuplicate', {
            ...name,
            field: describeImportTarget(target),
          }),
        ),
      ]
    })
}

/** Pictures that the server couldn't assign to a single product. The user has to ignore them before the import. */
export function unresolvedMedia({ preview, ignoredIds }: ImportProposal): ImportMediaItem[] {
  return preview.media_items.filter(
    ({ id, match_status }) =>
      (match_status === 'ambiguous' || match_status === 'unmatched') && !ignoredIds.includes(id),
  )
}

export function buildImportConfirmBody(proposal: ImportProposal, revision: number): ImportConfirmBody {
  const { preview, mappings, modes, ignoredIds } = proposal
  const used = (mapping: ColumnMapping = {}) =>
    Object.fromEntries(Object.entries(mapping).filter(([, target]) => target && target !== UNMAPPED))
  return {
    proposal_revision: revision,
    sheets: preview.sheets.map(({ id, target_mode }) => ({
      sheet_id: id,
      target_mode: modes[id] ?? target_mode,
      mapping: used(mappings[id]),
    })),
    media_assignments: preview.media_items.map(({ id, proposed_assignment }) => ({
      media_item_id: id,
      assignment: proposed_assignment ?? {},
      ignored: ignoredIds.includes(id),
    })),
  }
}

/** Joins the values of all columns with this target, in the same way as the server. */
export function mergeColumnValues(
  { headers }: ImportSheet,
  row: readonly unknown[],
  mapping: ColumnMapping,
  target: string,
): string {
  return headers
    .flatMap((title, index) => (targetOf(mapping, title) === target ? [String(row[index] ?? '').trim()] : []))
    .filter((text) => text !== '')
    .join('\n')
}

/** The targets that merge several columns of a sheet, with the titles of these columns. */
export function mergedTargets(sheet: ImportSheet, mapping: ColumnMapping): [target: string, titles: string[]][] {
  return [...columnsByTarget(sheet, mapping)].filter(
    ([target, titles]) => isMergeableTarget(target) && titles.length > 1,
  )
}

export function importProgressPercent({ total_rows, processed_rows }: ImportOperation): number {
  return total_rows > 0 ? Math.min(100, Math.round((processed_rows / total_rows) * 100)) : 0
}

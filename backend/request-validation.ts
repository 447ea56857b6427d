import { z } from 'zod'
import { RequestError } from './area'

/**
 * Validates the fields of all requests: a field has the same type wherever it is sent, so one list is enough. Fields
 * that aren't listed must be strings.
 */
const request: z.ZodType = z.lazy(() => z.object(fields).catchall(z.string()))
/** Settings may contain fields of other systems, which are stored unchanged. */
const settings: z.ZodType = z.lazy(() => z.looseObject(fields))

const fields = {
  ...named(
    z.number(),
    `ackMaxChars amount_paid amount_vnd archiveAfterMinutes atMs chunk_overlap cpus daily_budget
    daily_budget_micro_vnd debounce_ms delaySeconds discount everyMs expected_revision expires_in freshness_seconds
    full_refresh_rounds hardClearRatio headChars height history_limit import_artifact_retention_days
    import_error_report_max_rows import_preview_sample_rows inbound_debounce_seconds intervalSec interval_minutes
    keepLastAssistants keepLastMessages last_imported_price length limit maxChars maxChildrenPerAgent maxConcurrent
    maxHistoryShare maxRetries maxSpawnDepth max_active_records_per_dataset max_aggregate_buckets max_chat_bubbles
    max_chunk_len max_datasets_per_team max_export_rows max_fields_per_dataset max_import_columns_per_sheet
    max_import_file_bytes max_import_rows_per_sheet max_import_sheets_per_workbook max_invocations_per_turn
    max_length max_mutation_batch_records max_query_rows max_record_bytes max_record_revisions_per_record
    max_results max_total_storage_bytes_per_team media_max_mb memory_mb message_threshold min_score
    package_height_cm package_length_cm package_width_cm price price_at_counter price_minor priority
    proposal_revision quantity schema_inference_sample_bytes schema_inference_sample_rows shipment_fee
    shipping_amount softTrimRatio sort_order stepIndex surcharge tailChars tax text_weight threshold timeout_ms
    timeout_sec unit_price vector_weight version weight width`,
  ),
  ...named(
    z.boolean(),
    `ai_auto_reply always archived charge_only_if_returned clear comment_reply confirmed customer_pay_fee
    deleteAfterRun deliver dm_stream draft_transport enabled first_inbox group_stream ignored include_archived
    inventory_authority isEnabled is_block is_default is_free_shipping is_global is_hidden isolatedSession
    lightContext link_preview messenger_auto_reply network_enabled price_authority reasoning_stream
    received_at_shop require_mention required sensitive share_memory share_sessions shared_dm shared_group
    stateless stream verbose_log wakeHeartbeat`,
  ),
  ...named(
    z.array(z.string()),
    `agent_ids aliases allow allow_from allowed_origins alsoAllow contact_ids deny media_ids option_value_ids
    options pinned_skills primary_key product_ids scopes shared_users tags variant_ids`,
  ),
  ...named(
    request,
    `compaction_config constraints context_pruning create_user dreaming edge elevenlabs gemini hardClear memoryFlush
    memory_config minimax openai patch recipient retail_details returned_reason sampleEvent schedule size softTrim
    tracking_info updates workspace_sharing`,
  ),
  ...named(
    z.array(request),
    `emails fields filters items media media_assignments mentions mutations phones roles sheets shipping_addresses
    sort sources steps values wholesale_price`,
  ),
  ...named(settings, 'metadata other_config'),
  // Records whose keys are chosen by users.
  ...named(z.record(z.string(), z.string()), 'credentials env mapping'),
  ...named(z.record(z.string(), settings), 'groups topics'),
  ...named(
    z.record(z.string(), z.unknown()),
    'assignment attributes byProvider features headers params payload preview toolInput',
  ),
  // Fields that can be cleared with null.
  ...named(z.string().nullable(), 'agent_description barcode display_name emoji frontmatter label team_id tips'),
  ...named(z.number().nullable(), 'budget_monthly_cents compare_at_price_minor timeout_seconds'),
  ...named(z.array(z.string()).nullable(), 'deny_args deny_verbose'),
  ...named(request.nullable(), 'sandbox_config subagents_config tools_config'),
  ...named(settings.nullable(), 'config'),
}

/** Further rules for single requests, such as required fields. The types above apply, too. */
const REQUESTS: Record<string, z.ZodType | undefined> = {
  'POST /v1/customers': z.looseObject({ display_name: z.string() }),
  'chat.send': z.looseObject({ sessionKey: z.string() }),
  'cron.create': z.looseObject({ name: z.string(), schedule: request, payload: request.optional() }),
  'cron.update': z.looseObject({ patch: z.looseObject({ payload: request.optional() }) }),
  'heartbeat.set': z.looseObject({ intervalSec: z.number() }),
  'hooks.update': z.looseObject({ updates: request }),
}

/** Rejects malformed requests. If they were stored, a single record could break a whole list for all users. */
export function validateRequest(name: string, params: unknown) {
  const [issue] = [request, REQUESTS[name]].flatMap((schema) => schema?.safeParse(params).error?.issues ?? [])
  if (!issue) return
  const field = issue.path.join('.') || 'The request'
  throw new RequestError(
    'INVALID_REQUEST',
    `${field}: ${issue.message}. See the types in backend/request-validation.ts`,
  )
}

function named<Type extends z.ZodType>(type: Type, names: string): Record<string, z.ZodOptional<Type>> {
  return Object.fromEntries(names.split(/\s+/).map((name) => [name, type.optional()]))
}

import { randomUUID } from 'node:crypto'
import { unzipSync } from 'fflate'
import type { FileEntry } from '@/foundation/files/file-tree'
import { stripFrontMatter } from '@/foundation/files/front-matter'
import { readFields, validateSkillManifest } from '@/resources/skills/skill-manifest'
import type { SkillRuntimeStatus, SkillUploadResult } from '@/resources/skills/use-skills'
import { byId, defineArea, notFound, RequestError } from '../area'
import { type SkillFiles, type StoredSkill, sampleCoreSkills, sampleCustomSkills } from '../samples/skills'

export interface SkillsState {
  skills: StoredSkill[]
  /** All versions of each skill by its slug, oldest first. */
  versions: Map<string, SkillFiles[]>
}

export const skills = defineArea<SkillsState>({
  name: 'skills',
  seed: ({ slug }) => {
    const samples = [...(slug === 'lotus-coffee' ? sampleCustomSkills() : []), ...sampleCoreSkills()]
    return {
      skills: samples.map(({ versions, ...skill }) => ({ ...skill, version: versions.length })),
      versions: new Map(samples.map((skill) => [skill.slug, skill.versions])),
    }
  },
  reads: {
    'skills.list': ({ state }) => ({ skills: state.skills }),
    'skills.get': ({ state, params }) => {
      const skill = state.skills.find(({ name }) => name === params.name)
      if (!skill) throw notFound('Skill')
      return { ...skill, content: stripFrontMatter(filesOf(state, skill)['SKILL.md'] ?? '') }
    },
  },
  routes: {
    'GET /v1/skills/runtimes': (): SkillRuntimeStatus => ({
      ready: true,
      runtimes: ['python', 'node'].map((name) => ({ name, available: true })),
    }),
    'POST /v1/skills/upload': async ({ state, request, user }) => {
      const file = (await request.formData()).get('file')
      if (!(file instanceof File)) throw new RequestError('INVALID_REQUEST', 'The form holds no file')
      return storeSkill(state, unpack(new Uint8Array(await file.arrayBuffer())), user.name)
    },
    'POST /v1/skills/rescan-deps': ({ state, send }) => {
      const changed = state.skills.filter((skill) => skill.status !== statusOf(skill))
      for (const skill of changed) skill.status = statusOf(skill)
      send('skill.deps.checked', {})
      return { updated: changed.length }
    },
    'POST /v1/skills/install-dep': ({ state, params, send }) => {
      const { dep } = params
      if (!dep.includes(':')) return { ok: false, error: `System packages need an administrator: ${dep}` }
      for (const skill of state.skills) {
        skill.missing_deps = skill.missing_deps?.filter((one) => one !== dep)
        skill.status = statusOf(skill)
      }
      send('skill.deps.installed', { dep })
      return { ok: true }
    },
    'PUT /v1/skills/:id': ({ state, path, params }) => {
      const skill = skillOf(state, path.id)
      const { name = skill.name, description = skill.description } = params
      const { visibility = skill.visibility, tags = skill.tags } = params
      if (state.skills.some((other) => other !== skill && other.name === name))
        throw new RequestError('ALREADY_EXISTS', `A skill named "${name}" already exists`)
      return Object.assign(skill, { name, description, visibility, tags })
    },
    'DELETE /v1/skills/:id': ({ state, path }) => {
      const skill = skillOf(state, path.id)
      if (skill.is_system) throw new RequestError('FORBIDDEN', 'Core skills cannot be deleted')
      state.skills.splice(state.skills.indexOf(skill), 1)
      state.versions.delete(skill.slug)
      return new Response(null, { status: 204 })
    },
    'POST /v1/skills/:id/toggle': ({ state, path, params }) => {
      skillOf(state, path.id).enabled = params.enabled
    },
    'PUT /v1/skills/:id/tenant-config': ({ state, path, params }) => {
      skillOf(state, path.id).tenant_enabled = params.enabled
    },
    'DELETE /v1/skills/:id/tenant-config': ({ state, path }) => {
      skillOf(state, path.id).tenant_enabled = null
    },
    'GET /v1/skills/:id/versions': ({ state, path }) => {
      const { slug, version } = skillOf(state, path.id)
      return { versions: (state.versions.get(slug) ?? []).map((_, index) => index + 1), current: version }
    },
    'GET /v1/skills/:id/files': ({ state, path, query }) => ({
      files: listing(filesOf(state, skillOf(state, path.id), query.get('version'))),
    }),
    'GET /v1/skills/:id/files/:path': ({ state, path, query }) => {
      const content = filesOf(state, skillOf(state, path.id), query.get('version'))[path.path ?? '']
      if (content === undefined) throw notFound('File')
      return { path: path.path, content, size: Buffer.byteLength(content) }
    },
  },
})

function skillOf(state: SkillsState, id: string | undefined): StoredSkill {
  return byId(state.skills, id, 'Skill')
}

function filesOf(
  { versions }: SkillsState,
  { slug, version = 1 }: StoredSkill,
  requestedVersion: string | null = null,
) {
  const files = versions.get(slug)?.[Number(requestedVersion ?? version) - 1]
  if (!files && requestedVersion !== null) throw notFound('Version')
  return files ?? {}
}

function statusOf({ missing_deps }: StoredSkill): string {
  return missing_deps?.length ? 'archived' : 'active'
}

/** Returns the files and all folders that contain them. */
function listing(files: SkillFiles): FileEntry[] {
  const entries = new Map<string, FileEntry>()
  for (const [path, content] of Object.entries(files)) {
    const names = path.split('/')
    for (const [depth, name] of names.entries()) {
      const isDir = depth < names.length - 1
      const entryPath = names.slice(0, depth + 1).join('/')
      entries.set(entryPath, { name, path: entryPath, isDir, size: isDir ? 0 : Buffer.byteLength(content) })
    }
  }
  return [...entries.values()]
}

function unpack(archive: Uint8Array): SkillFiles {
  let unpacked: Record<string, Uint8Array>
  try {
    unpacked = unzipSync(archive)
  } catch {
    throw new RequestError('INVALID_REQUEST', 'Not a readable ZIP archive')
  }
  const paths = Object.keys(unpacked).filter((path) => !path.endsWith('/'))
  const manifest = paths.filter((path) => /^([^/]+\/)?SKILL\.md$/.test(path)).sort((a, b) => a.length - b.length)[0]
  if (!manifest) throw new RequestError('INVALID_REQUEST', 'The archive holds no SKILL.md')
  const root = manifest.slice(0, -'SKILL.md'.length)
  return Object.fromEntries(
    paths
      .filter((path) => path.startsWith(root))
      .map((path) => [path.slice(root.length), new TextDecoder().decode(unpacked[path])]),
  )
}

function storeSkill(state: SkillsState, files: SkillFiles, author: string): SkillUploadResult {
  const { valid, name = '', slug = '', error } = validateSkillManifest(files['SKILL.md'] ?? '')
  if (!valid) throw new RequestError('INVALID_REQUEST', `SKILL.md can't be used: ${error}`)
  const existing = state.skills.find((skill) => skill.slug === slug)
  if (existing?.is_system) throw new RequestError('ALREADY_EXISTS', `"${slug}" is a core skill`)
  if (state.skills.some((skill) => skill !== existing && skill.name === name))
    throw new RequestError('ALREADY_EXISTS', `A skill named "${name}" already exists`)
  const versions = state.versions.get(slug) ?? []
  if (existing && JSON.stringify(versions.at(-1)) === JSON.stringify(files)) return { status: 'unchanged' }
  state.versions.set(slug, [...versions, files])
  const description = readFields(files['SKILL.md'] ?? '')?.get('description') ?? ''
  const changes = { name, description, version: versions.length + 1, author, status: 'active', missing_deps: [] }
  if (existing) Object.assign(existing, changes)
  else
    state.skills.push({
      ...changes,
      id: `skill-${randomUUID().slice(0, 8)}`,
      slug,
      source: 'upload',
      visibility: 'private',
      tags: [],
      is_system: false,
      enabled: true,
    })
  return { status: 'created' }
}

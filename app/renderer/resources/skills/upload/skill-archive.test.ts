import { randomBytes } from 'node:crypto'
import { strToU8, unzipSync, zipSync } from 'fflate'
import { expect, test, vi } from 'vitest'
import { type SkillManifestCheck, validateSkillManifest } from '../skill-manifest'
import { MAX_SKILL_ARCHIVE_BYTES, repackSkillDir, validateSkillArchive } from './skill-archive'

test.each<[string, Partial<SkillManifestCheck>]>([
  ['---\nname: Order Lookup\n---\n', { valid: true, name: 'Order Lookup', slug: 'order-lookup' }],
  ['---\r\nname: "Tea: hot"\r\nslug: tea\r\n--- end', { valid: true, name: 'Tea: hot', slug: 'tea' }],
  ['---\nmeta:\n  name: Nested\nname:\n: x\n---', { valid: true, name: 'Nested' }],
  ['---\nname: One\nname: Two\n---\nname: Three', { valid: true, name: 'Two' }],
  ['---\nname: Cà phê\n---', { valid: true, slug: 'c-ph' }],
  ['\ufeff---\nname: From Windows\n---', { valid: true }],
  [' \n', { error: 'emptySkillMd' }],
  ['\n---\nname: Late\n---', { error: 'noFrontmatter' }],
  ['---\nname: Open', { error: 'noFrontmatter' }],
  ['---\n---\nname: x\n---', { error: 'noFrontmatter' }],
  ['---\nslug: nameless\n---', { error: 'nameRequired' }],
  ['---\nname: A\n---', { error: 'invalidSlug' }],
  ['---\nname: Order\nslug: Order\n---', { error: 'invalidSlug', name: 'Order' }],
])('checks the manifest %j', async (text, check) => {
  // Decoding removes the byte order mark.
  expect(validateSkillManifest(new TextDecoder().decode(strToU8(text)))).toMatchObject({
    valid: !check.error,
    ...check,
  })
})

const skill = (name = 'Some skill') => strToU8(`---\nname: ${name}\n---\n`)
const pack = (files: Record<string, Uint8Array>, name = 'skills.zip') => new File([zipSync(files, { level: 1 })], name)
const many = (count: number, path: (index: number) => string) =>
  Object.fromEntries(Array.from({ length: count }, (_, index) => [path(index), skill()]))

test.each([
  ['a manifest at the top makes the archive a single skill', { 'a/SKILL.md': skill(), 'SKILL.md': skill() }, ['']],
  [
    'each top-level folder with a manifest is a skill',
    { 'b/SKILL.md': skill(), 'a-b/SKILL.md': skill(), 'a/SKILL.md': skill(), 'c/d/SKILL.md': skill(), 'e/x': skill() },
    ['a', 'a-b', 'b'],
  ],
  ['a folder is not a manifest', { 'SKILL.md/readme.txt': skill(), 'a/skill.md': skill() }, []],
  ['accepts 50 skills', many(50, (index) => `s${index}/SKILL.md`), { length: 50 }],
  ['rejects 51 skills', many(51, (index) => `s${index}/SKILL.md`), 'tooManySkills'],
  ['rejects too many files', many(10_001, (index) => `${index}`), 'tooManyFiles'],
  ['rejects a path outside the archive', { 'SKILL.md': skill(), 'a/../../.ssh/keys': skill() }, 'unsafePath'],
  ['rejects a Windows path outside the archive', { 'SKILL.md': skill(), 'a\\..\\..\\keys': skill() }, 'unsafePath'],
  ['rejects an absolute path', { 'SKILL.md': skill(), '/etc/passwd': skill() }, 'unsafePath'],
])('%s', async (_, files, expected) => {
  const found = await validateSkillArchive(pack(files))
  const dirs = typeof found === 'string' ? found : found.map(({ dir }) => dir)
  if (Array.isArray(expected) || typeof expected === 'string') expect(dirs).toEqual(expected)
  else expect(dirs).toMatchObject(expected)
})

test('rejects a zip bomb without unpacking it', async () => {
  const bomb = zipSync({ 'SKILL.md': randomBytes(300_000) })
  rewriteEntries(bomb, (entry, isListed) => isListed && entry.setUint32(24, 300_000_000, true))
  expect(await validateSkillArchive(new File([bomb], 'bomb.zip'))).toBe('tooLargeUnpacked')
})

test('checks name and size first, and reports damaged archives as unreadable', async () => {
  expect(await validateSkillArchive(pack({ 'SKILL.md': skill() }, 'A.ZIP'))).toHaveLength(1)
  expect(await validateSkillArchive(pack({ 'SKILL.md': skill() }, 'a.zip.txt'))).toBe('onlyZip')
  expect(await validateSkillArchive(new File([new Uint8Array(MAX_SKILL_ARCHIVE_BYTES + 1)], 'a.zip'))).toBe('tooLarge')
  expect(await validateSkillArchive(new File([new Uint8Array(MAX_SKILL_ARCHIVE_BYTES)], 'a.zip'))).toBe('unreadable')
  const whole = zipSync({ 'SKILL.md': skill() })
  expect(await validateSkillArchive(new File([whole.slice(20)], 'a.zip'))).toBe('unreadable')
})

test('repacks one of several skills, with the same bytes for the same content', async () => {
  const archive = pack({
    'a/SKILL.md': skill(),
    'a/docs/tea.txt': strToU8('Tea'),
    'a/b/': strToU8(''),
    'ab/x': skill(),
  })
  const packed = await repackSkillDir(archive, 'a')
  expect(packed).toMatchObject({ name: 'a.zip', type: 'application/zip' })
  const bytes = new Uint8Array(await packed.arrayBuffer())
  expect(Object.keys(unzipSync(bytes))).toEqual(['SKILL.md', 'docs/tea.txt'])
  vi.useFakeTimers({ now: new Date('2031-05-05'), toFake: ['Date'] })
  const later = pack({ 'a/SKILL.md': skill(), 'a/docs/tea.txt': strToU8('Tea') }, 'later.zip')
  const packedLater = await repackSkillDir(later, 'a')
  vi.useRealTimers()
  expect(new Uint8Array(await packedLater.arrayBuffer())).toEqual(bytes)
})

test.each([true, false])('reads accented letters in file names, with the UTF-8 flag set: %s', async (tells) => {
  const bytes = zipSync({ 'cà-phê/SKILL.md': skill(), 'cà-phê/trà sữa.txt': strToU8('Trà'), 'b/SKILL.md': skill() })
  if (!tells) rewriteEntries(bytes, (entry, isListed) => entry.setUint16(isListed ? 8 : 6, 0, true))
  const archive = new File([bytes], 'skills.zip')
  expect(await validateSkillArchive(archive)).toMatchObject([{ dir: 'b' }, { dir: 'cà-phê', valid: true }])
  const packed = await repackSkillDir(archive, 'cà-phê')
  expect(Object.keys(unzipSync(new Uint8Array(await packed.arrayBuffer())))).toEqual(['SKILL.md', 'trà sữa.txt'])
})

/** A zip archive has two headers for each file: one before its data, one in the list at the end. */
function rewriteEntries(archive: Uint8Array<ArrayBuffer>, rewrite: (entry: DataView, isListed: boolean) => void) {
  const view = new DataView(archive.buffer)
  for (let index = 0; index < archive.length - 4; index++) {
    const mark = view.getUint32(index, true)
    if (mark === 0x04034b50 || mark === 0x02014b50) rewrite(new DataView(archive.buffer, index), mark === 0x02014b50)
  }
}

import { type ComponentProps, useState } from 'react'
import { splitPastedList } from '@/foundation/format/clean-pasted-list'
import { parseUrl } from '@/foundation/format/parse-url'
import { Textarea } from '@/foundation/ui/textarea'

interface OriginsInputProps extends Omit<ComponentProps<'textarea'>, 'value' | 'onChange'> {
  value: unknown
  onChange: (origins: string[]) => void
}

/**
 * Websites, one per line or separated by commas. `onChange` gets their origins immediately, but the field shows
 * the typed text until it loses the focus.
 */
export function OriginsInput({ value, onChange, ...control }: OriginsInputProps) {
  const [typed, setTyped] = useState<string>()
  const origins = Array.isArray(value) ? value.filter((one) => typeof one === 'string') : []
  return (
    <Textarea
      {...control}
      rows={3}
      spellCheck={false}
      autoCapitalize="none"
      placeholder="https://www.your-shop.example"
      value={typed ?? origins.join('\n')}
      onChange={({ target }) => {
        setTyped(target.value)
        onChange([...new Set(splitPastedList(target.value).map(originOf))])
      }}
      onBlur={() => setTyped(undefined)}
    />
  )
}

/**
 * Converts a URL to an origin. A missing "https://" or a copied "/" would match no site, and the chat wouldn't work
 * there.
 */
function originOf(site: string): string {
  if (!ONE_SITE.test(site)) return site
  return parseUrl(site.includes('://') ? site : `https://${site}`)?.origin ?? site
}

/**
 * Matches a single site. The URL parser alone accepts nearly anything, such as "https://*.shop.vn" or two URLs
 * separated by a blank.
 */
const ONE_SITE = /^(https?:\/\/|[\p{L}\p{M}\p{N}_-]+\.)[\p{L}\p{M}\p{N}_.-]+(:\d+)?([/?#]((?!:\/\/)\S)*)?$/iu

import { type ComponentProps, useState } from 'react'
import { pastedEntries } from '@/foundation/format/pasted-list'
import { parseAddress } from '@/foundation/format/web-address'
import { Textarea } from '@/foundation/ui/textarea'

interface OriginsInputProps extends Omit<ComponentProps<'textarea'>, 'value' | 'onChange'> {
  value: unknown
  onChange: (origins: string[]) => void
}

/** Web sites, one a line, or with commas as mails list them. The text stays as it is typed until the user leaves it. */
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
        onChange([...new Set(pastedEntries(target.value).map(originOf))])
      }}
      onBlur={() => setTyped(undefined)}
    />
  )
}

/** Without "https://", or with the "/" that browsers copy along, it would match no site, and the chat there stay dead. */
function originOf(site: string): string {
  if (!ONE_SITE.test(site)) return site
  return parseAddress(site.includes('://') ? site : `https://${site}`)?.origin ?? site
}

/** The parser makes an address of nearly anything: of "https://*.shop.vn", of two with a blank between them. */
const ONE_SITE = /^(https?:\/\/|[\p{L}\p{M}\p{N}_-]+\.)[\p{L}\p{M}\p{N}_.-]+(:\d+)?([/?#]((?!:\/\/)\S)*)?$/iu

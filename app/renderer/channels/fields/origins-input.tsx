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
  const { protocol, origin } = parseAddress(site.includes('://') ? site : `https://${site}`) ?? {}
  return origin && /^https?:$/.test(protocol ?? '') ? origin : site
}

import type { SameTexts } from '@/foundation/texts/translator'
import type english from './packages.en'

const texts: SameTexts<typeof english> = {
  title: 'Gói phần mềm',
}

export default texts

import type { SameTexts } from '@/foundation/texts/translator'
import type english from './tools.en'

const texts: SameTexts<typeof english> = {
  builtin: {
    settingsDialog: {
      toast: {
        saved: 'Đã lưu cài đặt',
        failed: 'Không thể lưu cài đặt',
      },
    },
  },
}

export default texts

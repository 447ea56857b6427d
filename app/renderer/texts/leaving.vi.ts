import type { TranslationOf } from '@/foundation/texts/translator'
import type english from './leaving.en'

const texts: TranslationOf<typeof english> = {
  page: {
    title: 'Rời đi mà không lưu?',
    description: 'Những gì bạn đã thay đổi trên trang này chưa được lưu và sẽ bị mất.',
    leave: 'Rời đi',
    stay: 'Tiếp tục chỉnh sửa',
  },
  saving: {
    title: 'Đang lưu',
    description: 'Những gì bạn đã sửa trên trang này đang được gửi đi. Lưu xong, trang bạn chọn sẽ tự mở.',
    leave: 'Rời đi ngay',
    stay: 'Ở lại',
  },
  uncopied: {
    title: 'Đóng khi chưa sao chép?',
    description: 'API key hoặc mã bí mật ký webhook chưa được sao chép, và cả hai sẽ không hiện lại.',
    leave: 'Vẫn đóng',
    stay: 'Quay lại',
  },
  dialog: {
    title: 'Đóng mà không lưu?',
    description: 'Những gì bạn đã thay đổi trong cửa sổ này chưa được lưu và sẽ bị mất.',
    leave: 'Bỏ thay đổi',
    stay: 'Tiếp tục chỉnh sửa',
  },
  job: {
    title: 'Rời khỏi trang này?',
    description: 'Việc bạn vừa bắt đầu vẫn tiếp tục chạy, nhưng bạn sẽ không thấy tiến độ và kết quả.',
    leave: 'Rời trang',
    stay: 'Ở lại',
  },
  draft: {
    title: 'Rời đi mà không gửi?',
    description: 'Tin nhắn bạn đang soạn trong một cuộc trò chuyện chưa được gửi và sẽ bị mất.',
    leave: 'Bỏ tin nhắn và rời đi',
    stay: 'Tiếp tục chỉnh sửa',
  },
  work: {
    title: 'Rời đi khi chưa gửi xong?',
    description: 'Trang này vẫn đang gửi dữ liệu. Những gì chưa gửi xong sẽ bị thiếu.',
    leave: 'Vẫn rời đi',
    stay: 'Ở lại',
  },
  role: {
    title: 'Bạn không còn là quản trị viên ở đây',
    description:
      'Những gì bạn đã thay đổi trên trang này không thể lưu được nữa. Hãy sao chép phần cần giữ trước khi rời đi.',
    leave: 'Chuyển sang trò chuyện',
    stay: 'Ở lại để sao chép',
  },
}

export default texts

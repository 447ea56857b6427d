/** The friends of every sample account. */
export const ZALO_FRIENDS = [
  'Nguyễn Thị Mai',
  'Trần Quốc Bảo',
  'Phạm Ngọc Lan',
  'Lê Minh Đức',
  'Hoàng Anh Thư',
  'Vũ Gia Huy',
  'Đặng Thu Hà',
  'Bùi Văn Nam',
  'Đỗ Khánh Linh',
  'Ngô Phương Anh',
].map((displayName, index) => ({ userId: `88012345678${10 + index}`, displayName }))

export const ZALO_GROUPS = [
  { groupId: '5520011', name: 'Khách sỉ miền Nam', totalMember: 48 },
  { groupId: '5520012', name: 'Ca sáng – Quận 1', totalMember: 9 },
  { groupId: '5520013', name: 'Hội mê cà phê Cầu Đất', totalMember: 312 },
]

/** Zalo users by phone number. */
export const ZALO_PEOPLE: Record<string, { uid: string; display_name: string; avatar?: string } | undefined> = {
  '0901234567': { uid: '8801000001', display_name: 'Phan Hải Yến' },
  '0912345678': { uid: '8801000002', display_name: 'Lý Quang Vinh' },
}

const DAY = 86_400_000

/**
 * Friend requests, including special cases of Zalo: a suggestion, a duplicate, and times in seconds instead of
 * milliseconds.
 */
export function zaloRequests() {
  const now = Date.now()
  const incoming = [
    { recommType: 1, userId: '9901', displayName: 'Có thể bạn biết', recommTime: now },
    {
      recommType: 2,
      userId: '9902',
      displayName: 'Cao Minh Tuấn',
      zaloName: 'tuan.roaster',
      recommInfo: '{"message":"Em bên xưởng rang, kết bạn để báo giá ạ"}',
      recommTime: now - 2 * DAY,
    },
    {
      recommType: 2,
      userId: '9903',
      displayName: 'Mai Thanh Trúc',
      recommInfo: 'Mình muốn hỏi về sự kiện cuối tuần',
      recommTime: Math.floor((now - DAY) / 1000),
    },
    { recommType: 2, userId: '9902', displayName: 'Cao Minh Tuấn', recommTime: now - 5 * DAY },
  ]
  const outgoing: Record<string, object> = {
    '9910': { displayName: 'Hồ Bích Ngọc', fReqInfo: { message: 'Lotus Coffee xin chào chị', time: now - 3 * DAY } },
  }
  return { incoming, outgoing }
}

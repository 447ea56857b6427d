import type { Customer, CustomerGender } from '@/inbox/customers/use-customers'
import { fold } from '../search'

const DAY = 86_400_000

const FAMILIES = ['Nguyễn', 'Trần', 'Lê', 'Phạm', 'Hoàng', 'Phan', 'Vũ', 'Đặng', 'Bùi', 'Đỗ', 'Hồ']
const WOMEN = ['Thị Mai', 'Ngọc Lan', 'Anh Thư', 'Thu Hà', 'Kim Ngân', 'Bảo Trân', 'Mỹ Linh']
const MEN = ['Quốc Bảo', 'Minh Đức', 'Gia Huy', 'Tuấn Kiệt', 'Thanh Tùng', 'Hải Đăng', 'Đình Phúc']
const STREETS = ['Lê Lợi', 'Nguyễn Huệ', 'Trần Phú', 'Hai Bà Trưng', 'Lý Thường Kiệt', 'Điện Biên Phủ']
const TOWNS = [
  ['Hồ Chí Minh', 'Quận 1', 'Bến Nghé'],
  ['Đà Nẵng', 'Hải Châu', 'Thạch Thang'],
  ['Lâm Đồng', 'Đà Lạt', 'Phường 1'],
  ['Hà Nội', 'Ba Đình', 'Kim Mã'],
] as const
const TAGS = ['Khách quen', 'Bán sỉ', 'Giao tận nơi', 'Dị ứng sữa', 'Sinh nhật tháng này']
const LEVELS = ['', 'Bạc', '', 'Vàng', '', '', 'VIP']
const STAFF = ['', 'Oscar Operator', '', 'Adam Admin', '']

/** Returns the same person for the same index, so that a customer has the same name in all samples. */
export function samplePerson(index: number): { name: string; gender: CustomerGender } {
  const gender = index % 2 ? 'male' : 'female'
  const names = index % 2 ? MEN : WOMEN
  return { name: `${FAMILIES[index % FAMILIES.length]} ${names[(index * 3) % names.length]}`, gender }
}

export const customerId = (index: number) => `${(0x5c1e9a01 + index * 7919).toString(16)}-4b7d-4c11-9d2e-6f1a2b3c4d5e`

export function lotusCustomers(): Customer[] {
  return [...Array(64).keys()].map((index) => ({ ...plainCustomer(index), ...UNUSUAL[index] }))
}

function plainCustomer(index: number): Customer {
  const { name, gender } = samplePerson(index)
  const phone = `09${String(12_345_678 + index * 918_273).slice(-8)}`
  const email = `${fold(name).replaceAll(' ', '')}${index}@example.com`
  const [province, district, commune] = TOWNS[index % TOWNS.length] ?? TOWNS[0]
  return {
    id: customerId(index),
    display_name: name,
    phone,
    email: index % 4 === 3 ? '' : email,
    phones: [{ value: phone, is_default: true }],
    emails: index % 4 === 3 ? [] : [{ value: email, is_default: true }],
    shipping_addresses:
      index % 3 === 2
        ? []
        : [
            {
              recipient_name: name,
              recipient_phone: phone,
              address: `${12 + index} ${STREETS[index % STREETS.length]}`,
              commune,
              district,
              province,
              is_default: true,
            },
          ],
    gender,
    tags: TAGS.filter((_, tag) => (index + tag) % 4 === 0),
    status: index % 13 === 12 ? 'archived' : 'active',
    retail_details: {
      date_of_birth: index % 5 ? `19${70 + (index % 30)}-0${1 + (index % 9)}-1${index % 10}` : '',
      is_block: false,
      assigned_user_name: STAFF[index % STAFF.length],
      level_name: LEVELS[index % LEVELS.length],
    },
    created_at: new Date(Date.now() - (2 + index * 5) * DAY).toISOString(),
    notes: [],
    identities: [],
    metadata: {},
  }
}

/** Unusual records by index: one with all fields, and others like those imported from other systems. */
const UNUSUAL: Record<number, Partial<Customer>> = {
  0: {
    phones: [
      { value: '0912345678', label: 'Riêng', is_default: true },
      { value: '02838221234', label: 'Văn phòng' },
    ],
    phone: '0912345678',
    tags: ['Khách quen', 'Bán sỉ', 'Giao tận nơi', 'Hóa đơn công ty'],
    metadata: { loyalty_points: 1280, newsletter: true, pos: { code: 'LC-0001', shop: 'Quận 1' } },
    notes: [
      {
        id: 'note-1',
        body: 'Đặt 5 kg hạt mỗi thứ hai cho văn phòng.\nXuất hóa đơn công ty.',
        created_by: 'user-operator',
        created_by_name: 'Oscar Operator',
        created_at: new Date(Date.now() - 9 * DAY).toISOString(),
      },
      {
        id: 'note-2',
        body: 'Gọi trước khi giao.',
        created_by: 'user-owner',
        created_by_name: 'Olivia Owner',
        created_at: new Date(Date.now() - 2 * DAY).toISOString(),
      },
    ],
    identities: [
      { id: 'identity-1', channel_type: 'zalo_oa', display_name: 'Mai Nguyễn', external_id: '8801234567890' },
      { id: 'identity-2', channel_type: 'facebook', display_name: 'Mai Nguyen Thi', external_id: '24680135791' },
    ],
  },
  5: { display_name: '', email: '', emails: null, phones: null, tags: null, shipping_addresses: null, gender: '' },
  8: {
    retail_details: { date_of_birth: '17/05/1990', is_block: true, assigned_user_name: 'Chị Hạnh' },
    gender: 'Male',
  },
}

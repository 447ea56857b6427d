import { sampleMedia } from '../media'
import { LOTUS_WEBSITE } from './channels'

const TEXTS = {
  en: {
    other: ['vi', 'Tiếng Việt'],
    title: 'Coffee from Cầu Đất, roasted on Tuesdays',
    about: 'Ten shops from Hải Phòng to Cần Thơ, and beans that reach you within two days.',
    ask: 'Questions about the menu, our hours or a delivery? Ask us in the corner below.',
    goods: ['Coconut coffee', 'Iced milk coffee', 'Cầu Đất beans, 250 g'],
  },
  vi: {
    other: ['en', 'English'],
    title: 'Cà phê Cầu Đất, rang mới mỗi thứ ba',
    about: 'Mười quán từ Hải Phòng đến Cần Thơ, và cà phê hạt giao tận nhà trong hai ngày.',
    ask: 'Bạn cần hỏi về thực đơn, giờ mở cửa hay giao hàng? Nhắn cho quán ở góc bên dưới nhé.',
    goods: ['Cà phê dừa', 'Cà phê sữa đá', 'Hạt Cầu Đất, 250 g'],
  },
}
const PRICES = ['55.000 ₫', '39.000 ₫', '145.000 ₫']

/** The page of a customer's web shop. Only the script at its end belongs to Tavelmir. */
export function sampleShop(language: keyof typeof TEXTS, wanted = ''): Response {
  const { other, title, about, ask, goods } = TEXTS[language]
  const channel = /^[\da-f-]{36}$/i.test(wanted) ? wanted : LOTUS_WEBSITE
  const [code, name] = other
  const page = `<!doctype html>
<html lang="${language}">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>Lotus Coffee</title>
<style>
  body { margin: 0; background: #faf6ef; color: #2c2620; font: 18px/1.6 Georgia, serif }
  header, main { max-width: 960px; margin: auto; padding: 24px }
  header { display: flex; justify-content: space-between }
  a { color: inherit }
  main { display: grid; gap: 40px; align-items: center }
  @media (min-width: 720px) { main { grid-template-columns: 1fr 1fr } }
  h1 { margin: 0; font-size: 42px; line-height: 1.15; text-wrap: balance }
  img { width: 100%; height: auto; border-radius: 8px }
  ul { grid-column: 1 / -1; display: flex; flex-wrap: wrap; gap: 16px; margin: 0; padding: 0; list-style: none }
  li { flex: 1 1 200px; padding: 16px 20px; border: 1px solid #e4d9c6; border-radius: 8px }
  li b { display: block }
</style>
</head>
<body>
<header><strong>Lotus Coffee</strong><a href="?lang=${code}&amp;channel=${channel}" lang="${code}" hreflang="${code}">${name}</a></header>
<main>
  <div><h1>${title}</h1><p>${about}</p><p>${ask}</p></div>
  <img src="${sampleMedia('latte.jpg', { id: 'sample-shop' }).view_url}" alt="" width="900" height="900">
  <ul>${goods.map((name, index) => `<li><b>${name}</b>${PRICES[index]}</li>`).join('')}</ul>
</main>
<script src="/webchat-loader.js" data-channel="${channel}" data-lang="${language}" defer></script>
</body>
</html>`
  return new Response(page, { headers: { 'content-type': 'text/html; charset=utf-8' } })
}

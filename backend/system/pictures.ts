/** Drawn pictures for the sample data, so that the repository needs no photos of anybody's papers. */
function card(background: string, title: string, ...lines: string[]): string {
  const text = lines.map((line, row) => `<text x="40" y="${130 + row * 44}" font-size="26" fill="#33415C">${line}</text>`)
  return `<svg xmlns="http://www.w3.org/2000/svg" width="640" height="400" font-family="sans-serif">
    <rect width="640" height="400" rx="20" fill="${background}"/>
    <text x="40" y="72" font-size="36" font-weight="bold" fill="#182948">${title}</text>${text.join('')}
  </svg>`
}

function product(background: string, shape: string): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="200" height="200"><rect width="200" height="200" fill="${background}"/>${shape}</svg>`
}

export const pictures = {
  'licence': card('#FFF4DC', '营业执照（样例）', '名称：东桥食品批发有限公司', '法定代表人：王建国', '成立日期：2015年3月5日'),
  'id-front': card('#E3F1FF', '居民身份证（样例）', '姓名：王建国', '性别：男　民族：汉', '住址：湖南省长沙市芙蓉区'),
  'id-back': card('#E3F1FF', '居民身份证（样例）', '签发机关：长沙市公安局', '有效期限：2016.03.05-2036.03.05'),
  'shelf': card('#E9F8EE', '新品陈列示意图', '第一层：饮料', '第二层：零食', '第三层：粮油调味'),
  'portrait': `<svg xmlns="http://www.w3.org/2000/svg" width="200" height="200">
    <rect width="200" height="200" fill="#1A8BFF"/>
    <circle cx="100" cy="78" r="36" fill="#FFF"/>
    <path d="M28 200c0-44 32-70 72-70s72 26 72 70z" fill="#FFF"/>
  </svg>`,
  'bottle': product('#E3F1FF', '<path d="M84 24h32v26l16 26v92a10 10 0 0 1-10 10H78a10 10 0 0 1-10-10V76l16-26z" fill="#1A8BFF"/><path d="M68 96h64v44H68z" fill="#FFF"/>'),
  'bag': product('#FFF4DC', '<path d="M52 34h96l-8 18 8 114H52l8-114z" fill="#FAAD14"/><circle cx="100" cy="106" r="26" fill="#FFF"/>'),
  'carton': product('#E9F8EE', '<path d="M36 66h128v100H36z" fill="#52C41A"/><path d="M36 66l20-30h88l20 30z" fill="#7ED957"/><path d="M88 36h24v60H88z" fill="#FFF"/>'),
}

export type PictureName = keyof typeof pictures

import type { Session } from '../../system/session'
import { Hono } from 'hono'
import { answer, Refusal } from '../../kit/envelope'
import { requireLogin, requireTenant } from '../../system/session'
import { samplePage } from '../account/web'
import { isBoss } from './loans'
import { loanOf } from './loanSamples'

const PLAIN_PAGES = { application: '贷款申请', credit: '企业信用查询', enforcement: '执行信息查询' }

/** The page talks to the address that served it, whatever `baseURL` says: a link could name any host there. */
const AUTHORISATION = `<p id="terms"></p><button style="font: inherit; padding: 8px 24px">同意授权</button>
  <script>
    const query = new URLSearchParams(location.search)
    const { companyName, name } = JSON.parse(query.get('agreementQuery'))
    const terms = document.querySelector('#terms')
    terms.textContent = companyName + '（法人：' + name + '）同意金融公司查询其经营数据。'
    document.querySelector('button').onclick = async () => {
      const response = await fetch(location.pathname, { method: 'POST', headers: JSON.parse(query.get('headers')) })
      terms.textContent = (await response.json()).message || '授权成功'
    }
  </script>`

/** Stand in for the pages of the finance partner, and for the public lookup sites. */
export const loanPages = new Hono<Session>()
  .get('/mbiz/usermanual/handleDataAuthorization', c => c.html(samplePage('数据授权', AUTHORISATION)))
  // The page above sends the login headers that it finds in its own address.
  .post('/mbiz/usermanual/handleDataAuthorization', requireLogin, requireTenant, (c) => {
    if (!isBoss(c))
      throw new Refusal('只有老板可以授权')
    loanOf(c.var.tenant).hasDataAuth = true
    return answer(c)
  })
  .get('/mbiz/loan/:page{(application|credit|enforcement)}', c =>
    c.html(samplePage(PLAIN_PAGES[c.req.param('page') as keyof typeof PLAIN_PAGES], '<p>这里是样例页面，正式地址由部署方提供。</p>')))

import { describe, expect, it } from 'vitest'
import { escapeHtml, plainText, safeHtml } from './html'

/** What the platform's parser takes for a tag; it gives up on any other "<". */
const TAG = /<\/?[a-z][a-z0-9]*(?:\s+[a-z-]+(?:="[^"]*")?)*\s*\/?>/g

describe('safeHtml', () => {
  it.each([
    ['markup with its look', '<p style="color:red">库存<br/>不足</p>', '<p style="color:red;">库存<br />不足</p>'],
    ['a font by its code', '<p style="font:14px/1.5 tahoma,\\5b8b\\4f53">库存</p>', '<p style="font:14px/1.5 tahoma,\\5b8b\\4f53;">库存</p>'],
    ['a picture in a style', '<p style="background:url(data:image/png;base64,AAAA)">库存</p>', '<p style="background:url(data:image/png;base64,AAAA);">库存</p>'],
    ['a picture of the server', '<img src="//host/a.png" onerror="steal()">', '<img src="//host/a.png">'],
    ['a script address', '<img src="javascript:steal()"><a href="javascript:steal()">看</a>', '<img src><a>看</a>'],
    ['a script with its text', '前<script>steal()</script>后', '前后'],
    ['a style that leaves its place', '<div style="position:fixed;color:red">广告</div>', '<div style="color:red;">广告</div>'],
    ['a style behind a quote that seems to go on', '<td width="\\" height=" style=position:fixed x=">广告</td>', '<td width="" height="style=position:fixed x=">广告</td>'],
    ['a style behind a quote in another', '<p style=\'color:red"position:fixed;top:0\'>广告</p>', '<p style>广告</p>'],
    ['a style between brackets that are none', '<p style="color:\')(\';position:fixed;color:)">广告</p>', '<p style>广告</p>'],
    ['elements that only a phone would see', 'json://[{"name":"p"}]', ' json://[{"name":"p"}]'],
    ['a text from Word', '<p><![if !supportLists]>1.<![endif]><st1:date w:st="on">1月</st1:date><o:p>&nbsp;</o:p></p><?xml:namespace prefix="o" />', '<p>1.1月&nbsp;</p>'],
    ['an element that can\'t be shown', '<figure><iframe src="//x"></iframe>说明</figure>', '说明'],
    ['a lone sign', '库存<0', '库存&lt;0'],
    ['signs around a text', '数量<1 或 >9，字段<名称>', '数量&lt;1 或 &gt;9，字段&lt;名称&gt;'],
    ['a tag that never ends', '数量<b', '数量&lt;b'],
    ['a text that was escaped before', '&lt;0 &amp; 1', '&lt;0 &amp; 1'],
    ['nothing', null, ''],
  ])('keeps or mends %s', (_, html, safe) => {
    expect(safeHtml(html)).toBe(safe)
    expect(safeHtml(html).replace(TAG, '')).not.toContain('<')
  })
})

it('escapes a text so that nothing in it is markup', () => {
  expect(escapeHtml('A&B "超市" <b onclick=\'x\'>')).toBe('A&amp;B &quot;超市&quot; &lt;b onclick=&#39;x&#39;&gt;')
  expect(escapeHtml(null)).toBe('')
  expect(escapeHtml(0)).toBe('0')
})

it.each([
  ['<p>库存 &lt; 0，</p><p>请<b style="color:red">核对</b>&nbsp;A&amp;B</p>', '库存 < 0，请核对 A&B'],
  ['<script>steal()</script>数量<1 或 >9', '数量<1 或 >9'],
  ['写作 &amp;lt; 的符号', '写作 &lt; 的符号'],
  ['<table><tr><th>毛利</th><th>比例</th></tr><tr><td>10000</td><td>3%</td></tr></table>', '毛利 比例 10000 3%'],
])('reads %s as plain text', (html, text) => {
  expect(plainText(html)).toBe(text)
})

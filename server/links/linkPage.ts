import { html, raw } from 'hono/html'
import { readFile } from 'node:fs/promises'
import { encodeScene } from '../operator/programCodeRoutes'
import { type Accounts, SAMPLE_MOBILE } from '../users/accounts'
import { samplePeople, type SamplePerson } from '../users/samples/roles'
import { type Link, LINK_PAGE_PATH, subjects } from './links'

type Html = ReturnType<typeof html>

const stylesheets = ['../../src/styles/tokens.css', '../../src/styles/parts.css', './linkPage.css']
const readStyles = () => Promise.all(stylesheets.map((name) => readFile(new URL(name, import.meta.url), 'utf8')))

const linkRow = (to: string, content: Html) =>
  html`<li>
    <a class="cell" href="${to}"
      >${content}<svg class="ico s go" viewBox="0 0 24 24" aria-hidden="true"><path d="m9 5 7 7-7 7" /></svg
    ></a>
  </li>`

interface SignInOption {
  /** Phone number, or "nobody" to open the app signed out. */
  user: string
  avatar?: string
  role: string
  name: string | Html
  description: string
}
const signInRow = ({ user, avatar = '', role, name, description }: SignInOption) =>
  linkRow(
    `${LINK_PAGE_PATH}/as/${user}`,
    html`<span class="pic face">${avatar && html`<img src="${avatar}" alt="" />`}</span>
      <span class="fill">
        <span class="name"><span class="badge">${role}</span>${name}</span>
        <span class="meta">${description}</span>
      </span>`,
  )

const accountRow = (accounts: Accounts, { mobile, nickName, role, sampleData }: SamplePerson) =>
  signInRow({
    user: mobile,
    avatar: accounts.findOrCreateByMobile(mobile).avatar,
    role,
    name: html`${nickName} <i>${mobile}</i>`,
    description: sampleData,
  })

/** Returns a random phone number, which most likely has no account yet. */
const newMobile = () => `139${String(Math.floor(Math.random() * 1e8)).padStart(8, '0')}`

const appLink = ({ text, origin, route }: Link) =>
  linkRow(`/#/${route}`, html`<span class="fill">${text}</span><span class="meta">${origin}</span>`)

/** Picture of a mini program code. A tap opens the same page as scanning the code. */
function programCodeTile({ text, route, scene }: Link, creatorId: number) {
  const encodedScene = encodeScene(creatorId, scene ?? '')
  return html`<li>
    <a class="tile" href="/#/${route}?scene=${encodedScene}">
      <span class="pic"><img src="/pictures/code/${route}/${encodedScene}.svg" alt="" /></span>${text}
    </a>
  </li>`
}

function subjectSection({ title, links, simulatedSteps }: (typeof subjects)[number], creatorId: number) {
  const programCodes = links.filter(({ scene }) => scene)
  return html`<section class="sec">
    <h2 class="head">${title}</h2>
    <ul class="lined">
      ${links.filter(({ scene }) => !scene).map(appLink)}
    </ul>
    ${
      programCodes.length > 0 &&
      html`<ul class="program-codes">
        ${programCodes.map((it) => programCodeTile(it, creatorId))}
      </ul>`
    }
    ${
      simulatedSteps.length > 0 &&
      html`<h3 class="name">由示例服务器代劳</h3>
        <dl class="box">
          ${simulatedSteps.map(
            ({ what, how }) =>
              html`<dt>${what}</dt>
                <dd>${how}</dd>`,
          )}
        </dl>`
    }
  </section>`
}

/**
 * Start page of the stand-in server: sign-in as a sample user, and links to pages that can't be reached from within the
 * app. On wide screens, links open in a phone-sized frame next to them.
 */
export async function linkPage(accounts: Accounts) {
  // Each program code contains the id of the user who created it.
  const creatorId = accounts.findOrCreateByMobile(SAMPLE_MOBILE).id
  return html`<!doctype html>
    <html lang="zh-CN">
      <head>
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width, initial-scale=1" />
        <link rel="icon" href="/static/pages/images/gold/library_h.png" />
        <title>Varnolo 试用</title>
        <base />
        <style>
          ${raw((await readStyles()).join('\n'))}
        </style>
      </head>
      <body>
        <main>
          <header class="sec grooves">
            <h1 class="title">Varnolo 试用</h1>
            <p class="meta">数据都是示例，重启服务器就恢复原样。登录不设防，请只在自己的电脑上使用。</p>
          </header>
          <section class="sec">
            <h2 class="head">以谁的身份打开</h2>
            <ul class="lined">
              ${samplePeople.map((it) => accountRow(accounts, it))}
              ${signInRow({
                user: newMobile(),
                role: '新用户',
                name: '任何别的手机号',
                description: '还没有任何内容',
              })}
              ${signInRow({
                user: 'nobody',
                role: '访客',
                name: '未登录',
                description: '从登录页开始：验证码是手机号的后六位',
              })}
            </ul>
          </section>
          ${subjects.map((it) => subjectSection(it, creatorId))}
        </main>
        <iframe name="phone" title="应用" src="/" loading="lazy"></iframe>
        <script>
          const wideScreen = matchMedia('(min-width: 960px)')
          const updateLinkTarget = () =>
            (document.querySelector('base').target = wideScreen.matches ? 'phone' : '_self')
          wideScreen.addEventListener('change', updateLinkTarget)
          updateLinkTarget()
        </script>
      </body>
    </html>`
}

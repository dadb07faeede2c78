import { readdirSync, readFileSync } from 'node:fs'
import antfu from '@antfu/eslint-config'

/** From the lowest layer up; a layer imports from itself and from those below it. */
const LAYERS = [
  'platform',
  'common',
  'api',
  'store',
  'composables',
  'components/public',
  'components/business',
  'bills',
  'pages',
]

/** Tags that need no import: found by `vite.config.ts`, or the framework's own. Any other that isn't imported is drawn as nothing. */
const KNOWN_TAGS = '^(?:(?:biz|pub|uni)-.+|round-dot-icon|(?:checkbox|radio)(?:-group)?|cover-(?:image|view)|icon|movable-(?:area|view)|picker(?:-view(?:-column)?)?|rich-text|scroll-view|slider|swiper(?:-item)?|web-view)$'

const PAGE_STACK = ['navigateTo', 'redirectTo', 'reLaunch', 'switchTab', 'navigateBack']

function layerRule(layer, index) {
  const above = LAYERS.slice(index + 1)
  return {
    files: [`src/${layer}/**`],
    ignores: ['**/*.test.ts'],
    rules: {
      'no-restricted-imports': ['error', {
        patterns: above.map(name => ({
          group: [`@/${name}`, `@/${name}/**`, `**/../${name}/**`],
          message: `${layer} is below ${name}: let ${name} register or fill what ${layer} needs.`,
        })),
      }],
    },
  }
}

/** The folders of `src/bills`: each imports only those before it. Only `kinds` knows any type of bill. */
const BILL_FOLDERS = [
  'core',
  'lines',
  'settlement',
  'actions',
  'header',
  'list',
  'trade',
  'start',
  'choosing',
  'flavours',
  'taking',
  'line-editor',
  'chosen',
  'form',
  'settlement-page',
  'detail',
  'edit',
  'kinds',
]

function billFolderRule(folder, index) {
  const later = [...BILL_FOLDERS.slice(index + 1), 'pages'].join('|')
  return {
    files: [`src/bills/${folder}/**`],
    ignores: ['**/*.test.ts'],
    rules: {
      'no-restricted-imports': ['error', {
        patterns: [{
          regex: `^(?:@/|@/bills/|(?:\\.\\./)+)(?:${later})/`,
          message: `bills/${folder} imports only the folders before it: take a declaration, a slot, a gate or a road.`,
        }],
      }],
    },
  }
}

/** What types of bills have in common; every other folder of `kinds` is a type. */
const BILL_FAMILIES = ['selling', 'buying', 'stock', 'money']
const BILL_TYPES = readdirSync('src/bills/kinds').filter(name => !BILL_FAMILIES.includes(name))

const familyRule = {
  files: BILL_FAMILIES.map(name => `src/bills/kinds/${name}/**`),
  ignores: ['**/*.test.ts'],
  rules: {
    'no-restricted-imports': ['error', {
      patterns: [{
        regex: `^(?:@/pages/|(?:@/bills/kinds/|(?:\\.\\./)+)(?:${BILL_TYPES.join('|')})/)`,
        message: 'A family of bills knows none of its types: take a declaration.',
      }],
    }],
  },
}

/** The folders of `src/pages`. They share code through the layers below, and never import from each other. */
const AREAS = readdirSync('src/pages', { withFileTypes: true }).filter(entry => entry.isDirectory()).map(({ name }) => name)

function areaRule(area) {
  // A folder of the area itself may be called like another area.
  const own = [area, 'components', ...readdirSync(`src/pages/${area}`)]
  const others = AREAS.filter(name => !own.includes(name))
  return {
    files: [`src/pages/${area}/**`],
    rules: {
      'no-restricted-imports': ['error', {
        patterns: [{
          regex: `^@/pages/|^(?:\\.\\./)+(?:${others.join('|')})/`,
          message: 'What two areas need lives in a layer below the pages.',
        }],
      }],
    },
  }
}

/** The back end's folders, and then its areas, in the order in which they may build on each other. */
const BACK_END = ['kit', 'system', 'master', 'ledger', 'bills', 'areas', 'testing']
const BACK_END_AREAS = readFileSync('backend/app.ts', 'utf8').match(/const areas = \[([^\]]*)\]/)[1].match(/\w+/g)

function backEndRule(folder, later) {
  return {
    files: [`backend/${folder}/**`],
    ignores: ['**/*.test.ts'],
    rules: {
      'no-restricted-imports': ['error', {
        patterns: [{
          regex: `^(?:\\.\\./)+(?:${[...later, 'app'].join('|')})(?:/|$)`,
          message: `${folder} comes first: let the later folder register or amend what is needed.`,
        }],
      }],
    },
  }
}

function forbidUni(...properties) {
  return properties.map(([property, message]) => ({ object: 'uni', property, message }))
}

const noModal = ['showModal', 'The app has its own dialog: showModal of common/utils/plugin.']
const noBus = ['$on', '$once', '$off', '$emit'].map(name => [name, 'A page is answered through useHandOver. News for any number of pages has its name in common/utils/news.'])
const noStack = PAGE_STACK.map(name => [name, 'Pages are opened and closed through common/utils/navigation, one after another.'])

export default antfu(
  {
    vue: true,
    typescript: true,
    ignores: ['dist', 'src/components.d.ts', 'src/static', 'src/hybrid', '**/*.md', 'package.json'],
    rules: {
      'no-console': ['error', { allow: ['warn', 'error'] }],
      'vue/no-undef-components': ['error', { ignorePatterns: [KNOWN_TAGS] }],
      'vue/no-v-html': 'error',
      'vue/no-v-text-v-html-on-component': 'off',
      'vue/component-name-in-template-casing': ['error', 'kebab-case', { registeredComponentsOnly: false }],
      'vue/custom-event-name-casing': 'off',
      'no-restricted-properties': ['error', ...forbidUni(noModal, ...noStack, ...noBus)],
      'ts/no-explicit-any': 'error',
      'unused-imports/no-unused-vars': ['error', { args: 'after-used', ignoreRestSiblings: true }],
    },
  },
  ...LAYERS.map(layerRule),
  ...BILL_FOLDERS.map(billFolderRule),
  familyRule,
  ...AREAS.map(areaRule),
  ...BACK_END.slice(0, -1).map((folder, index) => backEndRule(folder, BACK_END.slice(index + 1))),
  ...BACK_END_AREAS.map((area, index) => backEndRule(`areas/${area}`, [...BACK_END_AREAS.slice(index + 1), 'testing'])),
  {
    files: ['src/**/*.{ts,vue}'],
    ignores: ['src/platform/page-load.ts', 'src/platform/reach-bottom.ts'],
    rules: {
      'ts/no-restricted-imports': ['error', {
        paths: [{
          name: '@dcloudio/uni-app',
          importNames: ['onLoad'],
          message: 'On phones its parameters arrive encoded: onLoad of platform/page-load.',
        }, {
          name: '@dcloudio/uni-app',
          importNames: ['onReachBottom'],
          message: 'It overlooks an end that comes soon after another: onReachBottom of platform/reach-bottom.',
        }],
      }],
    },
  },
  {
    files: ['src/**/*.{ts,vue}'],
    ignores: ['**/*.test.ts', 'src/composables/{useWrite,write}.ts'],
    rules: {
      'no-restricted-syntax': [
        'error',
        'TSEnumDeclaration[const=true]',
        'TSExportAssignment',
        ...[
          'CallExpression[callee.name=/^(?:hear|useNews)$/] > Literal[value="onConfirm"]',
          'ImportSpecifier[imported.name="holdMessage"]',
        ].map(selector => ({ selector, message: 'Only useWrite repeats a write, or finds out what became of it.' })),
      ],
    },
  },
  {
    files: ['src/**/*.vue'],
    ignores: ['src/components/public/swipe-rows/swipe-item.vue', 'src/pages/components/uni/**'],
    rules: {
      'vue/no-restricted-html-elements': ['error', {
        element: 'uni-swipe-action-item',
        message: 'A second tap would act on the next row: swipe-item of components/public/swipe-rows.',
      }],
    },
  },
  {
    files: ['src/main.ts'],
    rules: { 'perfectionist/sort-imports': 'off' },
  },
  {
    files: ['src/common/utils/navigation.ts'],
    rules: { 'no-restricted-properties': ['error', ...forbidUni(noModal, ...noBus)] },
  },
  {
    // Events between the number keyboard and an input have the input's random key in their names, so `news.ts` can't list them.
    files: ['src/common/utils/news.ts', 'src/composables/useHandOver.ts', '**/pub-digital-input.vue', '**/digital-keyboard.vue', '**/*.test.ts'],
    rules: { 'no-restricted-properties': ['error', ...forbidUni(noModal, ...noStack)] },
  },
  {
    files: ['src/common/utils/plugin.ts'],
    rules: { 'no-restricted-properties': ['error', ...forbidUni(...noStack, ...noBus)] },
  },
  {
    files: ['scripts/**', 'backend/**', 'tests/**', 'bench/**'],
    rules: {
      'no-console': 'off',
      'no-restricted-properties': 'off',
      'antfu/no-top-level-await': 'off',
      'node/prefer-global/process': 'off',
    },
  },
  {
    files: ['vite.config.ts'],
    rules: { 'node/prefer-global/process': 'off' },
  },
)

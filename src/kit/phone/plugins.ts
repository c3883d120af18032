import type { Component } from 'vue'

interface Plugin {
  title: string
  load: () => Promise<{ default: Component }>
}

/** Stand-ins for pages that WeChat or the phone provides, by the path with which the app opens them. */
export const plugins: Record<string, Plugin | undefined> = {
  'plugin-private://live-player-plugin/room': { title: '直播', load: () => import('./LivePlayer.vue') },
  'plugin-private://place-picker/index': { title: '选择地点', load: () => import('./PlacePicker.vue') },
  'plugin-private://code-scanner/index': { title: '扫一扫', load: () => import('./CodeScanner.vue') },
  'plugin://routePlan/index': { title: '路线规划', load: () => import('./RoutePlan.vue') },
}

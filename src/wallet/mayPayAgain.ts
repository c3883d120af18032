import { ask } from '@/kit/dialogs'

/** Before somebody pays once more while nobody knows whether the payment before has come. */
export const mayPayAgain = (isUnsure: boolean, matter: '充值' | '购买'): boolean | Promise<boolean> =>
  !isUnsure ||
  ask({
    title: '提示',
    content: `上一笔${matter}的付款结果还在确认中。如果您已付款，请勿重复${matter}。`,
    cancelText: '再等等',
    confirmText: `继续${matter}`,
  })

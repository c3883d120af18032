import { CardBindState, RealNameState } from '../../../src/types/withdrawal'
import { timeInDays } from '../../time'
import type { World } from '../../world'
import { createWithdrawal, completeWithdrawal, refuseWithdrawal } from '../withdrawalSteps'

/** Adds the promoter's bank account and one withdrawal in each state: paid, refused and in review. */
export function addSampleWithdrawals(world: World) {
  const { id: user } = world.accounts.ableToSignIn().find(({ isDistriUser }) => isDistriUser === 2)!
  const { realName, cardNo } = world.profiles.get(user)!
  world.settlementAccounts.set(user, {
    legalCertName: realName,
    legalCertId: cardNo,
    legalCertIdExpires: '2039-05-20',
    cardName: realName,
    bankCode: '03080000',
    cardNo: '6225882136906402',
    bankUrl: '/pictures/static/paper/bank.png',
    legalMp: '13800000005',
    fileJson: JSON.stringify({
      legalPersonidPositivePic: '/pictures/static/paper/id_front.png',
      egalPersonidOppositePic: '/pictures/static/paper/id_back.png',
    }),
    channelList: [{ state: RealNameState.confirmed, settlementState: CardBindState.bound }],
  })
  completeWithdrawal(world, createWithdrawal(world, user, 20_00, timeInDays(-16.4)).id)
  const refused = createWithdrawal(world, user, 15_44, timeInDays(-9.2))
  refuseWithdrawal(world, refused.id, '收款银行退回，请核对银行卡状态后重试', timeInDays(-8.9))
  createWithdrawal(world, user, 10_00, timeInDays(-0.6))
}

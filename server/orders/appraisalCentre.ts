/** Recipient of records that are appraised on their way from the seller to the buyer. */
export const appraisalCentre = {
  name: '唱片鉴定中心',
  phone: '021-0000-0600',
  address: '上海市静安区示例路 600 号 3 楼 唱片鉴定中心',
}

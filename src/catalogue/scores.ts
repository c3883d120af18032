/** An average with one decimal; what nobody has rated yet counts as full marks. */
export const scoreText = (score?: number) => (Number(score) || 10).toFixed(1)

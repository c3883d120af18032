/** Average score with one decimal; 10.0 while there are no ratings. */
export const scoreText = (score?: number) => (Number(score) || 10).toFixed(1)

import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import TenStarsInput from './TenStarsInput.vue'

/** Mounts ten stars of 30 px each, starting at x = 20. */
function mountStars(score = 3, width = 300) {
  const slider = mount(TenStarsInput, {
    props: {
      label: '评分',
      modelValue: score,
      'onUpdate:modelValue': (modelValue: number) => slider.setProps({ modelValue }),
    },
  })
  vi.spyOn(slider.element, 'getBoundingClientRect').mockReturnValue(new DOMRect(20, 0, width, 40))
  return slider
}

test.each([
  ['the left half of the first star', 21, 0.5],
  ['the left edge of the second star', 50, 1.5],
  ['the exact middle of the fifth star', 155, 4.5],
  ['the point just right of the middle of the fifth star', 156, 5],
  ['the right half of the last star', 319, 10],
])('sets the matching score for a tap on %s', async (_, clientX, score) => {
  const slider = mountStars()
  await slider.trigger('click', { clientX })
  expect(slider.props('modelValue')).toBe(score)
})

test('keeps the score while the stars have no width', async () => {
  const slider = mountStars(3, 0)
  await slider.trigger('click', { clientX: 100 })
  expect(slider.props('modelValue')).toBe(3)
})

test('changes the score while a finger slides, even beyond the first and last star, but ignores small movements', async () => {
  const slider = mountStars()
  await slider.trigger('pointerdown', { clientX: 200, buttons: 1 })
  await slider.trigger('pointermove', { clientX: 205, buttons: 1 })
  expect(slider.props('modelValue')).toBe(3)
  const scores: unknown[] = []
  for (const clientX of [225, 400, 200, -50]) {
    await slider.trigger('pointermove', { clientX, buttons: 1 })
    scores.push(slider.props('modelValue'))
  }
  expect(scores).toEqual([7, 10, 6.5, 0.5])
})

test('arrow keys change the score by half a star, within the scale; "Home" selects the lowest score', async () => {
  const slider = mountStars(9.5)
  const scores: unknown[] = []
  for (const key of ['ArrowRight', 'ArrowRight', 'ArrowLeft', 'Home', 'ArrowDown', 'Tab']) {
    await slider.trigger('keydown', { key })
    scores.push(slider.props('modelValue'))
  }
  expect(scores).toEqual([10, 10, 9.5, 0.5, 0.5, 0.5])
})

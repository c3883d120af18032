import { MessageKind, type DiseaseChip, type OnlineDoctor } from '../../src/types/pharmacy'

/** Message that the app sends when the buyer opens the chat. It is never displayed. */
export const REFRESH_MESSAGE = '__refresh__'

export const doctor: OnlineDoctor = {
  id: 9,
  uuid: 'doctor-9',
  name: '顾闻溪',
  img: '/pictures/static/doctor.png',
  depart: '耳鼻喉科',
  title: '主治医师',
  goodAt: '耳鸣、听力下降、过敏性鼻炎的诊治与随访',
}

export const diseases: DiseaseChip[] = ['耳鸣', '听力下降', '过敏性鼻炎', '眩晕', '中耳炎', '失眠'].map(
  (name, index) => ({
    id: index + 1,
    name,
  }),
)

/** Messages that the doctor sends at the start of each consultation. */
export const doctorMessages = [
  { type: MessageKind.text, payload: { text: '您好，耳鸣一般在什么时候比较明显？' } },
  {
    type: MessageKind.picture,
    payload: {
      imageInfoArray: [{ url: '/pictures/photo/corner-9.svg' }, { url: '/pictures/photo/corner-9.svg' }],
    },
  },
  { type: MessageKind.voice, payload: { url: '/partner/messaging/voice.wav' } },
  { type: MessageKind.text, payload: { text: '听唱片时把音量调低一些，每听一小时休息十分钟。' } },
]

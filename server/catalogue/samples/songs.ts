import type { Song } from '../../../src/types/catalogue'
import type { Dice } from '../../dice'

/** Song names by language, each with an optional English name after "/". */
const songNames: Record<string, string> = {
  普通话:
    '窗台上的盐/Salt on the Sill、雨伞留给你、二手自行车、你走后的第三个星期天/The Third Sunday、热水壶、南方来信/Letter from the South、没有电梯的六楼、把灯关小一点/Dim the Light、路过你家楼下、剩下的半包饼干、慢车站台、天气预报说/The Forecast Said、旧毛衣、星期二的海/Tuesday Sea、小声、借过、等信号的人、晾在阳台上的歌、我们都没带钥匙/Neither of Us Had the Key、下一场雪、停电的晚上/Blackout、候车室、门牌号码、冰箱贴、远房亲戚、最后一排/Last Row、白日焰火厂、云的影子经过麦田、迟到的人先说话、明天见',
  闽南话:
    '港口的风、阿母的缝衫车、雨落在厝瓦、暗暝的车站、毋通回头、月光巷、咸咸的批信、渡船头、灯火一盏、你若转来、天欲光、旧年的春花',
  粤语: '天台上的衫、夜归人、留座、半边伞、隔岸灯火、慢慢行、街角糖水铺、未接来电、落雨收衫、靠右企、旧唱片骑楼、天光前',
  四川话:
    '茶馆第三桌、麻将声声慢、伞在门背后、开水烫手、巷子深、二两面、锣鼓歇一歇、摆个龙门阵、灯泡又闪了、隔壁的隔壁、收摊、慢走不送',
  英语: 'Low Tide、The Kettle and the Phone、Half a Mile of Rain、Borrowed Coat、Nobody Waves from Trains、Paper Keys、Left on Maple、Second-Hand Sunday、A Letter Addressed to Smoke、Porch Light、Small Change、The Year We Sold the Piano、Window Seat、Cold Coffee Waltz、Blisters、Slow Dissolve、What the Dog Heard、Ferry Bell、Almost October、Stairwell、Bad Umbrella、Good Morning, Stranger、Tin Roof、Everybody’s Aunt、The Long Way Round、Last Orders、Unsigned、Salt Road',
  日语: '改札口/Ticket Gate、夕立のあと/After the Shower、窓際の席、水色の電話/Pale Blue Telephone、海沿いの団地、忘れ物、坂道のラジオ/Radio on the Slope、八月のブラインド、信号待ち、遠い花火/Distant Fireworks、夜風、灯りを消して、うそつきな天気予報、また明日',
  韩语: '파란 우산/Blue Umbrella、첫차、골목 끝의 불빛/Light at the End of the Alley、미지근한 커피、옥상、너의 정류장/Your Stop、오래된 스웨터、비 오는 화요일/Rainy Tuesday、답장、밤 산책、조용한 인사',
  法语: 'La Valise、Place des Absents、Sous la verrière、Trois gouttes、Le Dernier Tramway、Mademoiselle Personne、Rue sans numéro、La Chaise vide、Un peu de sel、Chanson pour un parapluie、Les Gants gris、À demain peut-être',
  葡萄牙语:
    'Vento de Março、A Rede e o Lenço、Rua da Espera、Sal nos Olhos、Barco sem Nome、Candeia、Maré Baixa、Carta Molhada、O Último Degrau',
  意大利语:
    'Chiave 407、Buonanotte al portiere、Il Terzo Piano、Colazione mancata、Non disturbare、La Hall、Scale di servizio、Doppia piccola、Partenza alle sei',
  蒙古语: '北坡/North Slope、饮马/Watering Horses、风从背后来、冬牧场/Winter Pasture',
  藏语: '转场的路、雪山脚下的教室、酥油灯、数羊、经幡与电线、第一个弯',
  上海话: '晒被头、弄堂口、阿婆的竹篮、腌笃鲜、落雨了、乘风凉、煤球炉、过街楼',
  其他语言: 'Fyrsta ljós、Undir ísnum、Vindur、Langt norður、Kyrrð、Síðasti geislinn、Öldur',
  其他中国方言: '开市、卖船桨的人、走调的二胡、收摊的锣',
  纯音乐:
    '序/Prelude、细雨/Drizzle、二楼的灯/Light on the Second Floor、午后/Afternoon、过桥/Crossing、潮湿的木头/Damp Wood、缓步/Walking Slowly、无人站台/Empty Platform、回廊/Corridor、风铃/Wind Chime、雾中行船/Boat in Fog、练习/Exercise、夜航/Night Flight、余音/Afterglow',
}

const durationText = (seconds: number) => `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`

/**
 * Returns `count` songs with a total length of `minutes`: those in `ownSongs`, and if these are too few, others in the
 * album's languages.
 */
export function songsOf(dice: Dice, languages: string[], count: number, minutes: number, ownSongs: string[]): Song[] {
  const otherSongs = languages
    .flatMap((language) => songNames[language]?.split('、') ?? [])
    .filter((name) => !ownSongs.includes(name))
  const [first, ...others] = [...ownSongs, ...dice.pickMany(otherSongs, count - ownSongs.length)]
  const songs = ownSongs.length >= count ? ownSongs : [first!, ...dice.pickMany(others, others.length)]
  const shares = songs.map(() => 0.7 + dice.next() * 0.6)
  const shareTotal = shares.reduce((sum, share) => sum + share, 0)
  return songs.map((song, index) => {
    const [value1, english] = song.split('/')
    const seconds = Math.round((minutes * 60 * shares[index]!) / shareTotal)
    return { value0: String(index + 1), value1, value2: durationText(seconds), ...(english && { value4: english }) }
  })
}

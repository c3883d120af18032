import type { DictEntry, DictType } from '../../src/types/catalogue'

/** First years of the decades, latest first. Includes next year's decade, for records announced in advance. */
const decades: number[] = []
for (let decade = 1960; decade <= new Date().getFullYear() + 1; decade += 10) decades.unshift(decade)

/**
 * Dictionary items as text: separated by "、", each with an optional English name or description after the first "/".
 * "*" marks recommended items. Ids depend on the positions of the dictionary and the item, so add new ones only at the
 * end.
 */
const itemTexts: Record<Exclude<DictType, 'music_style' | 'record_quantity_unit'>, string> = {
  music_type:
    '流行/Pop、摇滚/Rock、民谣/Folk、爵士/Jazz、古典/Classical、电子/Electronic、R&B/Rhythm & Blues、灵魂与放克/Soul & Funk、嘻哈/Hip-Hop、乡村/Country、布鲁斯/Blues、世界音乐/World、民族与戏曲/Traditional、原声与配乐/Soundtrack、金属/Metal、雷鬼/Reggae',
  recording_languages:
    '普通话/Mandarin*、闽南话/Hokkien*、粤语/Cantonese*、英语/English*、日语/Japanese*、韩语/Korean*、法语/French*、纯音乐/Instrumental*、客家话/Hakka、上海话/Shanghainese、四川话/Sichuanese、藏语/Tibetan、蒙古语/Mongolian、维吾尔语/Uyghur、西班牙语/Spanish、葡萄牙语/Portuguese、意大利语/Italian、德语/German、俄语/Russian、泰语/Thai、越南语/Vietnamese、其他中国方言/Other Chinese Dialects、其他语言/Other Languages',
  language_other:
    '普通话/Mandarin、粤语/Cantonese、英语/English、日语/Japanese、韩语/Korean、法语/French、纯音乐/Instrumental、其他语言/Other Languages',
  nationality:
    '中国大陆/Mainland China*、中国香港/Hong Kong, China*、中国台湾/Taiwan, China*、中国澳门/Macao, China*、日本/Japan*、韩国/South Korea*、美国/United States*、英国/United Kingdom*、法国/France*、德国/Germany*、加拿大/Canada、意大利/Italy、西班牙/Spain、葡萄牙/Portugal、荷兰/Netherlands、比利时/Belgium、瑞士/Switzerland、奥地利/Austria、瑞典/Sweden、挪威/Norway、丹麦/Denmark、芬兰/Finland、冰岛/Iceland、爱尔兰/Ireland、波兰/Poland、俄罗斯/Russia、新加坡/Singapore、马来西亚/Malaysia、泰国/Thailand、印度/India、巴西/Brazil、阿根廷/Argentina、古巴/Cuba、牙买加/Jamaica、马里/Mali、南非/South Africa、澳大利亚/Australia、新西兰/New Zealand',
  album_properties:
    '黑胶唱片LP/Vinyl LP、黑胶EP/Vinyl EP、黑胶单曲/Vinyl Single、黑胶套装/Vinyl Box Set、CD唱片/CD、SACD唱片/SACD、盒式磁带/Cassette、数字专辑/Digital Album',
  record_category: '专辑/Album、EP与单曲/EP & Single、现场录音/Live、精选集/Compilation、原声带/Soundtrack',
  // The version form recognizes official releases by the name "正式发行".
  officially_issued: '正式发行/Official、非正式录音/Unofficial、宣传样片/Promotional Copy、试听白标/White Label',
  record_years: [...decades.map((it) => `${it}年代/${it}s`), '1950年代及更早/1950s and earlier'].join('、'),
  sex: '男/Male、女/Female、组合/Group、其他/Other',
  social_media: '微博/Weibo、微信公众号/WeChat、小红书/RED、抖音/Douyin、哔哩哔哩/Bilibili、其他平台/Other',
  format_label:
    '180克重盘/180g、限量版/Limited Edition、首版/First Pressing、再版/Reissue、重新母带处理/Remastered、彩胶/Coloured Vinyl、图案胶/Picture Disc、双碟装/Gatefold、签名版/Signed、编号版/Numbered、单声道/Mono、立体声/Stereo、半速刻片/Half-Speed Mastered、唱片节特别版/Record Fair Edition、附歌词本/Lyric Booklet、附海报/Poster',
  vinyl_record_size: '7英寸/7"、10英寸/10"、12英寸/12"',
  vinyl_record_speed: '33⅓转/33⅓ RPM、45转/45 RPM、78转/78 RPM',
  channels: '立体声/Stereo、单声道/Mono、四声道/Quadraphonic、环绕声/Surround',
  record_library_label:
    '签名/Signed、未拆封/Sealed、首版/First Pressing、绝版/Out of Print、编号版/Numbered、带侧标/With Obi、附海报/With Poster',
  product_label: '限量/Limited、手工/Handmade、官方周边/Official Merch、演出纪念/Tour Item、二手/Pre-owned',
  record_score: 'M/全新未拆、NM/近乎全新、VG+/很好、VG/良好、G+/尚可、G/一般、P/品相差',
  loose_score: 'M/全新未拆、NM/近乎全新、VG+/轻微使用痕迹、VG/有磨损、G+/明显磨损、G/破损或修补、无封套/没有封套',
  deep_exploration:
    '唱片背后的故事、厂牌巡礼、录音室手记、封面设计、版本比较、器材与保养、城市与唱片店、音乐人访谈、黑胶工艺、声音档案、歌词细读、收藏方法',
  feedback_type: '功能建议、内容纠错、新增风格或分类、订单与售后、账号问题、其他',
  report_type: '垃圾广告、辱骂攻击、虚假信息、侵犯版权、色情低俗、泄露隐私、其他',
}

/** Items of `music_style`, by the genre in `music_type`. */
const styleTextsByGenre: Record<string, string> = {
  流行: '华语流行/Mandopop、粤语流行/Cantopop、城市流行/City Pop、室内流行/Chamber Pop、独立流行/Indie Pop、合成器流行/Synth-Pop、梦幻流行/Dream Pop、香颂/Chanson、抒情/Ballad、卧室流行/Bedroom Pop、巴洛克流行/Baroque Pop',
  摇滚: '独立摇滚/Indie Rock、后摇滚/Post-Rock、民谣摇滚/Folk Rock、迷幻摇滚/Psychedelic Rock、车库摇滚/Garage Rock、朋克/Punk、后朋克/Post-Punk、前卫摇滚/Progressive Rock、盯鞋/Shoegaze、另类摇滚/Alternative Rock、冲浪摇滚/Surf Rock',
  民谣: '独立民谣/Indie Folk、城市民谣/Urban Folk、校园民谣/Campus Folk、传统民谣/Traditional Folk、民谣弹唱/Singer-Songwriter、迷幻民谣/Psychedelic Folk',
  爵士: '冷爵士/Cool Jazz、融合爵士/Jazz Fusion、硬波普/Hard Bop、自由爵士/Free Jazz、波萨诺瓦/Bossa Nova、人声爵士/Vocal Jazz、摇摆乐/Swing、精神爵士/Spiritual Jazz',
  古典: '钢琴独奏/Solo Piano、室内乐/Chamber Music、交响乐/Symphony、协奏曲/Concerto、艺术歌曲/Art Song、合唱/Choral、极简主义/Minimalism、现代古典/Modern Classical',
  电子: '氛围/Ambient、浩室/House、科技舞曲/Techno、迪斯科/Disco、低保真/Lo-Fi、缓拍/Downtempo、合成器浪潮/Synthwave、实验电子/Experimental、鼓打贝斯/Drum & Bass',
  'R&B': '当代R&B/Contemporary R&B、新灵魂/Neo Soul、另类R&B/Alternative R&B、慢板/Slow Jam',
  灵魂与放克: '灵魂/Soul、放克/Funk、福音/Gospel、迪斯科放克/Disco Funk',
  嘻哈: '爵士说唱/Jazz Rap、意识说唱/Conscious Hip-Hop、器乐嘻哈/Instrumental Hip-Hop、方言说唱/Dialect Rap',
  乡村: '另类乡村/Alt-Country、蓝草/Bluegrass、乡村摇滚/Country Rock、美式根源/Americana',
  布鲁斯: '三角洲布鲁斯/Delta Blues、电声布鲁斯/Electric Blues、布鲁斯摇滚/Blues Rock',
  世界音乐: '非洲节拍/Afrobeat、弗拉门戈/Flamenco、法多/Fado、探戈/Tango、凯尔特/Celtic、沙漠布鲁斯/Desert Blues',
  民族与戏曲:
    '江南丝竹/Silk & Bamboo、古琴/Guqin、琵琶/Pipa、昆曲/Kunqu、南音/Nanguan、长调/Long Song、说书/Storytelling',
  原声与配乐: '电影配乐/Film Score、电视剧配乐/TV Score、动画配乐/Anime Score、游戏配乐/Game Score、舞台剧/Stage',
  金属: '重金属/Heavy Metal、厄运金属/Doom Metal、后金属/Post-Metal、民谣金属/Folk Metal',
  雷鬼: '根源雷鬼/Roots Reggae、回响/Dub、斯卡/Ska、慢摇雷鬼/Rocksteady',
}

/** Items of `record_quantity_unit`, by the format in `album_properties`. */
const unitsByFormat: Record<string, string> = {
  黑胶唱片LP: 'LP',
  黑胶EP: 'EP',
  黑胶单曲: '单曲',
  黑胶套装: '套',
  CD唱片: 'CD',
  SACD唱片: 'SACD',
  盒式磁带: '盒',
  数字专辑: '文件',
}

function parseItems(list: string, firstId: number, extraFields?: Partial<DictEntry>): DictEntry[] {
  return list.split('、').map((item, index) => {
    const [dictName = '', ...rest] = item.replace('*', '').split('/')
    const id = firstId + index
    return {
      id,
      dictName,
      dictValue: String(index + 1),
      remark: rest.join('/'),
      isRecommend: item.endsWith('*') ? 1 : 0,
      ...extraFields,
    }
  })
}

function parseItemsByParent(parents: DictEntry[], textsByParent: Record<string, string>, firstId: number): DictEntry[] {
  return parents.flatMap(({ id, dictName }, index) =>
    parseItems(textsByParent[dictName] ?? '', firstId + index * 50, { parentId: id }),
  )
}

function createDictionaries(): Record<DictType, DictEntry[]> {
  const entriesByType = Object.entries(itemTexts).map(([type, list], index) => [
    type,
    parseItems(list, 1000 + index * 100),
  ])
  const dictionariesByType = Object.fromEntries(entriesByType) as Record<DictType, DictEntry[]>
  // These values are article types (2 to 13); type 1 is the release calendar.
  for (const entry of dictionariesByType.deep_exploration) entry.dictValue = String(Number(entry.dictValue) + 1)
  for (const entry of dictionariesByType.social_media) entry.imgUrl = `/pictures/medium/${entry.id}.svg`
  dictionariesByType.music_style = parseItemsByParent(dictionariesByType.music_type, styleTextsByGenre, 10_000)
  dictionariesByType.record_quantity_unit = parseItemsByParent(
    dictionariesByType.album_properties,
    unitsByFormat,
    20_000,
  )
  return dictionariesByType
}

export const dictionaries = createDictionaries()

/**
 * Returns the item with this name. Throws if there is none, so that a typo in the samples stops the server at startup.
 */
export function dictItem(type: DictType, name: string): DictEntry {
  const item = dictionaries[type].find((it) => it.dictName === name)
  if (!item) throw new Error(`No "${name}" in the dictionary ${type}`)
  return item
}

/** Catalogue entries store the items of these dictionaries with `dictValue` and `remark`. */
const TYPES_STORED_IN_FULL = new Set<DictType>(['music_type', 'music_style', 'format_label'])

/** Returns the items with these names (joined by "、"), in the form in which catalogue entries store them. */
export function dictItems(type: DictType, names: string) {
  return names
    .split('、')
    .filter(Boolean)
    .map((name) => {
      const { id, dictName, dictValue, remark } = dictItem(type, name)
      return TYPES_STORED_IN_FULL.has(type) ? { id, dictName, dictValue, remark } : { id, dictName }
    })
}

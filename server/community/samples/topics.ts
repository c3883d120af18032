const posters = ['turntable', 'haul', 'sky', 'shelf', 'crates', 'corner', 'cafe', 'floor']

/** "title｜subtitle", one topic per line. Topics without a subtitle have no picture either. */
export const topicTexts = `
今天放的唱片｜一天一张，不用写很长
你买的第一张黑胶是什么｜哪怕现在已经不好意思承认
下雨天该放哪一面｜雨声算不算一件乐器
值得为封套买单的唱片｜买椟还珠俱乐部
搬家时怎么打包两百张唱片｜腰也是收藏的一部分
修好的唱机｜从外公的阁楼到你的客厅
一座城市一家唱片店｜写下地址，也写下老板的脾气
同一张唱片的三个版本｜耳朵说了算，秤也说了算
二手唱片里夹着的东西｜信、车票、干花和一张欠条
和唱片有关的失误｜静电、猫、热可可
带侧标的日子
彩胶到底好不好听｜先投票，再吵架
现场买回来的唱片
给新手的第一台唱机｜预算写清楚，大家帮你省钱
家里人怎么看你的唱片
R&B｜慢一点，再慢一点
一个特别特别长的话题名称用来看看手机屏幕上能不能放得下
只听B面`
  .trim()
  .split('\n')
  .map((line, index) => {
    const [title = '', subtitle] = line.split('｜')
    return { title, subtitle, posterUrl: subtitle && `/pictures/photo/${posters[index % posters.length]}-${index}.svg` }
  })

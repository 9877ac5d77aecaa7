// What games are made for, large, by the names of the icons in lists.
export const apart = 'pictures';
export const icons = `phone phone, handheld handheld, vr goggles, cartridge cartridge, home1 home_1, home2 home_2, plugin mini_games, html5 web, computer pc,
  bianxie portable, zhangji home_own, pc laptop`.replace(/(\w+) (\w+)/g, 'zhuji_$1 $2 128');

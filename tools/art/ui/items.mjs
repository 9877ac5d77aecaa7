// What lies in the bag, a picture for each item: "chest" in a table is "#items/chest". Small ones (tiny_) stand beside what a shop takes as money.
import { colour, disc, emoji, fade, image, path, rect, star, text, token, tones } from '../kit.mjs';

const goods = `chaopiao_1 1fa99, jintiao 1f48e, letter 1f48c, exp 1f31f, shujudian 1f4be, yanfadian 1f52c, medal 1f3c5, useless_facts 1f4da, shenqi_yaoshui 1f9ea, notes 1f4d3,
  regret_pill 1f48a, genius 1f4a1, dashizhihun 1f9de, poster 1f5bc-fe0f, figurine 1fa86, mint 1f36c, iced_coffee 1f9cb, shengchan_quqi 1f36a,
  shengchan_hanbao 1f354, yuangong_pisa 1f355, shengchan_mianfen 1f33e, shengchan_shenqiyaofen 2728, shengchan_chaopiao 1f4b5, travel_voucher 2708-fe0f,
  copy_disc 1f4bf, popping_candy 1f36d, scented_candle 1f56f-fe0f, dried_fish 1f41f, glowing_stone 1f52e, trumpet 1f4e2, brick 1f9f1, glass 1fa9f, cement 1faa3,
  fibre 1f50c, foam 1f9fd, star_lamp 1f3ee, pack_opening 1f381, pack_materials 1f9f0, pack_season_1 1f9e7, pack_season_2 1f371, pack_season_3 1f368,
  pack_season_4 1f96e, pack_season_5 1f9e6, game_comm 1f3ae, zhuji_phone 1f4f1, zhuji_vr 1f97d, zhuji_cartridge 1f4fc, zhuji_plugin 1f9e9, zhuji_html5 1f310,
  zhuji_computer 1f5a5-fe0f, zhuji_bianxie 1f4df, zhuji_pc 1f4bb`;
const animals = `mao 1f431, gou 1f436, gezi 1f54a-fe0f, panda 1f43c, bunny 1f430, frog 1f438,
  dragon 1f432, robot 1f916, snowman 26c4, alien 1f47d, wizard 1f9d9, pirate 1f99c`;

const shadow = '#1d0f0640', silver = ['#ffffff', '#b9c3d6', '#5d6a85'], bronze = ['#ffc894', '#c5763a', '#6f3711'], rainbow = ['#ff9ad5', '#62b4ff', '#5a3fa8'];
const each = (list, draw) => list.map(draw).join('');

// ---- Boxes and money ----
const chest = quality => () => {                             // its metal tells how good it is
  const metal = fade('#fff7d8', colour.quality[quality]), edge = '#6b3d17', strap = (x, y, w, h) => rect(x, y, w, h, 2, metal, edge, 1.5);
  return rect(6, 12, 52, 44, 7, shadow) + rect(5, 27, 54, 28, 6, fade('#c98645', '#955322'), edge) +
    path('M5,28 V21 q0,-13 14,-13 h26 q14,0 14,13 v7z', fade('#e6a962', '#b8712f'), edge) + strap(12, 9, 7, 45) + strap(45, 9, 7, 45) + strap(5, 25, 54, 6) +
    rect(25, 22, 14, 15, 4, metal, edge, 2) + disc(32, 29, 2.4, edge);
};
const coin = (code, [top, low, edge]) => async () => disc(32, 33.5, 29.5, edge) + disc(32, 31.5, 29, fade(top, low), edge, 2) + disc(32, 31.5, 23, '#ffffff55') +
  image(await emoji(code), 12, 11, 40);
const cap = ([top, low, edge]) => () => each([...Array(21).keys()], i => disc(32 + Math.sin(i * 0.2992) * 25.6, 32 - Math.cos(i * 0.2992) * 25.6, 4.8, low, edge, 1.3)) +
  disc(32, 32, 25.6, fade(top, low)) + disc(32, 32, 18.5, 'none', '#ffffff80', 2.5) + star(32, 32, 1.33);
const talent = (code, quality) => async () => token(0, 0, 64, quality, await emoji(code));

// ---- Papers ----
const ticket = (code, [top, low, edge]) => async () => path('M4,17 h56 v9 a6,6 0 0 0 0,12 v9 h-56 v-9 a6,6 0 0 0 0,-12z', fade(top, low), edge) +
  path('M42,20 v24', 'none', '#ffffffa0', 2.5) + image(await emoji(code), 10, 18, 28) + star(51, 32, 0.5);
const blueprint = () => rect(9, 7, 46, 52, 4, shadow) + rect(8, 5, 46, 52, 4, fade('#4f9be8', '#245fae'), '#173f7a') +
  path('M16,46 V26 l15,-11 l15,11 V46z M26,46 v-11 h10 v11 M14,51 h34', 'none', '#e8f4ff', 2.4);
const card = async () => rect(5, 14, 54, 38, 6, shadow) + rect(4, 12, 54, 38, 6, fade('#ffffff', '#dfe6f5'), '#58698f') + image(await emoji('1f464'), 9, 18, 25) +
  each([22, 30, 38], y => rect(37, y, y == 22 ? 15 : 11, 3.5, 1.7, '#7d90b8'));
const stamp = async () => rect(7, 7, 50, 50, 3, '#fff', '#c3a877', 5).replace('/>', ' stroke-dasharray="4 4"/>') + rect(12, 12, 40, 40, 2, fade('#ffd98a', '#f08d5b')) +
  image(await emoji('1f30d'), 16, 14, 32) + text(32, 51, '99', 11, { width: 3 });

// ---- Machines and records ----
const handheld = ([top, low, edge]) => () => rect(13, 5, 40, 56, 9, shadow) + rect(12, 3, 40, 56, 9, fade(top, low), edge) +
  rect(17, 8, 30, 23, 4, fade('#c9f2a8', '#86c86a'), edge, 2) + path('M25,26 l4,-6 l4,6z', '#3f7a34') + path('M20,42 h12 M26,36 v12', 'none', '#3c4258', 4.5) +
  disc(41, 45, 3.6, '#ff6f61') + disc(47, 38, 3.6, '#ffcf4a');
const console = ([top, low, edge]) => () => rect(4, 23, 57, 26, 7, shadow) + rect(3, 20, 57, 26, 7, fade(top, low), edge) + rect(10, 27, 30, 4, 2, edge) +
  disc(51, 28, 3, '#7dff9b') + path('M10,39 h18', 'none', '#ffffff90', 2.5) + rect(36, 36, 7, 5, 2, edge) + rect(46, 36, 7, 5, 2, edge);
const record = () => disc(32, 33.5, 28, shadow) + disc(32, 31.5, 28, fade('#4a4f66', '#1f2233'), '#14161f') +
  each([23, 19, 15], r => disc(32, 31.5, r, 'none', '#ffffff26', 1.2)) + disc(32, 31.5, 10.5, fade('#ff9d7a', '#e04f43')) + disc(32, 31.5, 2.5, '#fff');

// ---- What studios are built of ----
const planks = () => each([44, 30, 16], (y, i) => path(`M${6 + i * 2},${y} l44,-8 l8,5 v8 l-44,8 l-8,-5z`, fade('#f3c889', '#c98a47'), '#7c4a1c', 2) +
  path(`M${14 + i * 2},${y + 5} l44,-8 M${22 + i * 2},${y + 8} q8,-4 14,-2`, 'none', '#9a622c', 1.4));
const beam = () => '<g transform="translate(32,31) rotate(-24) scale(0.86) translate(-32,-32)">' + rect(2, 20, 60, 33, 3, shadow) +
  rect(6, 25, 52, 14, 0, fade('#8f9db8', '#b9c5da'), '#56637d', 2) + each([16, 38], y => rect(2, y, 60, 10, 2, fade('#f2f6fd', '#a9b6cf'), '#56637d', 2)) +
  each([14, 32, 50], x => disc(x, 32, 2.2, '#56637d')) + '</g>';
const marble = () => path('M8,24 L34,12 L58,22 V44 L32,56 L8,46z', fade('#ffffff', '#cfd6e3'), '#7d879c') +
  path('M8,24 L32,34 L58,22 M32,34 V56 M14,30 q6,4 4,12 M40,36 q8,2 10,10', 'none', '#9aa6bd', 2);

const small = { world_money: coin('1f30f', tones.price), cap_1: cap(bronze), cap_2: cap(silver), cap_3: cap(tones.price), cap_4: cap(rainbow), investor_card: card, world_stamp: stamp };
const drawn = {
  ...small, tianfu_1: talent('1f331', 1), tianfu_2: talent('1f33f', 2), tianfu_3: talent('1f333', 4),
  public_box_10001: chest(1), public_box_10002: chest(2), public_box_10003: chest(3), public_box_10004: chest(4),
  collector_box: async () => image(await emoji('1f4e6'), 2, 2, 60) + star(47, 17, 1.1),
  public_tuzhi: blueprint, shuaxinquan: ticket('1f504', tones.go), ruchang_1: ticket('1f464', tones.calm),
  plank: planks, beam, marble, vinyl: record, retro_handheld: handheld(['#ffe9c4', '#e3b26b', '#80511d']), zhuji_handheld: handheld(tones.calm),
  zhuji_home1: console(['#f1e6d4', '#b7a58a', '#5f4f3a']), zhuji_home2: console(['#5b6384', '#252a40', '#11141f']), zhuji_zhangji: console(tones.calm),
  ...Object.fromEntries(animals.split(/,\s*/).map((line, i) => [`lucky_${line.split(' ')[0]}`, coin(line.split(' ')[1], i < 6 ? tones.price : silver)])),
};
const sized = (list, name, s) => Object.fromEntries(Object.entries(list).map(([key, draw]) =>
  [name + key, { w: s, h: s, draw: async () => `<g transform="scale(${s / 64})">${await draw()}</g>` }]));

export const pictures = { ...sized(drawn, '', 64), ...sized(small, 'tiny_', 32) };
export const icons = goods + ', tiny_medal 1f3c5 32, tiny_jintiao 1f48e 32, tiny_letter 1f48c 32';

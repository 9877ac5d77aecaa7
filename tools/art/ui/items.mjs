// What lies in the bag, a picture for each item: "chest" in a table is "#items/chest". Small ones (tiny_) stand beside what a shop takes as money.
const small = `world_money world_money, cap_1 cap_1, cap_2 cap_2, cap_3 cap_3, cap_4 cap_4, investor_card card, world_stamp stamp, medal medal, jintiao gem, letter letter`;

export const icons = `${small}, ${small.replace(/(\w+ \w+)/g, 'tiny_$1 32')},
  chaopiao_1 coin, exp exp, shujudian data, yanfadian microscope, tianfu_1 talent_1, tianfu_2 talent_2, tianfu_3 talent_3,
  public_box_10001 chest_1, public_box_10002 chest_2, public_box_10003 chest_3, public_box_10004 chest_4,
  useless_facts books, notes notes, shenqi_yaoshui potion, regret_pill pill, genius bulb, dashizhihun soul, poster poster, figurine figurine, collector_box collector_box,
  mint mint, iced_coffee iced_coffee, shengchan_quqi cookie, shengchan_hanbao burger, yuangong_pisa pizza, shengchan_mianfen flour, shengchan_shenqiyaofen powder, shengchan_chaopiao banknotes,
  shuaxinquan refresh, ruchang_1 entry, travel_voucher voucher, public_tuzhi blueprint, copy_disc copy_disc, trumpet horn,
  popping_candy lollipop, retro_handheld handheld_old, scented_candle candle, vinyl vinyl, dried_fish fish, glowing_stone crystals,
  plank plank, brick brick, beam beam, glass glass, cement cement, marble marble, fibre fibre, foam foam, star_lamp star_lamp,
  pack_opening gift, pack_materials toolbox, pack_season_1 red_envelope, pack_season_2 bento, pack_season_3 ice_bucket, pack_season_4 mooncake, pack_season_5 sock,
  lucky_mao lucky_mao, lucky_gou lucky_gou, lucky_gezi lucky_gezi, lucky_panda lucky_panda, lucky_bunny lucky_bunny, lucky_frog lucky_frog,
  lucky_dragon lucky_dragon, lucky_robot lucky_robot, lucky_snowman lucky_snowman, lucky_alien lucky_alien, lucky_wizard lucky_wizard, lucky_pirate lucky_pirate,
  game_comm pad, zhuji_phone phone, zhuji_handheld handheld, zhuji_vr goggles, zhuji_cartridge cartridge, zhuji_home1 home_1, zhuji_home2 home_2, zhuji_plugin mini_games,
  zhuji_html5 web, zhuji_computer pc, zhuji_bianxie portable, zhuji_zhangji home_own, zhuji_pc laptop`;

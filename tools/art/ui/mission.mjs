// What a mission is about.
export const icons = `zhuxian_02 1f4d6, zhuxian_03 1f4af, zhuxian_04 1f3ae, zhuxian_06 1f91d, zhuxian_15 1f579-fe0f, zhuxian_17 1f4b0, zhuxian_20 267b-fe0f, zhuxian_23 1f3c3,
  zhuxian_26 1fa91, zhuxian_27 1f41e, richang_06 1f47e, richang_10 1f4c7, fans 1f496, companylvup 1f4c8, achievement 1f3c6, worldtask 1f30f, box chest_3, friend 1f44b, contest 1f30d,
  studio 1f3d7-fe0f, rank 1f947, bar 1f379, altar 1f56f-fe0f, travel 1f9f3, invest 1f4bc, study 1f393, match 1f39f-fe0f, trade 2696-fe0f, star 2b50, meal 1f371`;

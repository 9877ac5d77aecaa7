// Where things are to be had, and what opens next.
import { image } from '../kit.mjs';
import { portrait } from '../faces.mjs';

export const density = 4;                                     // the next thing to open is shown large
export const pictures = { father: { w: 64, h: 64, draw: async () => {
  const face = await portrait('Fisher', true), size = 78 / face.h;
  return image(face.href, 32 - face.w * size / 2, 0, face.w * size, 78);
} } };
export const icons = `box chest_3, diantang 1f3db-fe0f, employee 1f465, game 1f3c6, help 1f91d, lab 1f52c, mark 1f4ca, npc_task 1f6cb-fe0f, rank 1f947, recycle 267b-fe0f,
  restaurant 1f373, sign 1f4c5, store 1f6d2, task 1f4cb, trade 2696-fe0f, travel 1f9f3, tuitu 1f30d, world_task 1f30f, yanfa 1f3ae, xiaoshou 1f4b0,
  touziren 1f4bc, world_task_shop 1f3ea, touzishangdian 1f3e6, shenzao 1f393, zhujiyanfa 1f579-fe0f, bar 1f379, guimojiesuo 1f333,
  huishouzhan 267b-fe0f, shanghui 1f3e2`;

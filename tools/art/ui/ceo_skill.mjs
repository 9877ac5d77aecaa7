// What the head of a company can do now and then.
export const icons = 'ceo_skill1 1f4a1, ceo_skill2 1f9cb, ceo_skill3 1f319, ceo_skill4 1f44a, ceo_skill5 1f4fa, ceo_skill6 1f4db';

// What the head of a company has a talent for.
export const icons = 'ceo1_talent1 1f4c8, ceo1_talent2 1f9d1-200d-1f3eb, ceo1_talent3 1f440, ceo1_talent4 2602-fe0f, ceo1_talent5 1f48e, ceo1_talent6 26a1';

// Tiers of the league, three to each emblem: it gets wings, and then a crown.
export const icons = Array.from({ length: 24 }, (_, i) => `ranking_${String(i + 1).padStart(2, '0')} league_${i + 1}`).join();

// The games that the Hall of Games waits for, by their number: in gold once made, of stone before.
export const icons = Array.from({ length: 40 }, (_, i) => `achievements_${i + 1} feat_${i + 1}, achievements_${i + 1}_gray feat_${i + 1}_grey`).join();

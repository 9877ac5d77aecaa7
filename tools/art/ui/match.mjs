// The four titles of the game match: for the best and the worst score, and for the best and the worst sale.
export const icons = 'title_1 1f3c6 96, title_2 1f954 96, title_3 1f4b0 96, title_4 1f578-fe0f 96';

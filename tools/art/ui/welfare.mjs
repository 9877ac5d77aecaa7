// What the company gives away: the monthly gifts, and the canteen's meals.
export const icons = `sign gift 132, meals bento 132, box bento 170, bite_1 pizza 78, bite_2 burger 78, bite_3 cookie 72, bite_4 iced_coffee 78, feast_1 meat 82, feast_2 crayfish 84,
  feast_3 dumpling 74, feast_4 cupcake 78`;

// The flags of the languages.
export const icons = 'city_China 1f1e8-1f1f3 66, city_Usa 1f1fa-1f1f8 66, city_Uk 1f1ec-1f1e7 66, city_Korea 1f1f0-1f1f7 66, city_Japan 1f1ef-1f1f5 66';

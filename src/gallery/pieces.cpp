// What is put together from the pieces of the kit, for many screens: cards, prices, choosers, faces that speak; and rows for lists.
#include "gallery/gallery.h"

PAGE("pieces", [](stage::Node& page) { gallery::lay(page, "pieces"); });
PAGE("rows", [](stage::Node& page) { gallery::lay(page, "rows"); });

// Every template of the layouts, in the places of one layout file.
#include "gallery/gallery.h"

PAGE("kit", [](stage::Node& page) { gallery::lay(page, "kit"); });

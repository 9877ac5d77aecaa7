// Every template of the layouts, in the places of one layout file.
#include "gallery/gallery.h"
#include "stage/layout.h"

PAGE("kit", [](stage::Node& page) { stage::loadLayout("gallery/kit", page); });

#pragma once

#include <SDL2/SDL.h>

#include <string>

namespace stage {

// The kind of PNG that our tools write: a byte for each of the four colours, or for a single one, and rows that are packed as they
// are. It comes premultiplied, in a third of the time that the library for all kinds takes. Null: it is another kind, or damaged.
SDL_Surface* readPlainPng(const std::string& path, bool colour);

// Any PNG or JPEG, and nothing in it: without a screen a picture needs no more than its size, and its place can be made before it is read.
SDL_Surface* sizeOfPicture(const std::string& path);

}  // namespace stage

// Large pictures: opened on all cores at once, and smooth when they are drawn small.
#pragma once

#include <chrono>
#include <string>
#include <vector>

#include "stage/canvas.h"

namespace stage {

// What pictures are made of, from whatever a file holds.
SDL_Rect pixelsOf(const Frame& frame);                                          // of its texture
SDL_Surface* argb(SDL_Surface* surface);                                        // takes it, and gives it back with a byte for each colour
void premultiply(SDL_Surface* surface);                                         // such a one
SDL_Texture* newTexture(uint32_t format, int access, int w, int h);             // smooth and premultiplied; null: there is no room for it
void wipe(const Texture& texture);                                              // makes a new one clear: it holds anything
std::vector<SDL_Surface*> readPictures(const std::vector<std::string>& files);  // premultiplied; null for what can't be read
// What picture() gives for these files. Whoever is about to show several opens them so first, and keeps them until he does.
// Of a "#name" the whole sheet is loaded; it stays by itself.
std::vector<Ref<Texture>> openPictures(std::vector<std::string> files);
// Only the handing over to the graphics card is left to this thread. What can't be read is logged. They share pages, so that a
// crowd is drawn in a few calls; a page lives as long as somebody on it.
std::vector<Frame> openTogether(const std::vector<std::string>& files);
void beginPage();  // what comes next lies on a new one, and the old ones go with the last picture in use there
// Pictures kept as films are, a grey file with the planes of an IYUV texture: smaller, and drawn as quickly.
std::vector<Ref<Texture>> openFilms(const std::vector<std::string>& files);

// These are read on other cores while this thread goes on, say with building the window that shows them. Whatever is drawn next
// waits for them, so that nobody sees them missing.
Ref<Texture> openFile(const std::string& file);  // null: it can't be read
// One picture in strips of 512 rows, <name>_0.png, _1.png ..., that go below each other. A strip that can't be read is bright.
Ref<Texture> openStrips(std::string_view name, int w, int h);
std::vector<std::string> stripsOf(std::string_view name, int h);
void readInto(const Frame& frame, std::vector<std::string> strips);
void finishPictures(const Texture* on = nullptr);                // waits for them now; with a texture, for what lies there
bool takePictures(std::chrono::steady_clock::time_point until);  // those that are read by then; true: nobody reads any more

// Reads the pictures of these sheets from the next moment on; whoever then loads such a sheet finds them read.
void readAhead(std::vector<std::string> sheets);

// Gives it mipmaps, without which lines break up at a small scale. It takes a while, so that each step does one.
void soften(const Ref<Texture>& texture);

int64_t textureBytes();  // of all that there are, without their mipmaps

}  // namespace stage

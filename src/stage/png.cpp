#include "stage/png.h"

#include <libdeflate.h>

#include <array>
#include <cstring>
#include <fstream>
#include <memory>
#include <string_view>

#include "stage/files.h"

using namespace std::literals;

namespace stage {

namespace {

constexpr size_t head = 33, frame = 12;  // of the file, and what stands around each part of it
constexpr uint64_t most = 4096 * 4096;   // pixels

uint32_t numberAt(std::string_view file, size_t at) {
  uint32_t value = 0;
  for (size_t i = at; i < at + 4; ++i) value = value << 8 | uint8_t(file[i]);
  return value;
}

bool canBe(uint64_t w, uint64_t h) { return w && h && w * h <= most; }

// Joins the parts that hold the picture at the file's beginning. How long they are together; 0: the file is cut off.
size_t joinParts(std::string& file) {
  size_t joined = 0;
  for (size_t at = head; at + frame <= file.size();) {
    const size_t length = numberAt(file, at);
    if (length > file.size() - at - frame) return 0;
    const bool picture = file.compare(at + 4, 4, "IDAT") == 0;
    if (picture) std::memmove(file.data() + joined, file.data() + at + 8, length);
    if (picture) joined += length;
    at += length + frame;
  }
  return joined;
}

// x / 255 is (x + 1 + x / 256) / 256 for all that two bytes multiply to, so that red and blue are worked out in one go.
void premultiplied(const uint8_t* from, uint32_t* to, size_t pixels) {
  for (size_t i = 0; i < pixels; ++i) {
    uint32_t abgr;
    std::memcpy(&abgr, from + i * 4, 4);
    const uint32_t a = abgr >> 24;
    uint32_t blue_red = (abgr & 0xff00ff) * a, green = (abgr >> 8 & 255) * a;
    blue_red = (blue_red + 0x10001 + (blue_red >> 8 & 0xff00ff)) >> 8;
    green = (green + 1 + (green >> 8)) & 0xff00;
    to[i] = a << 24 | (blue_red & 255) << 16 | green | (blue_red >> 16 & 255);
  }
}

}  // namespace

// It stands in the part that begins the picture itself, behind others of any length.
static std::pair<uint32_t, uint32_t> sizeOfJpeg(std::istream& in) {
  std::array<char, 9> begin{};
  const std::string_view part(begin.data(), begin.size());
  for (std::streamoff at = 2; in.seekg(at).read(begin.data(), begin.size()) && part[0] == '\xff'; at += 2 + (numberAt(part, 0) & 0xffff))
    if (part[1] >= '\xc0' && part[1] <= '\xc2') return {numberAt(part, 5) & 0xffff, numberAt(part, 3) & 0xffff};
  return {};
}

SDL_Surface* sizeOfPicture(const std::string& path) {
  std::ifstream in(path, std::ios::binary);
  std::array<char, 26> begin{};
  in.read(begin.data(), begin.size());
  const std::string_view file(begin.data(), begin.size());
  const bool png = file.starts_with("\x89PNG"), grey = png && file[25] == 0;
  const auto [w, h] = png ? std::pair(numberAt(file, 16), numberAt(file, 20)) : file.starts_with("\xff\xd8") ? sizeOfJpeg(in) : std::pair(0u, 0u);
  if (!canBe(w, h)) return nullptr;
  const int bytes = grey ? 1 : 4;
  return SDL_CreateRGBSurfaceWithFormatFrom(nullptr, int(w), int(h), bytes * 8, int(w) * bytes, grey ? SDL_PIXELFORMAT_INDEX8 : SDL_PIXELFORMAT_ARGB8888);
}

SDL_Surface* readPlainPng(const std::string& path, bool colour) {
  auto file = readWhole(path);
  if (!file || file->size() < head || !file->starts_with("\x89PNG")) return nullptr;
  const size_t w = numberAt(*file, 16), h = numberAt(*file, 20), row = 1 + w * (colour ? 4 : 1);
  if (file->compare(24, 5, colour ? "\x08\x06\0\0\0"sv : "\x08\0\0\0\0"sv) != 0 || !canBe(w, h)) return nullptr;

  const size_t packed = joinParts(*file);
  const auto rows = std::make_unique_for_overwrite<uint8_t[]>(row * h);
  const std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)> reader(libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
  if (!reader || libdeflate_zlib_decompress(reader.get(), file->data(), packed, rows.get(), row * h, nullptr) != LIBDEFLATE_SUCCESS) return nullptr;
  for (size_t y = 0; y < h; ++y)
    if (rows[y * row] != 0) return nullptr;  // it is told by the difference from its neighbours

  SDL_Surface* made = SDL_CreateRGBSurfaceWithFormat(0, int(w), int(h), colour ? 32 : 8, colour ? SDL_PIXELFORMAT_ARGB8888 : SDL_PIXELFORMAT_INDEX8);
  for (size_t y = 0; made && y < h; ++y) {
    const uint8_t* from = &rows[y * row + 1];
    char* to = static_cast<char*>(made->pixels) + y * size_t(made->pitch);
    if (colour)
      premultiplied(from, reinterpret_cast<uint32_t*>(to), w);
    else
      std::memcpy(to, from, w);
  }
  return made;
}

}  // namespace stage

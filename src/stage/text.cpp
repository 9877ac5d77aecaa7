#include "stage/text.h"

#include <SDL2/SDL_ttf.h>
#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <array>
#include <cmath>
#include <map>
#include <set>
#include <unordered_map>

#include "stage/files.h"
#include "stage/letters.h"

namespace stage {

namespace {

struct Glyph {
  Frame face, rim;
  Point face_at, rim_at;  // their lower left corners, seen from the pen on the base line
  float advance = 0;
};
struct Key {
  char32_t letter;
  int size, rim;  // in pixels and quarters of them
  bool operator==(const Key&) const = default;
};
struct Hash {
  size_t operator()(const Key& k) const { return size_t(k.letter) * 1315423911u ^ size_t(k.size) << 20 ^ size_t(k.rim) << 8; }
};

// A font of ten megabytes whose letters lie all over it. Mapped, it is read without calls, and only what is used takes memory.
class FontFile {
 public:
  FontFile() = default;
  explicit FontFile(const std::string& path) {
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    struct stat about {};
    if (file >= 0 && fstat(file, &about) == 0 && about.st_size > 0) size_ = size_t(about.st_size);
    if (size_) bytes_ = mmap(nullptr, size_, PROT_READ, MAP_PRIVATE, file, 0);
    if (file >= 0) close(file);
  }
  FontFile(FontFile&& other) noexcept : bytes_(std::exchange(other.bytes_, MAP_FAILED)), size_(other.size_) {}
  FontFile& operator=(FontFile other) noexcept {
    std::swap(bytes_, other.bytes_);
    std::swap(size_, other.size_);
    return *this;
  }
  ~FontFile() {
    if (*this) munmap(bytes_, size_);
  }
  explicit operator bool() const { return bytes_ != MAP_FAILED; }
  TTF_Font* open(int pixels) const { return TTF_OpenFontRW(SDL_RWFromConstMem(bytes_, int(size_)), 1, pixels); }

 private:
  void* bytes_ = MAP_FAILED;
  size_t size_ = 0;
};
FontFile files[2];
std::map<std::pair<int, int>, TTF_Font*> fonts;  // by face and pixel size
std::unordered_map<Key, Glyph, Hash> pictures;   // in pixels; they stay as long as their page: their room in it can't be given back
std::unordered_map<Key, Glyph, Hash> glyphs;     // in points, at the density there is
float density = 1;
unsigned generation = 1;

bool han(char32_t c) { return c >= 0x2e80; }

TTF_Font* font(int face, int pixels) {
  auto& slot = fonts[{face, pixels}];
  if (!slot && files[face]) slot = files[face].open(pixels);
  return slot;
}

TTF_Font* fontFor(char32_t letter, int pixels) {
  TTF_Font* first = font(han(letter), pixels);
  if (first && TTF_GlyphIsProvided32(first, letter)) return first;
  TTF_Font* other = font(!han(letter), pixels);
  return other && TTF_GlyphIsProvided32(other, letter) ? other : first;
}

// A white letter with a stroke along its contour, and where its lower left corner lies, in pixels, seen from the pen.
struct Drawn {
  SDL_Surface* picture = nullptr;
  Point at;
};

// The letter with a round stroke along its contour, a byte for each pixel: it takes the most that lies so far around it. To follow the
// curves takes several times as long.
void spread(const SDL_Surface& letter, int rim, uint8_t* corner, int row) {
  struct Reach {
    int down, across;
    uint16_t part;  // of 256: the edge is soft
  };
  std::vector<Reach> disk;
  for (int down = -rim; down <= rim; ++down)
    for (uint16_t across = uint16_t(rim), part = 0; part < 256; --across) {
      part = uint16_t(std::clamp(float(rim) + 1 - std::hypot(float(across), float(down)), 0.f, 1.f) * 256);
      if (part) disk.push_back({down, across, part});
    }
  const int wide = letter.w + 2 * rim;
  std::vector<std::vector<uint8_t>> most(size_t(rim + 1), std::vector<uint8_t>(size_t(wide + 2)));  // of those up to so many pixels to the left and right
  for (int y = 0; y < letter.h; ++y) {
    const auto* from = reinterpret_cast<const uint32_t*>(static_cast<const char*>(letter.pixels) + y * letter.pitch);
    for (int x = 0; x < letter.w; ++x) most[0][size_t(1 + rim + x)] = uint8_t(from[x] >> 24);
    if (std::ranges::all_of(most[0], [](uint8_t part) { return part == 0; })) continue;  // above and below it, as high as the line is
    for (size_t i = 1; i < most.size(); ++i) {
      const uint8_t* nearer = most[i - 1].data();
      uint8_t* to = most[i].data() + 1;
      for (int x = 0; x < wide; ++x) to[x] = std::max(std::max(nearer[x], nearer[x + 1]), nearer[x + 2]);
    }
    for (const auto& [down, across, part] : disk) {
      const uint8_t* there = most[size_t(across)].data() + 1;
      uint8_t* to = corner + (y + rim + down) * row;
      for (int x = 0; x < wide; ++x) to[x] = std::max(to[x], uint8_t(uint16_t(there[x] * part) >> 8));  // 16 bits: many at a time
    }
  }
}

// On coarse screens a letter is drawn at twice its size and brought down, so that a stroke may be half a pixel wide.
Drawn drawn(char32_t letter, int pixels, float stroke) {
  const int fine = density < 1.5f ? 2 : 1, rim = int(std::lround(stroke * float(fine)));
  TTF_Font* font = fontFor(letter, pixels * fine);
  SDL_Surface* plain = font ? TTF_RenderGlyph32_Blended(font, letter, {255, 255, 255, 255}) : nullptr;
  if (!plain) return {};
  int left = 0;
  TTF_GlyphMetrics32(font, letter, &left, nullptr, nullptr, nullptr, nullptr);
  const int pen = rim - std::min(0, left), base = rim + TTF_FontAscent(font), right = (fine - pen % fine) % fine, down = (fine - base % fine) % fine;
  const int w = (plain->w + 2 * rim + right + fine - 1) / fine, h = (plain->h + 2 * rim + down + fine - 1) / fine, row = w * fine;
  std::vector<uint8_t> cover(size_t(row * h * fine));
  spread(*plain, rim, cover.data() + down * row + right, row);
  SDL_FreeSurface(plain);
  SDL_Surface* made = SDL_CreateRGBSurfaceWithFormat(0, w, h, 32, SDL_PIXELFORMAT_ARGB8888);
  for (int y = 0; y < h; ++y) {
    auto* to = reinterpret_cast<uint32_t*>(static_cast<char*>(made->pixels) + y * made->pitch);
    for (int x = 0; x < w; ++x) {
      uint32_t sum = 0;
      for (int i = 0; i < fine * fine; ++i) sum += cover[size_t((y * fine + i / fine) * row + x * fine + i % fine)];
      to[x] = sum / uint32_t(fine * fine) * 0x01010101u;  // premultiplied white has one value in all four bytes
    }
  }
  return {made, {-float((pen + right) / fine), float((base + down) / fine - h)}};
}

const Glyph& pictureOf(const Key& key) {
  const auto [place, fresh] = pictures.try_emplace(key);
  Glyph& made = place->second;
  if (!fresh) return made;
  const auto [letter, pixels, rim] = key;
  if (TTF_Font* from = fontFor(letter, pixels)) {
    int advance = pixels;
    TTF_GlyphMetrics32(from, letter, nullptr, nullptr, nullptr, nullptr, &advance);
    made.advance = float(advance);
    if (letter != ' ' && renderer()) {
      // Chinese letters get a stroke of their own colour, so that they are as heavy and round as the Latin ones.
      const float weight = han(letter) ? float(pixels) / 48 : 0;
      const auto keep = [&](const Drawn& letter, Frame& frame, Point& at) {
        if (letter.picture) {
          frame = atlas().add(letter.picture);
          at = letter.at;
        }
      };
      keep(drawn(letter, pixels, weight), made.face, made.face_at);
      if (rim) keep(drawn(letter, pixels, float(rim) / 4 + weight), made.rim, made.rim_at);
    }
  }
  return made;
}

const Glyph& glyph(char32_t letter, float size, float rim_points) {
  const int pixels = std::clamp(int(std::lround(size * density)), 4, 400);
  const int rim = rim_points > 0 ? std::max(1, int(std::lround(rim_points * density * 4))) : 0;
  const Key key{letter, pixels, rim};
  if (const auto found = glyphs.find(key); found != glyphs.end()) return found->second;
  Glyph made = pictureOf(key);
  const float k = size / float(pixels);
  made.advance *= k;
  made.face_at = made.face_at * k;
  made.face.size = made.face.size * k;
  made.rim_at = made.rim_at * k;
  made.rim.size = made.rim.size * k;
  return glyphs.emplace(key, std::move(made)).first->second;
}

// Letters between two pixels are blurred.
float whole(float points) { return std::round(points * density) / density; }

// The letter there; goes on to the one behind it.
char32_t next(std::string_view s, size_t& i) {
  const auto byte = [&](size_t k) { return i + k < s.size() ? uint8_t(s[i + k]) : 0; };
  const uint8_t b = byte(0);
  if (b < 0x80) {
    ++i;
    return b;
  }
  const size_t length = b >= 0xc2 && b < 0xe0 ? 2 : b >= 0xe0 && b < 0xf0 ? 3 : b >= 0xf0 && b < 0xf5 ? 4 : 0;
  char32_t c = b & (0x7f >> length);
  bool good = length > 0;
  for (size_t k = 1; good && k < length; ++k) {
    good = (byte(k) & 0xc0) == 0x80;
    c = c << 6 | (byte(k) & 0x3f);
  }
  good = good && !(length == 3 && (c < 0x800 || (c >= 0xd800 && c < 0xe000))) && !(length == 4 && (c < 0x10000 || c > 0x10ffff));
  i += good ? length : 1;
  return good ? c : 0xfffd;
}

Size pictureSize(const Run& run) {
  const Size own = run.picture.size;
  return run.size > 0 && own.h > 0 ? own * (run.size / own.h) : own;
}

bool isAmong(std::u32string_view letters, char32_t letter) { return letters.find(letter) != letters.npos; }

// Chinese may break anywhere but before or behind these, other words only at blanks.
bool mayBreak(char32_t before, bool blank, char32_t letter) {
  return letter != ' ' && (blank || han(letter) || han(before)) && !isAmong(U"，。！？、：；）”》】…％])%", letter) && !isAmong(U"（“《【[(", before);
}
// Letters that stand side by side in a word. Most come by `keepTogether`; these are frequent, and no text of their own.
std::set<std::pair<char32_t, char32_t>> joined = [] {
  constexpr std::u32string_view words =
      U"题材模拟经营经验提升建筑代理理商秘书自己已经今天没有可以就能以上多半起来孩子椅子钱包盆栽抗议入侵好感感度效果概率角色色扮扮演玩家学会工期什么"
      U"就是以后有人听见不起通过次数开放项目窗帘利用假装同时出现纪念念品单独冰箱周五生意点子改成会议想起帮忙观众中间才能损失好玩曝光间谍记得鼓掌专门"
      U"眼镜大家展台可能超过只能带回变成任何口号适合看见唯一电影上限脑子清单六项作品绝活全体得罪带来带到";
  std::set<std::pair<char32_t, char32_t>> all;
  for (size_t i = 0; i < words.size(); i += 2) all.emplace(words[i], words[i + 1]);
  return all;
}();

// How much it disturbs when a line ends there. As a measure: two lines, of which one is twice as long as the other, cost 0.2.
float breakCost(char32_t before, bool blank, char32_t letter) {
  if (blank && before == U'·') return -0.6f;  // each of two things has a line of its own
  if (isAmong(U"。！？…", before) || (blank && isAmong(U".!?", before))) return 0;
  if (isAmong(U"，；：、”》）", before) || (blank && isAmong(U",;:", before))) return 0.05f;
  if (blank) return 0.25f;
  // Chinese words have no blanks between them, but small ones lean on the next word or on the last one, and many are known.
  constexpr std::u32string_view leads = U"我你您她它这那每第不没很太最更再还又也都全能把被从跟和但让一两", trails = U"的了着们吗呢吧啊呀";
  if (isAmong(leads, before) || isAmong(trails, letter) || isAmong(U"+-", letter) || !han(before)) return 0.6f;  // a number stays with what it counts
  if (joined.contains({before, letter})) return 0.9f;
  return isAmong(leads, letter) || isAmong(trails, before) || !han(letter) ? 0.25f : 0.4f;
}

struct Placed {
  const Run* run;
  const Glyph* glyph;  // null: the run's picture
  char32_t letter;
  float x, width;
  bool breaks;  // a line may begin with it
  float height(float line_height) const { return !glyph ? pictureSize(*run).h : run->line > 0 ? run->line : run->size * line_height; }
};
struct Line {
  size_t from, to;  // of the letters in their order
  float width = 0, height = 0;
};

// Letters one behind the other, in lines no longer than `most`; 0: as long as they are written.
class Lines {
 public:
  void begin(float most) {
    letters.clear();
    all.clear();
    broken = false;
    most_ = most;
    x_ = 0;
    begin_ = word_ = paragraph_ = 0;
  }
  void add(const Run& run) {
    if (run.picture.size.w > 0) put(run, nullptr, 0, pictureSize(run).w);
    for (size_t i = 0; i < run.text.size();) {
      const char32_t letter = next(run.text, i);
      if (letter == '\n') {
        end();
      } else if (letter >= 32) {
        const Glyph& drawn = glyph(letter, run.size, run.outline.width);
        put(run, &drawn, letter, drawn.advance);
      }
    }
  }
  void end() {
    endAt(letters.size());
    balance();
    paragraph_ = all.size();
  }

  std::vector<Placed> letters;
  std::vector<Line> all;
  bool broken = false;  // a word was longer than its line

 private:
  // The last letter between the two that isn't blank, and whether blanks follow it.
  std::pair<char32_t, bool> before(size_t letter, size_t first) const {
    size_t end = letter;
    while (end > first && letters[end - 1].letter == ' ') --end;
    return {end > first ? letters[end - 1].letter : 0, end < letter};
  }
  void put(const Run& run, const Glyph* glyph, char32_t letter, float advance) {
    const auto [last, blank] = before(letters.size(), begin_);
    const bool breaks = !glyph || mayBreak(last, blank, letter);
    if (breaks) word_ = letters.size();
    letters.push_back({&run, glyph, letter, x_, advance, breaks});
    x_ += advance;
    if (most_ > 0 && x_ > most_ + 0.01f && letter != ' ') {
      if (word_ == begin_) {
        word_ = letters.size() - 1;
        broken = broken || word_ > begin_;
      }
      if (word_ > begin_) wrap();
    }
  }
  // A line that goes on below ends neither with blanks nor with the dot that stands between two things.
  void trim(Line& line) const {
    const auto is = [&](size_t back, char32_t letter) { return line.to >= line.from + back && letters[line.to - back].letter == letter; };
    const auto dropBlanks = [&] {
      while (is(1, ' ')) --line.to;
    };
    dropBlanks();
    if (is(1, U'·') && is(2, ' ')) --line.to;
    dropBlanks();
  }
  // The last word goes to the next line, the blanks before it to none.
  void wrap() {
    endAt(word_);
    trim(all.back());
    const float back = begin_ < letters.size() ? letters[begin_].x : 0;
    for (size_t i = begin_; i < letters.size(); ++i) {
      letters[i].x -= back;
      x_ = letters[i].x + letters[i].width;
    }
  }
  void endAt(size_t letter) {
    all.push_back({begin_, letter});
    begin_ = word_ = letter;
    x_ = 0;
  }
  // A short paragraph gets lines about equally long, no more of them than before, which end where it disturbs least.
  void balance() {
    const size_t count = all.size() - paragraph_;
    if (count < 2 || count > most_lines || broken) return;
    stops_.clear();
    float x = 0, ink = 0;
    for (size_t i = all[paragraph_].from; i < letters.size(); ++i) {
      const Placed& letter = letters[i];
      if (stops_.empty() || letter.breaks) {
        const auto [last, blank] = before(i, all[paragraph_].from);
        stops_.push_back({i, x, ink, letter.glyph ? breakCost(last, blank, letter.letter) : 0.25f});
      }
      x += letter.width;
      if (letter.letter != ' ') ink = x;
    }
    stops_.push_back({letters.size(), x, ink, 0});
    stops_[0].best[0] = 0;
    for (size_t to = 1; to < stops_.size(); ++to)
      for (size_t from = to; from-- > 0;) {
        const float width = stops_[to].ink - stops_[from].x, part = width * float(count) / ink;
        if (width > most_ + 0.01f) break;
        for (size_t line = 1; line <= count; ++line) {
          const float cost = stops_[from].best[line - 1] + part * part + stops_[to].cost;
          if (cost < stops_[to].best[line]) {
            stops_[to].best[line] = cost;
            stops_[to].back[line] = from;
          }
        }
      }
    size_t stop = stops_.size() - 1;
    if (stops_[stop].best[count] >= nowhere) return;
    for (size_t line = count; line > 0; --line) {
      Line& now = all[paragraph_ + line - 1];
      now.to = stops_[stop].at;
      stop = stops_[stop].back[line];
      now.from = stops_[stop].at;
      float at = 0;
      for (size_t i = now.from; i < now.to; ++i) at = (letters[i].x = at) + letters[i].width;
      if (line < count) trim(now);
    }
  }

  static constexpr size_t most_lines = 5;
  static constexpr float nowhere = 1e9f;
  struct Stop {  // where a line may begin
    size_t at;
    float x, ink, cost;                                 // the letters before it end at `x`, without blanks at `ink`
    std::array<float, most_lines + 1> best = filled();  // the least cost of so many lines up to here
    std::array<size_t, most_lines + 1> back{};          // and where the last of them begins
    static constexpr std::array<float, most_lines + 1> filled() {
      std::array<float, most_lines + 1> all{};
      all.fill(nowhere);
      return all;
    }
  };
  std::vector<Stop> stops_;
  float most_ = 0, x_ = 0;
  size_t begin_ = 0, word_ = 0;  // where the line begins, and its last word
  size_t paragraph_ = 0;         // its first line
};

// A letter or picture with its left edge at `x`, on a line whose lower edge is at `y`.
void place(const Placed& placed, float x, float y, float line_height, Text& text) {
  const Run& run = *placed.run;
  if (run.id) {
    auto& places = text.places;
    if (places.empty() || places.back().second != run.id || places.back().first.y != y) places.push_back({{x, y, 0, line_height}, run.id});
    places.back().first.w = x + placed.width - places.back().first.x;
  }
  if (!placed.glyph) {
    const Size size = pictureSize(run);
    if (run.picture) text.over.push_back({run.picture, {x, y + (line_height - size.h) / 2, size.w, size.h}, {255, 255, 255, run.color.a}});
    return;
  }
  const Glyph& g = *placed.glyph;
  const float base = whole(y + (line_height - run.size) / 2 + run.size * 0.2f);
  if (g.rim) text.under.push_back({g.rim, {x + g.rim_at.x, base + g.rim_at.y, g.rim.size.w, g.rim.size.h}, run.outline.color});
  if (g.face) text.over.push_back({g.face, {x + g.face_at.x, base + g.face_at.y, g.face.size.w, g.face.size.h}, run.color});
  if (run.underlined) text.under.push_back({white(), {x, base - run.size * 0.14f, placed.width, std::max(1.f, run.size / 16)}, run.color});
}

}  // namespace

void keepTogether(std::string_view word) {
  const auto letters = decode(word);
  for (size_t i = 1; i < letters.size(); ++i) joined.emplace(letters[i - 1], letters[i]);
}

bool setFonts(std::string_view latin, std::string_view chinese) {
  if (!TTF_WasInit()) TTF_Init();
  for (auto& [key, font] : fonts)
    if (font) TTF_CloseFont(font);
  fonts.clear();
  for (const int face : {0, 1}) {
    const auto name = face ? chinese : latin;
    const auto path = findFile(name);
    files[face] = path ? FontFile(*path) : FontFile();
    if (!path) {
      missing("font", name);
    } else if (!font(face, 24)) {
      log("can't read the font " + *path + ": " + TTF_GetError());  // the other one stands in
      files[face] = {};
    }
  }
  dropLetters();
  return files[0] && files[1];
}

void dropLetters(const std::function<bool(const Frame&)>& lost) {
  for (auto* letters : {&pictures, &glyphs})
    std::erase_if(*letters, [&](const auto& known) { return !lost || lost(known.second.face) || lost(known.second.rim); });
  ++generation;
}

void setTextDensity(float pixels) {
  pixels = std::clamp(pixels, 0.5f, 4.f);
  if (pixels == density) return;
  density = pixels;
  glyphs.clear();
  ++generation;
}
unsigned textGeneration() { return generation; }

Text layOut(std::span<const Run> runs, float width, Align align, float line_height) {
  static Lines lines;  // keeps its room from text to text
  lines.begin(width);
  for (const Run& run : runs) lines.add(run);
  lines.end();
  const auto& letters = lines.letters;
  Text text;
  text.made = generation;
  text.lines = int(lines.all.size());
  text.broken = lines.broken;
  for (Line& line : lines.all) {
    for (size_t i = line.from; i < line.to; ++i) line.height = std::max(line.height, letters[i].height(line_height));
    if (line.height == 0) line.height = (runs.empty() ? 24 : runs[0].size) * line_height;
    if (line.to > line.from) line.width = letters[line.to - 1].x + letters[line.to - 1].width;
    text.size.w = std::max(text.size.w, line.width);
    text.size.h += line.height;
  }
  text.over.reserve(letters.size());
  const float room = width > 0 ? width : text.size.w;
  float y = text.size.h;
  for (const Line& line : lines.all) {
    y -= line.height;
    const float start = align == Align::left ? 0 : whole((room - line.width) * (align == Align::right ? 1 : 0.5f));
    for (size_t i = line.from; i < line.to; ++i) place(letters[i], start + letters[i].x, y, line.height, text);
  }
  text.size.w = room;
  return text;
}

Size measure(std::span<const Run> runs, float width) { return layOut(runs, width).size; }
Size measure(std::string_view text, float size) {
  const Run run{.text = std::string(text), .size = size};
  return measure({&run, 1});
}

bool canShow(std::string_view text) {
  for (const char32_t letter : decode(text)) {
    TTF_Font* font = fontFor(letter, 24);
    if (letter >= 32 && (letter == 0xfffd || !font || !TTF_GlyphIsProvided32(font, letter))) return false;
  }
  return true;
}

std::u32string decode(std::string_view text) {
  std::u32string out;
  out.reserve(text.size());
  for (size_t i = 0; i < text.size();) out.push_back(next(text, i));
  return out;
}

std::string encode(std::u32string_view text) {
  std::string out;
  for (const char32_t c : text) {
    if (c < 0x80)
      out += char(c);
    else if (c < 0x800)
      out += {char(0xc0 | c >> 6), char(0x80 | (c & 63))};
    else if (c < 0x10000)
      out += {char(0xe0 | c >> 12), char(0x80 | (c >> 6 & 63)), char(0x80 | (c & 63))};
    else
      out += {char(0xf0 | c >> 18), char(0x80 | (c >> 12 & 63)), char(0x80 | (c >> 6 & 63)), char(0x80 | (c & 63))};
  }
  return out;
}

}  // namespace stage

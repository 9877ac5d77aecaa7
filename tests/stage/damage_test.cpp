// Files that are damaged, endless or hostile: a line in the log, and the game goes on.
#include <SDL2/SDL_image.h>
#include <libdeflate.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

#include "on_stage.h"
#include "stage/figure.h"
#include "stage/files.h"
#include "stage/large.h"
#include "stage/layout.h"
#include "stage/rig.h"
#include "stage/sound.h"
#include "stage/store.h"

using namespace stage;
namespace fs = std::filesystem;

namespace {
// Puts a folder of its own on the search path and collects the log lines in a list. The folder
// carries the process id, so that test processes running side by side don't share it. The log
// closure holds this fixture, so the destructor must put the former one back. Figures and rigs
// outlive a test in memory and are dropped too.
struct Damage : OnStage {
  Damage() {
    addPath(folder, true);
    onLog = [this](std::string_view line) { logged.emplace_back(line); };
  }
  ~Damage() override {
    onLog = before;
    fs::remove_all(folder);
    forget();
  }
  static void forget() {
    dropFigures(true);
    dropRigs();
  }
  void write(const std::string& name, std::string_view content) {
    fs::create_directories(fs::path(folder + name).parent_path());
    std::ofstream(folder + name) << content;
  }
  const std::string folder = testing::TempDir() + "damage" + std::to_string(::getpid()) + "/";
  // Set before the constructor's body runs, so it holds the log function from before the body
  // replaces it.
  const std::function<void(std::string_view)> before = onLog;
  std::vector<std::string> logged;
};

// Four bytes, the highest first, as PNG wants its numbers: 2 becomes 0, 0, 0, 2.
std::string number(uint32_t value) { return {char(value >> 24), char(value >> 16), char(value >> 8), char(value)}; }
// A PNG chunk: the length counts the body alone, while the checksum covers the kind and the body.
// IEND has length 0 and still a checksum over its four letters.
std::string part(const std::string& kind, const std::string& body) {
  const std::string whole = kind + body;
  return number(uint32_t(body.size())) + whole + number(libdeflate_crc32(0, whole.data(), whole.size()));
}
// A PNG two pixels wide, from rows that begin with how they are told.
std::string png(std::string_view rows) {
  const std::unique_ptr<libdeflate_compressor, decltype(&libdeflate_free_compressor)> packer(libdeflate_alloc_compressor(6), libdeflate_free_compressor);
  std::string packed(200, 0);
  packed.resize(libdeflate_zlib_compress(packer.get(), rows.data(), rows.size(), packed.data(), packed.size()));
  // A row is nine bytes, one for the filter and two pixels of four, so 18 bytes make a height of 2
  // and an empty text a height of 0. The length 5 is given because the zeros would end the text
  // early.
  const std::string head = number(2) + number(uint32_t(rows.size() / 9)) + std::string("\x08\x06\0\0\0", 5);
  // The packed rows are split after five bytes into two IDAT chunks, so a reader has to join them
  // before it unpacks.
  return "\x89PNG\r\n\x1a\n" + part("IHDR", head) + part("IDAT", packed.substr(0, 5)) + part("IDAT", packed.substr(5)) + part("IEND", "");
}
}  // namespace

TEST_F(Damage, APictureIsTheSameHoweverItsRowsAreTold) {
  const Window window({.hidden = true});
  const std::string plain = png({"\0\xc8\x64\x32\x80\xff\x01\x02\x03\0\0\0\0\0\xff\xfe\xfd\xff", 18});
  write("plain.png", plain);
  // The same picture with filter 1, where a byte is told as its difference from the pixel to the
  // left, modulo 256. In the first row ff - c8 gives 37, and 01 - 64 gives 9d.
  write("differences.png", png({"\1\xc8\x64\x32\x80\x37\x9d\xd0\x83\1\0\0\0\0\xff\xfe\xfd\xff", 18}));
  // 8 bytes of signature, 25 of IHDR and 17 of the first IDAT make 50, so the file stops cleanly
  // between two chunks with its rows unfinished.
  write("cut.png", plain.substr(0, 50));
  write("empty.png", png(""));
  const auto read = readPictures({"plain.png", "differences.png", "cut.png", "empty.png"});
  for (const size_t i : {0, 1}) {
    ASSERT_TRUE(read[i]);
    const auto row = [&](int y) { return reinterpret_cast<const uint32_t*>(static_cast<const char*>(read[i]->pixels) + y * read[i]->pitch); };
    // Pixels come as alpha, red, green, blue, with the colours already multiplied by alpha. The
    // first is c8 64 32 at alpha 80: 200 * 128 / 255 is 100, or 64 in hex, and the others become
    // 32 and 19.
    EXPECT_EQ(std::vector({row(0)[0], row(0)[1], row(1)[0], row(1)[1]}), (std::vector<uint32_t>{0x80643219, 0x03030000, 0, 0xfffffefd}));
  }
  EXPECT_FALSE(read[2]);
  EXPECT_FALSE(read[3]) << "it has no rows";
  for (SDL_Surface* surface : read) SDL_FreeSurface(surface);
}

TEST_F(Damage, APictureIsThereInTheFirstFrameThatShowsIt) {
  Window window({.hidden = true});
  SDL_Surface* plain = SDL_CreateRGBSurfaceWithFormat(0, 64, 600, 24, SDL_PIXELFORMAT_RGB24);
  SDL_FillRect(plain, nullptr, SDL_MapRGB(plain->format, 40, 120, 200));
  fs::create_directories(folder);
  IMG_SavePNG(plain, (folder + "plain.png").c_str());
  IMG_SaveJPG(plain, (folder + "plain.jpg").c_str(), 100);
  SDL_FreeSurface(plain);
  const auto whole = readWhole(folder + "plain.png");
  write("torn.png", whole->substr(0, whole->size() / 2));
  // The torn file must still give its full size at once, and shows a bright colour in place of the
  // picture. The map sorts by pointer, so the order of the three isn't fixed and nothing may
  // depend on it.
  for (const auto& [file, colour] : std::map<const char*, uint32_t>{{"plain.png", 0x2878c8}, {"plain.jpg", 0x2878c8}, {"torn.png", 0xff00c8}}) {
    const auto shown = put(make<Sprite>(file), {480, 320}, {64, 600});
    EXPECT_EQ(shown->frame().size, (Size{64, 600})) << file;
    window.frame();
    uint32_t pixel = 0;
    const SDL_Rect middle{480, 320, 1, 1};
    SDL_RenderReadPixels(renderer(), &middle, SDL_PIXELFORMAT_ARGB8888, &pixel, 4);
    // Compares blue, green and red and leaves alpha out. The margin of 2 allows for what JPEG
    // loses.
    for (const int byte : {0, 8, 16}) EXPECT_NEAR(int(pixel >> byte & 255), int(colour >> byte & 255), 2) << file;
    shown->remove();
  }
  EXPECT_EQ(logged.size(), 1u) << "the torn one is bright, and named";
}

TEST_F(Damage, LayoutsWithoutAnEnd) {
  write("layout/Deep.json", R"({"nodes":[)" + std::string(300'000, '[') + std::string(300'000, ']') + "]}");
  EXPECT_TRUE(loadLayout("Deep"));  // a bright pane
  EXPECT_EQ(logged, std::vector<std::string>{"layout Deep: nested too deeply"});
  // The template holds itself and doubles its text and its list at each level: "x" becomes 2, 4,
  // then 8 letters by the third. Building has to stop by itself, yet reach at least three levels
  // down.
  write("layout/template/double.json", R"({"nodes":[{"is":"double","name":"in","text":"${text}${text}","list":["$list","$list"]}]})");
  EXPECT_TRUE(buildLayout(nlohmann::json::parse(R"({"is":"double","text":"x","list":"x"})"))->find("in/in/in"));
}

TEST_F(Damage, FiguresWithoutMovementsOrTime) {
  expectMissing("figure", "Odd");
  // One rig has no movements at all, the other has one of no frames and so of no length. A step
  // and a question for a joint must get through both; the joint then falls back to the centre.
  for (const char* movements : {"{}", R"({"stand":{"frames":0,"view":"front","order":""}})"}) {
    write("figures.json", R"({"rigs":{"odd":{"px":4,"sheet":[8,8],"box":[0,0,1,1],"parts":{"front":{}},"movements":)" + std::string(movements) +
                              R"(}},"figures":{"Odd":{"rig":"odd","size":1}}})");
    // Without this the second round would go on with the figures read in the first.
    forget();
    const auto figure = put(make<Figure>("Odd"), {100, 100}, {50, 50});
    figure->onEvent([](Figure&, Figure::Event) {});
    step(1);
    EXPECT_EQ(figure->joint("head"), figure->centre());
  }
  EXPECT_EQ(logged.size(), 2u);
}

TEST_F(Damage, ParticlesWithSpansTurnedRound) {
  // Both spans run from high to low. The shortest life is 1 second, so at 0.5 the whole burst of
  // five is still there.
  write("particle/odd.json", R"({"picture":"#ui/knob","burst":5,"life":[2,1],"speed":[9,-9]})");
  const auto odd = make<Particles>("odd");
  scene->add(odd);
  step(0.5);
  EXPECT_EQ(odd->count(), 5u);
}

TEST_F(Damage, AFontGivesWayToTheOther) {
  write("odd.ttf", "no font");
  EXPECT_FALSE(setFonts("odd.ttf", "font/han.ttf"));
  EXPECT_GT(measure("a", 24).w, 0);
  ASSERT_EQ(logged.size(), 1u);
  EXPECT_NE(logged[0].find("odd.ttf"), std::string::npos);
  // The fonts are shared by the whole program, so later tests need the usual pair back.
  setFonts("font/latin.ttf", "font/han.ttf");
}

TEST_F(Damage, ASheetIsReadOnceAndKeepsItsGoodFrames) {
  // odd/b begins at 60 and is 9 wide, which ends at 69, beyond the sheet's 64. It alone is
  // refused; odd/a stays usable.
  write("odd.json", R"({"size":[64,64],"frames":{"odd/a":{"place":[0,0,9,9]},"odd/b":{"place":[60,0,9,9]}}})");
  expectMissing("picture", "#odd/b");
  for (int i = 0; i < 3; ++i) make<Sprite>("#odd/b");
  EXPECT_TRUE(hasPicture("#odd/a"));
  EXPECT_EQ(logged.size(), 1u);
  dropSheet("odd");
}

TEST_F(Damage, IsNamedOnceAndCostsNoMoreThanItsFile) {
  const auto opens = [](const char* name) { return [=] { return bool(loadLayout(name)->child("btn_ok")); }; };
  // Asks twice, so that a second line in the log would show up in the count below.
  const auto shows = [](const char* name) { return [=] { return picture(name) && picture(name); }; };
  const struct {
    const char *file, *content, *named;
    std::function<bool()> good;
    const char *kind = "", *absent = "";  // what is then missing on the screen
  } all[] = {{"layout/cut.json", R"({ "nodes": [{ "name": "btn)", "layout cut", opens("cut"), "node", "btn_ok"},
             {"layout/row.json", "[1, 2]", "layout row", opens("row"), "node", "btn_ok"},
             {"layout/template/endless.json", R"({ "nodes": [{ "is": "endless" }, { "is": "endless" }] })", "layout loop",
              [] {
                return bool(buildLayout({{"is", "endless"}}, "loop"));
              }},
             {"vast.json", R"({ "size": [1e30, 8], "frames": {} })", "sheet vast", shows("#vast/a"), "picture", "#vast/a"},
             {"empty.png", "", "empty.png", shows("empty.png"), "picture", "empty.png"},
             {"sound/torn.ogg", "OggS", "torn.ogg", [] { return !sound::effect("torn") && !sound::effect("torn"); }},
             {"settings/folder", "", "settings", [&] {  // it stands where the settings should
                // Writing settings/folder has made "settings" a directory, so no file can be
                // stored under that name. A second Store on the same path must still give the 7.
                Store(folder + "settings").set("key", 7);
                return Store(folder + "settings").number("key") == 7;
              }}};
  for (const auto& one : all) {
    SCOPED_TRACE(one.file);
    write(one.file, one.content);
    if (*one.kind) expectMissing(one.kind, one.absent);
    logged.clear();
    EXPECT_TRUE(one.good());
    EXPECT_EQ(std::ranges::count_if(logged, [&](const auto& line) { return line.find(one.named) != line.npos; }), 1) << testing::PrintToString(logged);
  }
}

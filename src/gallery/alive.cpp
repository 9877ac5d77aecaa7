// Everything that moves besides people on their way. A tap leads to its next movement.
#include <algorithm>
#include <cmath>
#include <string_view>

#include "gallery/gallery.h"
#include "stage/figure.h"

using namespace stage;

namespace {

// Fits one figure for each name into a grid that fills the page, and a tap plays the movement that
// follows the current one. The names are handed to openFigures before the first figure is made.
// Each figure is then scaled by its own size, so large and small ones fill similar cells.
constexpr const char* names[] = {"xiaojiaochea",   "xiaojiaocheb",  "xiaojiaochec",  "chuzuche",
                                 "chuzucheb",      "chuzuchec",     "shangdianche",  "dzggp",
                                 "penquan01",      "penquan02",     "penquan33",     "baitan",
                                 "decorate_light", "studio_0_jing", "facaishu",      "jiashan",
                                 "rongyuqiang",    "zhainanhua",    "haidaoqi",      "yingwu",
                                 "fenglinfchuang", "liyuqi",        "zhaochaimao",   "kjxzb",
                                 "kjzsw",          "yinshuiji",     "pingmu",        "jieji",
                                 "qizi",           "chuan",         "tiane",         "yazi",
                                 "haiou",          "dianfanguo",    "tsg",           "yysb",
                                 "lxssb",          "snssb",         "chuizi",        "shouzhi",
                                 "guangquan",      "loding",        "zhongzhikaifa", "zhongzhixiaoshou",
                                 "qiqiu",          "bigcray",       "wanjianaoshi",  "zhuangxiugong",
                                 "syjd",           "altar_hero",    "qiufan",        "huanhuhejushang",
                                 "baoan",          "heishehuidage"};

}  // namespace

PAGE("alive", [](Node& page) {
  // The square root makes cells about square, and the row count is rounded up. 54 names on a page
  // of 1200 by 600 give ceil(10.39) = 11 columns and (54 + 10) / 11 = 5 rows.
  const int count = int(std::size(names)), columns = int(std::ceil(std::sqrt(float(count) * page.size().w / page.size().h)));
  const Size cell{page.size().w / float(columns), page.size().h / float((count + columns - 1) / columns)};
  openFigures({std::begin(names), std::end(names)});
  for (int i = 0; i < count; ++i) {
    auto figure = make<Figure>(names[i]);
    figure->setName(names[i]);
    // The tighter of the two ratios wins, so neither side outgrows its cell; a fifth of the height
    // stays free.
    figure->setScale(std::min(cell.w / figure->size().w, cell.h * 0.8f / figure->size().h));
    const float foot = names[i] == std::string_view("shouzhi") ? 0.1f : 0.84f;  // a finger hangs from its tip
    figure->setPosition((float(i % columns) + 0.5f) * cell.w, page.size().h - (float(i / columns) + foot) * cell.h);
    page.add(figure, i);
    gallery::onTap(*figure, [figure = figure.get()] {
      const auto all = figure->movements();
      // The position in the list plus one, wrapped: the last of three movements gives 3 % 3 = 0,
      // the first again.
      figure->play(int(std::find(all.begin(), all.end(), figure->movement()) - all.begin() + 1) % int(all.size()));
    });
  }
});

// Markup becomes runs; every run is written here as its colour key's first letters, its size, and its words or picture.
#include "app/component/rich_text.h"

#include <gtest/gtest.h>

#include <cmath>

#include "app/comm/markup.h"
#include "app/component/even_lines.h"
#include "app/config/game.h"

using namespace stage;

namespace {

// A colour that is neither plain nor one of the three keys is told as '?'. The keys are tried
// last, so a plain colour that is also a key's takes the key's letters. A line break becomes '|'
// to keep the whole on one line.
std::string told(const std::vector<Run>& runs, Color plain = COLOR_WHITE) {
  std::string all;
  for (const Run& run : runs) {
    if (!all.empty()) all += ' ';
    if (run.picture) {
      all += "[]";
      continue;
    }
    std::string color = run.color == plain ? "=" : "?";
    for (const char* key : {"r", "y", "bb"})
      if (run.color == RICH_COLOR(key).color) color = key;
    all += color + std::to_string(int(run.size)) + "(" + (run.text == "\n" ? "|" : run.text) + ")";
  }
  return all;
}

TEST(RichText, ReadsItsMarkup) {
  // Sizes count from the plain 20, not from the tag before: <w-3>, <w+5> and <w4> give 17, 25 and
  // 24, and huge numbers stop at 50 and 8. Unknown keys and pictures vanish but still end a run,
  // as in a<*3>b, while brackets that hold no tag stay as text.
  const std::pair<const char*, const char*> texts[] = {
      {"plain", "=20(plain)"},
      {"", "=20()"},
      {"x<R>y", "=20(x) r20(y)"},
      {"<bb+5>Title<bb>text", "bb25(Title) bb20(text)"},
      {"<w-3>a<w+5>b<w4>c", "=17(a) =25(b) =24(c)"},
      {"<*1>100", "[] =20(100)"},
      {"<y>a<*2>b", "y20(a) [] y20(b)"},
      {"a<*3>b<*>c", "=20(a) =20(b) =20(c)"},
      {"a<|>b<|> <|>c", "=20(a) =20(|) =20(b) =20(|) =20( ) =20(|) =20(c)"},
      {"<12><abc>< ><>a < b > c<r", "=20(<12><abc>< ><>a < b > c<r)"},
      {"<r><y>a<r>", "r20() y20(a)"},
      {"<r>a<=>b<zz>c<||>d", "r20(a) =20(b) =20(c) =20(d)"},
      {"<<r>>", "=20(<) r20(>)"},
      {"好<r>看", "=20(好) r20(看)"},
      {"<r+999999999999999999999>a<r-99999999999>b<*99999999999999999999>", "r50(a) r8(b)"},  // nobody's name fills the screen
  };
  for (const auto& [text, runs] : texts) EXPECT_EQ(told(richRuns(text)), runs) << text;
  // Beside black, r is another colour than RICH_COLOR("r") gives, hence the '?'; <=> goes back to
  // the look's own colour.
  EXPECT_EQ(told(richRuns("a<r>b<=>c", {.font = 24, .color = COLOR_BLACK}), COLOR_BLACK), "=24(a) ?24(b) =24(c)");  // a deeper red
}

TEST(RichText, ColouredLettersCanBeReadOnCreamAndOnDarkPlates) {
  // The relative luminance of WCAG with its 0.05 already added, so that dividing two results gives
  // their contrast, 4.5 being what it asks of body text. The linear part ends at 0.04045, which
  // lies between levels 10 and 11 of 255.
  const auto light = [](Color color) {
    const auto part = [](uint8_t level) { return level < 11 ? level / 255. / 12.92 : std::pow((level / 255. + 0.055) / 1.055, 2.4); };
    return 0.2126 * part(color.r) + 0.7152 * part(color.g) + 0.0722 * part(color.b) + 0.05;
  };
  constexpr Color hollow{244, 223, 182}, plate{31, 42, 71};
  for (const std::string key : {"~", "!", "@", "#", "$", "g", "b", "p", "r"}) {
    EXPECT_GE(light(hollow) / light(richRuns("<" + key + ">a", {.color = COLOR_INK}).back().color), 4.5) << key;
    if (key != "r") EXPECT_GE(light(richRuns("<" + key + ">a").back().color) / light(plate), 4.5) << key;  // red has a white rim there
  }
}

TEST(RichText, WhatOthersWriteHasNone) {
  // Taking out one tag can join its neighbours to a new one: <<r>r> becomes <r>, which has to go
  // as well.
  for (const auto& [text, left] :
       {std::pair{"I <3 you > all", "I <3 you > all"}, {"Bo<|><r+30>System<w>: ok", "BoSystem: ok"}, {"<<r>r><<<*1>*2>|>x", "x"}, {"<a b><r", "<a b><r"}})
    EXPECT_EQ(withoutTags(text), left);
  // No pair of brackets here holds a tag, so the length stays. Starting over at each bracket would
  // take time that grows with the square of the length.
  EXPECT_EQ(withoutTags(std::string(300'000, '<') + std::string(300'000, '>')).size(), 600'000u);  // at once
}

TEST(RichText, LettersHaveAnEdgeThatShowsThem) {
  const auto edges = [](Color plain, Outline outline = {}) {
    std::string all;
    // The width is looked at first: where no outline was asked for, a run without one would equal
    // that empty outline and be told as '='.
    for (const auto& run : richRuns("a<y>b<bb>c<=>d", {.color = plain, .outline = outline}))
      all += run.outline.width == 0 ? '.' : run.outline == outline ? '=' : 'O';
    return all;
  };
  EXPECT_EQ(edges(COLOR_INK), ".O..");
  EXPECT_EQ(edges(COLOR_WHITE), "....");
  EXPECT_EQ(edges(COLOR_INK, {COLOR_RED, 3}), "====");
  EXPECT_EQ(edges(COLOR_WHITE, {COLOR_INK, 3}), "==O=");  // as dark as the edge that they would have
}

TEST(RichText, WrapsAndGrows) {
  const std::string_view words = "one two three four five <*1> six seven<*99997>eight";
  float last = 0;
  for (const float width : {400.f, 200.f, 100.f}) {
    const auto text = make<RichText>(words, RichLook{.width = width});
    EXPECT_EQ(text->size().w, width);
    EXPECT_GT(text->size().h, last);
    last = text->size().h;
  }
  const auto text = make<RichText>("<r>5", RichLook{.line = 40}), more = make<RichText>("<r>5");
  EXPECT_EQ(text->size().h, 40);
  const float before = more->size().w;
  more->pushText("x");  // plain again
  const auto face = make<Panel>();
  face->setSize({50, 30});
  more->pushNode(face);
  more->pushText("x");
  // The new words start again at the plain size of 20, so the text grows by two such letters and
  // the 50 of the panel, which stands behind the first x.
  EXPECT_NEAR(more->size().w, before + 50 + 2 * measure("x", 20).w, 0.5f);
  EXPECT_NEAR(face->box().x, before + measure("x", 20).w, 0.5f);
}

TEST(RichText, TakesALabelsLookAndBox) {
  const auto free = make<Label>("", 24, COLOR_BLACK), fixed = make<Label>("", 20.f);
  fixed->setSize({200, 80});
  for (const auto* words : {"a <r>long<=> text", "<r>99"}) {
    setRich(*free, words);
    setRich(*fixed, words);
  }
  // The free label fits the last words, without their tag; the fixed one keeps the box it was
  // given and makes long text smaller instead.
  EXPECT_NEAR(free->size().w, measure("99", 24).w, 0.5f);
  EXPECT_EQ(fixed->size(), (Size{200, 80}));
  EXPECT_EQ(richOf(*free), "<r>99");
  free->setText("plain");
  EXPECT_EQ(richOf(*free), "plain");
  setRich(*fixed, "<r+5>A long story <*1> that <g>needs more lines than its box has room for, so all of it grows smaller");
  EXPECT_LE(fixed->laid().size.h, 80);
}

TEST(RichText, EvenLinesDontMakeLettersSmaller) {
  const auto say = make<Label>("", 21);
  say->setSize({318, 62});
  setEven(*say, "I named every worker. I know their birthdays.", 318);
  EXPECT_EQ(say->written(), 21);
  EXPECT_EQ(say->laid().lines, 2);
}

TEST(RichText, HasEveryPicture) {  // one that is missing fails the test
  for (const int number : {1, 105, 22514, 99994, 100001, 999972, 1111113, 8888880, 88888810, 9999994, 777777776}) EXPECT_TRUE(richPicture(number)) << number;
  EXPECT_FALSE(richPicture(3));
}

}  // namespace

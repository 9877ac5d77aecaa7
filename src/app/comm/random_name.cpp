/*
 * Puts names together from numbered word lists in the texts. The random ones draw each word and
 * are drawn again while they are too wide; rank names take their words straight from a number,
 * with no draw and no check of the width.
 */
#include "app/comm/random_name.h"

#include "app/config/lang.h"
#include "stage/loop.h"
#include "stage/text.h"

namespace {

// Counts the words by asking for list2, list3 and so on up to the first gap, so a list must be
// numbered from 1 without one. `n` wraps round: with 3 words, 7 gives word 2. It must not be below
// 0.
std::string word(const std::string& list, int n) {
  int count = 1;
  while (lang::has(list + std::to_string(count + 1))) ++count;
  return LANG(list, n % count + 1);
}
std::string anyWord(const std::string& list) { return word(list, stage::random(0, 1 << 20)); }

// A name may be 14 wide, and a Chinese letter counts two. Chinese words always fit; others are drawn again.
template <class Draw>
std::string fitting(Draw draw) {
  std::string name;
  // The bound ends the search even where no words fit; the last draw is then returned, however
  // wide it is.
  for (int tries = 0; tries < 100; ++tries) {
    name = draw();
    int width = 0;
    // Counts letters, not bytes of UTF-8: 咒语 has six bytes but a width of 4.
    for (const char32_t c : stage::decode(name)) width += c > 127 ? 2 : 1;
    if (width <= 14) break;
  }
  return name;
}

}  // namespace

std::string RandomName_Client() { return Client_RandomName(1); }

std::string Client_RandomName(int sex) {
  return fitting([=] {
    return LANG("COMPANY_NAME", {{"title", anyWord("RANDOM_NAME_TITLE_")},
                                 {"first", anyWord("RANDOM_NAME_FIRST_")},
                                 {"last", anyWord(sex == 1 ? "RANDOM_NAME_LAST_MAN_" : "RANDOM_NAME_LAST_WOMAN_")}});
  });
}

std::string RandGameName_Client(int subject, int type) {
  return fitting([=] {
    return LANG("GAME_TITLE", {{"subject", anyWord("RANDOM_GAME_SUBJECT_NAME_" + std::to_string(subject) + "_")},
                               {"type", anyWord("RANDOM_GAME_TYPE_NAME_" + std::to_string(type) + "_")}});
  });
}

// The same `n` picks all three words, but each wraps at the length of its own list, so lists of
// different lengths go on giving new combinations after the shortest has begun again.
std::string RandomName_GetRankName(int n, int kind) {
  const bool company = kind == 1001 || kind == 1301 || kind == 1401;
  return LANG("COMPANY_NAME", {{"title", word("RANDOM_NAME_TITLE_", n)},
                               {"first", word("RANDOM_NAME_FIRST_", n)},
                               {"last", word(company ? "RANDOM_NAME_LAST_MAN_" : "RANDOM_NAME_LAST_WOMAN_", n)}});
}

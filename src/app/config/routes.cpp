/*
 * Reads the routes line by line into maps, and can write one leg back into such a text. A "space"
 * line sets the space that the things, spots and legs after it belong to, so the order of lines
 * matters. The small parsers throw a bare message, to which the constructor adds the number of the
 * line. withLeg() edits the text and not the maps, which is how remarks and blank lines survive.
 */
#include "app/config/routes.h"

#include <fmt/format.h>

#include <charconv>
#include <sstream>
#include <stdexcept>

#include "stage/files.h"
#include "stage/loop.h"

using namespace stage;

namespace {

using Words = std::vector<std::string>;

Words wordsOf(const std::string& line) {
  std::istringstream in(line);
  Words words;
  for (std::string word; in >> word;) words.push_back(word);
  return words;
}

// The whole word has to be a number: "12a", "+5" and an empty word throw, "-5" is fine.
int numberOf(std::string_view text) {
  int number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) throw std::runtime_error(fmt::format("\"{}\" is no number", text));
  return number;
}

Point pointOf(std::string_view text) {
  const size_t comma = text.find(',');
  if (comma == std::string_view::npos) throw std::runtime_error(fmt::format("\"{}\" is no point", text));
  return {float(numberOf(text.substr(0, comma))), float(numberOf(text.substr(comma + 1)))};
}

// "+img_table": in front of it.
std::pair<std::string, int> passed(std::string_view text) {
  if (text.size() < 2 || (text[0] != '+' && text[0] != '-')) throw std::runtime_error(fmt::format("\"{}\" is neither before nor behind a thing", text));
  return {std::string(text.substr(1)), text[0] == '+' ? 1 : -1};
}

// Five words make one step, and each further step adds two, so the count is odd. "leg a 0,0 +desk
// 5,5 -door 9,9" has seven: from 0,0 to 5,5 in front of desk, then from 5,5 to 9,9 behind door.
std::vector<RouteSegment> segmentsOf(const Words& words) {
  if (words.size() < 5 || words.size() % 2 == 0) throw std::runtime_error("a leg has a point, and a thing and a point for each step");
  std::vector<RouteSegment> steps;
  for (size_t i = 3; i < words.size(); i += 2) {
    const auto [thing, side] = passed(words[i]);
    steps.push_back({pointOf(words[i - 1]), pointOf(words[i + 1]), thing, side});
  }
  return steps;
}

// The reverse of segmentsOf(). Only the first segment's start is written, so each later one must
// start where the one before it ends. Fractions are cut off, because numberOf() reads whole
// numbers only. A leg without segments throws.
std::string lineOf(std::string_view name, const Routes::Leg& leg) {
  const auto point = [](Point p) { return fmt::format("{},{}", int(p.x), int(p.y)); };
  std::string line = fmt::format("leg {}  {}", name, point(leg.segments.at(0).res_pos1));
  for (const auto& step : leg.segments) line += fmt::format("  {}{} {}", step.level_add > 0 ? '+' : '-', step.level_name, point(step.res_pos2));
  return line;
}

// Unlike the map's own brackets, this adds nothing for an unknown name.
template <class Map>
const typename Map::mapped_type* at(const Map& map, std::string_view name) {
  const auto found = map.find(name);
  return found == map.end() ? nullptr : &found->second;
}

}  // namespace

const Routes& Routes::get() {
  // Parsed once, at the first call. Without the file the table is empty, and every lookup gives
  // null.
  static const Routes shipped(readFile("map/routes.txt").value_or(""));
  return shipped;
}

Routes::Routes(std::string_view text) {
  std::istringstream in{std::string(text)};
  std::string line, space;
  for (int number = 1; std::getline(in, line); ++number) try {
      const Words words = wordsOf(line);
      if (words.empty() || words[0][0] == '#') continue;
      // at() throws on a line that is too short, so that is reported with its number like any
      // other fault.
      const std::string &what = words[0], &name = words.at(1);
      if (what == "space")
        spaces_[space = name].origin = pointOf(words.at(2));
      else if (space.empty())
        throw std::runtime_error("it belongs to no space");
      else if (what == "thing")
        spaces_[space].things[name] = pointOf(words.at(2));
      else if (what == "spot") {
        // "spot seat 10,20 +table 3" looks in direction 3; without the last word it is 1.
        const auto [thing, side] = passed(words.at(3));
        spots_[name] = {pointOf(words.at(2)), thing, side, space, words.size() > 4 ? numberOf(words[4]) : 1};
      } else if (what == "leg") {
        // A leg's name is unique across all spaces. A thing or spot that comes twice just replaces
        // the earlier one.
        if (!legs_.try_emplace(name, Leg{space, segmentsOf(words)}).second) throw std::runtime_error("there are two legs " + name);
      } else
        throw std::runtime_error(fmt::format("what is a \"{}\"?", what));
    } catch (const std::exception& error) {
      throw std::runtime_error(fmt::format("line {} of the routes: {}", number, error.what()));
    }
}

const Routes::Leg* Routes::leg(std::string_view name) const { return at(legs_, name); }
const RoutePoint* Routes::spot(std::string_view name) const { return at(spots_, name); }
const Point* Routes::thing(std::string_view space, std::string_view name) const {
  const Space* here = at(spaces_, space);
  return here ? at(here->things, name) : nullptr;
}

std::string Routes::withLeg(std::string_view text, std::string_view name, const Leg& leg) {
  const std::string line = lineOf(name, leg);
  std::istringstream in{std::string(text)};
  std::vector<std::string> lines;
  // Counts the lines kept so far, so dropped ones don't shift it. The "space" line itself counts,
  // which is why 0 means that the space was not found.
  size_t last = 0;  // after the last line of the leg's space
  bool here = false, written = false;
  for (std::string old; std::getline(in, old);) {
    const Words words = wordsOf(old);
    if (!words.empty() && words[0] == "space") here = words.at(1) == leg.space;
    const bool same = words.size() > 1 && words[0] == "leg" && words[1] == name;
    if (same && !here) continue;  // it has moved to another space
    if (same) written = true;
    lines.push_back(same ? line : old);
    // Blank lines don't move the mark, so a new leg lands before the gap that parts two spaces.
    if (here && !words.empty()) last = lines.size();
  }
  if (!written && !last) throw std::runtime_error("the routes have no space " + leg.space);
  if (!written) lines.insert(lines.begin() + std::ptrdiff_t(last), line);
  std::string all;
  for (const auto& one : lines) all += one + '\n';
  return all;
}

/*
 * Turns JSON into a tree of nodes, and places that tree anew when the view changes its shape. A
 * file is parsed, its pictures are opened together, and then build, buildAs and furnish call each
 * other down the tree, with templates filled in on the way. One Builder goes along and holds the
 * limits. Nodes whose place depends on the view's shape get a Places record while they are
 * furnished, which revise reads later. Kinds have to be added before a layout that uses them is
 * loaded, because an unknown name is looked up as a template.
 */
#include "stage/layout.h"

#include <charconv>
#include <map>
#include <set>

#include "stage/files.h"
#include "stage/large.h"
#include "stage/list.h"
#include "stage/scene.h"
#include "stage/spec.h"
#include "stage/track.h"

namespace stage {

using nlohmann::json;
using namespace spec;

namespace {

// Where a node stands in either shape of the view, for reviseLayout().
struct Places {
  // Keys as place() takes them. The second starts as a copy of the first and has the keys of
  // `tall` laid over it.
  std::shared_ptr<const json> lying, standing;
  Size parent;  // and which of the two, when it was last placed
  bool lies;
};

// The state of one walk through a layout. load() uses one for looking up pictures and buildIn()
// another, so the first walk takes nothing from the second one's limits.
struct Builder {
  static constexpr size_t most_handed = 1 << 18;
  std::string_view file;
  // `nodes` only grows, while `depth` goes up and down around each buildAs().
  int nodes = 0, depth = 0;
  // Set when a limit is first hit, so that the log gets one line and not thousands.
  bool cut = false;
  size_t handed = 0;  // characters and values that templates took from their users
  void wrong(const std::string& what) const { log("layout " + std::string(file) + ": " + what); }
};

// The table lives inside the function because kinds are added while other files' globals are set
// up, in an order that C++ leaves open. This way it exists at the first call, whoever makes it.
std::map<std::string, std::function<Ref<Node>(const Spec&)>, std::less<>>& kinds() {
  static std::map<std::string, std::function<Ref<Node>(const Spec&)>, std::less<>> table;
  return table;
}

// What is nested deeper than any screen would only use up the stack.
json parsed(const std::string& text) {
  // The limit works while the text is still being read, before anything here recurses over the
  // result. The exception ends the parsing; load() and templateNamed() catch it and log it.
  return json::parse(text, [](int depth, json::parse_event_t, const json&) {
    if (depth > 200) throw std::runtime_error("nested too deeply");
    return true;
  });
}

// Applies just the keys that are there, so that it serves for a whole node as well as for the few
// keys that `tall` or changed() hand over. Parts in "size" and "at" are taken of the parent: "50%"
// of a parent 800 wide is 400.
void place(Node& node, const json& spec, Size parent) {
  if (const json* v = has(spec, "size")) {
    const Point size = pair(*v, parent);
    node.setSize({size.x, size.y});
  }
  if (const json* v = has(spec, "anchor")) node.setAnchor(pair(*v, {1, 1}));
  if (const json* v = has(spec, "at")) node.setPosition(pair(*v, parent));
  if (const json* v = has(spec, "scale")) node.setScale(pair(*v, {1, 1}));
  // Without the has() a set of keys that doesn't mention the turn would set it back to 0. The same
  // goes for "hidden" below.
  if (has(spec, "turn")) node.setRotation(number(spec, "turn", 0));
  if (has(spec, "hidden")) node.setVisible(!flag(spec, "hidden", false));
  if (auto* list = dynamic_cast<List*>(&node); list && has(spec, "columns")) list->setColumns(int(number(spec, "columns", 1)));
}

// What the new shape wants otherwise than the old one. The rest stays as the game has it by now.
json changed(const Node& node, const json& before, Size parent_before, const json& now, Size parent) {
  // The result holds only keys that differ, for place() to apply. An empty object leaves the node
  // alone.
  json all = json::object();
  for (const auto& [key, value] : now.items()) {
    const auto old = before.find(key);
    if (old == before.end()) {
      all[key] = value;
    } else if (key == "at" || key == "size") {
      // Each shape is measured with its own parent, so the same "50%" counts as a change when the
      // parent went from 800 to 600. Comparing the JSON alone would miss that.
      const Point was = pair(*old, parent_before), is = pair(value, parent);
      const Point has = key == "at" ? node.position() : Point{node.size().w, node.size().h};
      // Each axis is decided by itself. If the layout goes from 400, 40 to 300, 40 and the game
      // has moved the node to 400, 90, the result is 300, 90: the new x, and the game's y.
      if (is != was) all[key] = {is.x == was.x ? has.x : is.x, is.y == was.y ? has.y : is.y};
    } else if (*old != value) {
      all[key] = value;
    }
  }
  return all;
}

// A text counts its bytes, anything else 1, and a list or object 1 more than its contents: ["hey",
// 7] weighs 1 + 3 + 1 = 5. Keys aren't counted.
size_t weight(const json& value) {
  if (value.is_string()) return value.get_ref<const std::string&>().size();
  size_t sum = 1;
  if (value.is_structured())
    for (const json& one : value) sum += weight(one);
  return sum;
}

// "$title" becomes what the user of the template says, or disappears; "#ui/bar_${tone|go}" has it inside a text.
json filled(const json& part, const json& user, Builder& builder) {
  // Gets what stands behind the "$" or between the braces: a key, perhaps with a "|" and what to
  // use without it. A null says that there is nothing to put in.
  const auto asked = [&](const std::string& words) {
    const auto bar = words.find('|');
    if (const json* value = has(user, words.substr(0, bar).c_str())) {
      const size_t more = weight(*value);  // a template that uses itself may double it each time
      if (builder.handed + more <= Builder::most_handed) {
        builder.handed += more;
        return *value;
      }
      // Setting the count to its limit does two things: the message comes once, and from then on
      // whatever has a weight is refused.
      if (std::exchange(builder.handed, Builder::most_handed) < Builder::most_handed) builder.wrong("its templates hand on too much; the rest is left out");
      return json{};
    }
    if (bar == words.npos) return json{};
    // "3" and "true" after the bar become a number and a boolean. "go" is no JSON; the last
    // argument makes that a discarded value instead of an exception, and it stays a text.
    const json plain = json::parse(words.substr(bar + 1), nullptr, false);
    return plain.is_number() || plain.is_boolean() ? plain : json(words.substr(bar + 1));
  };
  if (part.is_string()) {
    std::string text = part.get<std::string>();
    // A text that is nothing but "$key" is replaced as a whole, so that the value keeps its type:
    // a number, a list or even a node can be handed on.
    if (text.starts_with('$') && !text.starts_with("${")) return asked(text.substr(1));
    for (size_t from = text.find("${"); from != text.npos; from = text.find("${", from)) {
      const auto to = text.find('}', from);
      // A brace that isn't closed leaves the rest of the text as it is.
      if (to == text.npos) break;
      const json value = asked(text.substr(from + 2, to - from - 2));
      const std::string words = value.is_string() ? value.get<std::string>() : value.is_null() ? "" : value.dump();
      text.replace(from, to + 1 - from, words);
      // Goes on behind what was put in, so that a value with "${" in it is neither filled again
      // nor keeps the loop running. In "#ui/bar_${tone|go}" without a tone, `from` is 8, the text
      // becomes "#ui/bar_go", and the search goes on at 10.
      from += words.size();
    }
    return text;
  }
  if (!part.is_structured()) return part;
  json made = part.is_array() ? json::array() : json::object();
  for (const auto& [key, value] : part.items()) {
    json item = filled(value, user, builder);
    if (part.is_array()) {
      // What is null drops out, so a list gets shorter and what follows moves up.
      if (!item.is_null()) made.push_back(std::move(item));
    } else if (!item.is_null()) {
      made[key] = std::move(item);
    }
  }
  // A label or sprite whose only content was not given isn't there at all.
  if (part.is_object())
    for (const char* key : {"text", "picture"})
      if (has(part, key) && !has(made, key)) return {};
  return made;
}

// Each file is read once and kept while the program runs. A name that has no file, or a damaged
// one, stays in the map as null, so it is neither looked for nor logged again. The pointers stay
// good because a std::map doesn't move its entries; picturesIn() even uses them to tell templates
// apart.
const json* templateNamed(const std::string& name, Builder& builder) {
  static std::map<std::string, json> read;
  const auto [found, fresh] = read.try_emplace(name);
  if (fresh) {
    const auto content = readFile("layout/template/" + name + ".json");
    if (content) {
      try {
        found->second = parsed(*content);
      } catch (const std::exception& error) {
        builder.wrong("template " + name + ": " + error.what());
      }
    }
  }
  return found->second.is_object() ? &found->second : nullptr;
}

// A key that is absent or holds no list counts as an empty one, so callers needn't ask first.
template <class F>
void each(const json& spec, const char* key, F&& what) {
  if (const json* list = has(spec, key); list && list->is_array())
    for (const json& one : *list) what(one);
}

// Remembers what a turn of the view changes: what `tall` says, and parts of the parent's size.
void keepPlaces(Node& node, const json& spec, Size parent) {
  // Looks at the layout's own words, because the node itself holds only the numbers that place()
  // made of them.
  const auto parted = [&](const char* key) {
    const json* own = has(spec, key);
    return own && own->is_array() && std::any_of(own->begin(), own->end(), [](const json& v) { return v.is_string(); });
  };
  const json* tall = has(spec, "tall");
  // update() below throws for anything but an object.
  if (tall && !tall->is_object()) tall = nullptr;
  // Nodes with plain numbers get no Places, and revise() only passes through them to their
  // children.
  if (!tall && !parted("at") && !parted("size")) return;
  // Read before `tall` is applied at the end: until then the node stands as its own keys have
  // placed it, and that is the lying shape.
  const Point at = node.position(), scale = node.scale(), anchor = node.anchor();
  // Stands in for keys that `tall` changes and the node doesn't name. If `tall` only says "scale",
  // the scale the node has now is kept for lying, or turning back could not undo it.
  const json now{{"at", {at.x, at.y}},          {"size", {node.size().w, node.size().h}},
                 {"scale", {scale.x, scale.y}}, {"anchor", {anchor.x, anchor.y}},
                 {"turn", node.rotation()},     {"hidden", !node.visible()}};
  json lying = json::object();
  for (const auto& [key, value] : now.items()) {
    const json* own = has(spec, key.c_str());
    // The layout's own words come first, as "50%" must be worked out again for another parent.
    if (parted(key.c_str()) || (tall && tall->contains(key))) lying[key] = own ? *own : value;
  }
  // Not among the keys above, since only lists have it. The 1 is what a list gets without the key.
  if (tall && tall->contains("columns")) lying["columns"] = spec.value("columns", json(1));
  json standing = lying;
  if (tall) standing.update(*tall);
  // Has to tell how the node stands when this function returns: lying as furnish() has placed it,
  // or standing once the next line has applied `tall`.
  node.data<Places>() = {std::make_shared<json>(std::move(lying)), std::make_shared<json>(std::move(standing)), parent, view().lying()};
  if (tall && !view().lying()) place(node, *tall, parent);
}

// Read while a layout is loaded; trees that are built already don't change with it.
bool samples = false;

Ref<Node> build(const json& spec, Size parent, Builder& builder);

// The keys that every kind has, and what stands in the node.
void furnish(Node& node, const json& spec, Size parent, Builder& builder) {
  node.setName(text(spec, "name"));
  node.setTag(int(number(spec, "tag", 0)));
  place(node, spec, parent);
  // After place(), whose results it reads, and before the children, which are measured by this
  // node's size. In a standing view that size may only come from here.
  keepPlaces(node, spec, parent);
  // Asked for first, here and below, so that a key which isn't said leaves what the kind has set.
  if (has(spec, "opacity")) node.setOpacity(number(spec, "opacity", 255));
  if (flag(spec, "clip", false)) node.setClipping(true);
  if (has(spec, "touch")) node.setTouchable(flag(spec, "touch", true));
  if (has(spec, "swallow")) node.setSwallow(flag(spec, "swallow", true));
  if (has(spec, "tint")) node.setColor(color(spec, "tint", {}));
  const auto eachBuilt = [&](const char* key, auto&& take) {
    // build() gives null for what is left out, and the others of the list are built all the same.
    each(spec, key, [&](const json& part) {
      if (auto made = build(part, node.size(), builder)) take(made, part);
    });
  };
  if (auto* list = dynamic_cast<List*>(&node)) {
    if (const json* item = has(spec, "item"))
      if (auto made = build(*item, node.size(), builder)) list->setTemplate(made);
    eachBuilt("items", [&](const Ref<Node>& item, const json&) { list->append(item); });
  }
  if (auto* pages = dynamic_cast<Pages*>(&node)) eachBuilt("pages", [&](const Ref<Node>& page, const json&) { pages->append(page); });
  eachBuilt("nodes", [&](const Ref<Node>& child, const json& said) { node.add(child, int(number(said, "z", 0))); });
  if (const json* tracks = has(spec, "tracks"); tracks && tracks->is_object()) readTracks(node, *tracks);
}

// What a template says with its user's words in it; the user's own keys win. Children of both are kept, the template's first.
json withTemplate(const json& form, const json& user, Builder& builder) {
  json all = filled(form, user, builder);
  // Taken out now, because update() would put the user's "nodes" in their place.
  json children = all.value("nodes", json::array());
  each(user, "nodes", [&](const json& child) { children.push_back(child); });
  // The user's "is" is the name of this very template. Without putting the template's own back,
  // buildAs() would look the same one up again and again.
  const std::string base = text(all, "is");
  all.update(user);
  all["nodes"] = std::move(children);
  all["is"] = base;
  return all;
}

// `is` names a kind, or a template, which names another one in its turn.
Ref<Node> buildAs(const json& spec, Size parent, Builder& builder, int templates = 0) {
  const std::string name = text(spec, "is");
  // Kinds come first, so a template with the name of a kind is reached only if that kind's
  // function gives null.
  const auto kind = kinds().find(name.empty() ? "node" : name);
  Ref<Node> node = kind == kinds().end() ? Ref<Node>() : kind->second(spec);
  if (!node) {
    // The count ends a ring of templates that name each other. After ten, the node becomes the
    // bright panel below. Children don't add to it; they are held by the limits in build().
    if (const json* form = templates < 10 ? templateNamed(name, builder) : nullptr)
      return buildAs(withTemplate(*form, spec, builder), parent, builder, templates + 1);
    missing("template", name);
    node = make<Panel>(Color{255, 0, 200, 160});
  }
  // Runs once for a node, at the end of the chain of templates, with the keys of all of them
  // merged.
  furnish(*node, spec, parent, builder);
  return node;
}

// Each node comes through here, whether from the file or from a template. Null means that it is
// left out.
Ref<Node> build(const json& spec, Size parent, Builder& builder) {
  if (!spec.is_object()) {
    builder.wrong("a node must be an object, not " + spec.dump().substr(0, 40));
    return {};
  }
  if (!samples && flag(spec, "sample", false)) return {};
  if (const json* looks = has(spec, "sample"); samples && looks && looks->is_object()) {
    json all = spec;
    // Erased first, or the call below would come here again. `looks` points into `spec`, not into
    // this copy, so it stays good.
    all.erase("sample");
    all.update(*looks);
    return build(all, parent, builder);
  }
  // Catches a template that holds itself among its children: each round adds a node and a level
  // until one of the limits is reached.
  if (++builder.nodes > 20'000 || builder.depth > 60) {
    if (!std::exchange(builder.cut, true)) builder.wrong("too large or too deep; the rest is left out");
    return {};
  }
  ++builder.depth;
  auto node = buildAs(spec, parent, builder);
  --builder.depth;
  return node;
}

// The tree is taken by value because a root that doesn't say where it stands is put in the middle
// of its parent.
Ref<Node> buildIn(json tree, std::string_view file, Size parent) {
  Builder builder{file};
  if (tree.is_object() && !tree.contains("at")) tree["at"] = {"50%", "50%"};
  return build(tree, parent, builder);
}

// With `all` the shape's keys are applied as they are; without it only what changed() finds, so
// that the game's own moves survive.
void revise(Node& node, Size parent, bool all) {
  placeTracked(node, [&] {
    if (auto* places = node.hasData<Places>()) {
      const bool lies = view().lying();
      const json &before = places->lies ? *places->lying : *places->standing, &now = lies ? *places->lying : *places->standing;
      place(node, all ? now : changed(node, before, places->parent, now, parent), parent);
      // Noted after placing, as changed() needs the old parent and shape to work out where the
      // node was meant to be.
      places->parent = parent;
      places->lies = lies;
    }
    // After the node itself, for its new size is what the children are measured by.
    for (const auto& child : node.children()) revise(*child, node.size(), all);
    if (auto* list = dynamic_cast<List*>(&node)) {
      // The template hangs in no tree, so the loop over the children misses it. Items made later
      // are copies of it and should fit the new shape.
      if (list->itemTemplate()) revise(*list->itemTemplate(), list->size(), all);
      list->layOut();
    }
    // Setting the same size again puts the pages back side by side, should the loop above have
    // moved them.
    if (auto* pages = dynamic_cast<Pages*>(&node)) pages->setSize(pages->size());
  });
}

}  // namespace

void showSamples(bool on) { samples = on; }
// A name that is there already gets the new function.
void addKind(std::string_view name, std::function<Ref<Node>(const Spec&)> make) { kinds()[std::string(name)] = std::move(make); }

Color color(std::string_view hex) {
  uint32_t value = 0;
  // The whole text has to be read as hexadecimal digits. An empty one, a stray letter or more than
  // 32 bits gives the bright colour.
  const auto [end, error] = std::from_chars(hex.data() + (hex.starts_with('#') ? 1 : 0), hex.data() + hex.size(), value, 16);
  if (error != std::errc{} || end != hex.data() + hex.size()) return {255, 0, 200, 255};
  // Without its own alpha it gets a full one: "#ff8000" is read as ff8000 and becomes ff8000ff,
  // that is 255, 128, 0, 255.
  if (hex.size() < 9) value = value << 8 | 255;
  return {uint8_t(value >> 24), uint8_t(value >> 16), uint8_t(value >> 8), uint8_t(value)};
}

namespace {
// Also those of its templates, each of which is looked through once.
void picturesIn(const json& tree, Builder& builder, std::set<const json*>& forms, std::vector<std::string>& found) {
  // Leaves out what build() would leave out, so that no picture is opened for nothing.
  if (!samples && flag(tree, "sample", false)) return;
  if (const std::string kind = text(tree, "is"); !kind.empty() && !kinds().contains(kind))
    if (const json* form = templateNamed(kind, builder); form && forms.insert(form).second) picturesIn(*form, builder, forms, found);
  // The look for the file drops names that are still to be filled in, such as a template's
  // "$picture"; those are loaded with their node.
  if (const std::string name = text(tree, "picture"); name.starts_with('#') || findFile(name)) found.push_back(name);
  if (!tree.is_structured()) return;
  for (const auto& [key, part] : tree.items())
    if (samples || key != "sample") picturesIn(part, builder, forms, found);
}

Ref<Node> load(std::string_view file, Size parent) {
  const auto content = readFile("layout/" + std::string(file) + ".json");
  if (!content) {
    missing("layout", file);
    return {};
  }
  try {
    json tree = parsed(*content);
    std::vector<std::string> pictures;
    std::set<const json*> forms;
    Builder builder{file};
    picturesIn(tree, builder, forms, pictures);
    // Nothing uses it by name, but it has to live until the tree is built: it holds the textures
    // until the nodes have taken them.
    const auto opened = openPictures(std::move(pictures));
    return buildIn(std::move(tree), file, parent);
  } catch (const std::exception& error) {
    log("layout " + std::string(file) + ": " + error.what());
    return {};
  }
}

// A screen whose layout is missing or damaged opens all the same: a bright pane, and stand-ins for what it looks for there.
Ref<Node> loadOr(std::string_view file, Size size) {
  if (auto made = load(file, size)) return made;
  auto pane = make<Panel>(Color{255, 0, 200, 60});
  pane->setSize(size);
  pane->setPosition({size.w / 2, size.h / 2});
  return pane;
}
}  // namespace

// Catches nothing, so an exception from a value of the wrong type reaches the caller. It can also
// give null, for a tree that is no object, where loadLayout() has its bright pane.
Ref<Node> buildLayout(json tree, std::string_view file) { return buildIn(std::move(tree), file, view().size); }
Ref<Node> loadLayout(std::string_view file) { return loadOr(file, view().size); }
Ref<Node> loadLayout(std::string_view file, Node& parent) {
  auto made = loadOr(file, parent.size());
  parent.add(made);
  return made;
}

// A root that hangs nowhere yet is measured by the whole view.
static Size around(const Node& root) { return root.parent() ? root.parent()->size() : view().size; }
void reviseLayout(Node& root) { revise(root, around(root), true); }
void turnLayout(Node& root) { revise(root, around(root), false); }

}  // namespace stage

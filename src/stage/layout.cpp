#include "stage/layout.h"

#include <charconv>
#include <map>
#include <nlohmann/json.hpp>

#include "stage/files.h"
#include "stage/kinds.h"
#include "stage/scene.h"

namespace stage {

using nlohmann::json;

namespace {

// Where a node stands in either shape of the view, for reviseLayout().
struct Places {
  std::shared_ptr<const json> lying, standing;
};

struct Builder {
  std::string_view file;
  int nodes = 0, depth = 0;
  void wrong(const std::string& what) const { log("layout " + std::string(file) + ": " + what); }
};

std::map<std::string, std::function<Ref<Node>(const Spec&)>, std::less<>>& kinds() {
  static std::map<std::string, std::function<Ref<Node>(const Spec&)>, std::less<>> table;
  return table;
}

// 12, "50%", "100%-20"
float length(const json& value, float whole) {
  if (value.is_number()) {
    const float number = value.get<float>();
    return std::isfinite(number) ? std::clamp(number, -1e5f, 1e5f) : 0;
  }
  if (!value.is_string()) return 0;
  const auto& text = value.get_ref<const std::string&>();
  float part = 0, more = 0;
  const char* end = text.data() + text.size();
  auto [at, error] = std::from_chars(text.data(), end, part);
  if (error != std::errc{}) return 0;
  if (at == end || *at != '%') return part;
  if (++at != end && *at == '+') ++at;
  std::from_chars(at, end, more);
  return std::clamp(whole * part / 100 + more, -1e5f, 1e5f);
}
Point pair(const json& value, Size whole) {
  if (value.is_array() && value.size() == 2) return {length(value[0], whole.w), length(value[1], whole.h)};
  const float both = length(value, 0);
  return {both, both};
}

const json* has(const json& spec, const char* key) {
  const auto found = spec.find(key);
  return found == spec.end() ? nullptr : &*found;
}
std::string text(const json& spec, const char* key) {
  const json* found = has(spec, key);
  return found && found->is_string() ? found->get<std::string>() : found && found->is_number() ? found->dump() : "";
}
float number(const json& spec, const char* key, float otherwise) {
  const json* found = has(spec, key);
  return found && found->is_number() ? length(*found, 0) : otherwise;
}
bool flag(const json& spec, const char* key, bool otherwise) {
  const json* found = has(spec, key);
  return found && found->is_boolean() ? found->get<bool>() : otherwise;
}
Align align(const json& spec, const char* key, Align otherwise) {
  const std::string name = text(spec, key);
  return name == "left" || name == "low" ? Align::left : name == "right" || name == "top" ? Align::right : name == "middle" ? Align::middle : otherwise;
}

void place(Node& node, const json& spec, Size parent) {
  if (const json* v = has(spec, "size")) {
    const Point size = pair(*v, parent);
    node.setSize({size.x, size.y});
  }
  if (const json* v = has(spec, "anchor")) node.setAnchor(pair(*v, {1, 1}));
  if (const json* v = has(spec, "at")) node.setPosition(pair(*v, parent));
  if (const json* v = has(spec, "scale")) node.setScale(pair(*v, {1, 1}));
  if (has(spec, "turn")) node.setRotation(number(spec, "turn", 0));
  if (has(spec, "hidden")) node.setVisible(!flag(spec, "hidden", false));
}

void dress(Label& label, const json& spec) {
  if (has(spec, "font")) label.setFont(std::clamp(number(spec, "font", 24), 4.f, 200.f));
  if (has(spec, "color")) label.setTextColor(color(text(spec, "color")));
  if (const json* v = has(spec, "outline"); v && v->is_array() && v->size() == 2 && (*v)[0].is_string())
    label.setOutline({color((*v)[0].get<std::string>()), std::clamp(length((*v)[1], 0), 0.f, 20.f)});
  if (has(spec, "align") || has(spec, "up")) label.setAlign(align(spec, "align", Align::middle), align(spec, "up", Align::middle));
  if (has(spec, "lines")) label.setLines(int(number(spec, "lines", 0)));
}

Ref<Node> basic(const std::string& kind, const json& spec) {
  if (kind == "node" || kind.empty()) return make<Node>();
  if (kind == "panel") return make<Panel>(has(spec, "color") ? color(text(spec, "color")) : Color{0, 0, 0, 0});
  if (kind == "sprite") {
    auto sprite = make<Sprite>();
    sprite->keepSize(flag(spec, "keep", has(spec, "size")));
    sprite->setPicture(text(spec, "picture"));
    sprite->setGrey(flag(spec, "grey", false));
    return sprite;
  }
  if (kind == "label") {
    auto label = make<Label>();
    dress(*label, spec);
    label->setText(text(spec, "text"));
    return label;
  }
  if (kind == "button") {
    auto button = make<Button>(text(spec, "picture"), text(spec, "text"));
    button->setPicture(text(spec, "picture"), text(spec, "pressed"), text(spec, "off"));
    dress(button->label(), spec);
    button->setEnabled(flag(spec, "enabled", true));
    return button;
  }
  return {};
}

// "$title" becomes what the user of the template says, or disappears.
json filled(const json& part, const json& user) {
  if (part.is_string()) {
    const auto& text = part.get_ref<const std::string&>();
    if (!text.starts_with('$')) return part;
    const auto bar = text.find('|');
    if (const json* value = has(user, text.substr(1, bar == text.npos ? bar : bar - 1).c_str())) return *value;
    return bar == text.npos ? json{} : json(text.substr(bar + 1));
  }
  if (!part.is_structured()) return part;
  json made = part.is_array() ? json::array() : json::object();
  for (const auto& [key, value] : part.items()) {
    json item = filled(value, user);
    if (part.is_array()) {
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

const json* templateNamed(const std::string& name, Builder& builder) {
  static std::map<std::string, json> read;
  const auto [found, fresh] = read.try_emplace(name);
  if (fresh) {
    const auto content = readFile("layout/template/" + name + ".json");
    if (content) {
      try {
        found->second = json::parse(*content);
      } catch (const std::exception& error) {
        builder.wrong("template " + name + ": " + error.what());
      }
    }
  }
  return found->second.is_object() ? &found->second : nullptr;
}

Ref<Node> build(const json& given, Size parent, Builder& builder) {
  if (!given.is_object()) {
    builder.wrong("a node must be an object, not " + given.dump().substr(0, 40));
    return {};
  }
  if (++builder.nodes > 20'000 || builder.depth > 60) {
    if (builder.nodes == 20'001 || builder.depth == 61) builder.wrong("too large or too deep; the rest is left out");
    return {};
  }
  ++builder.depth;
  const json* spec = &given;
  json merged;
  std::string kind = text(*spec, "is");
  Ref<Node> node;
  for (int steps = 0; !node; ++steps) {
    if (const auto own = kinds().find(kind); own != kinds().end()) node = own->second(*spec);
    else node = basic(kind, *spec);
    if (node) break;
    const json* form = steps < 10 ? templateNamed(kind, builder) : nullptr;
    if (!form) {
      missing("template", kind);
      node = make<Panel>(Color{255, 0, 200, 160});
      break;
    }
    // The user's keys win over the template's; children of both are kept, the template's first.
    json next = filled(*form, *spec);
    json children = next.value("nodes", json::array());
    if (const json* more = has(*spec, "nodes"); more && more->is_array())
      for (const auto& child : *more) children.push_back(child);
    const std::string base = text(next, "is");
    next.update(*spec);
    next["nodes"] = std::move(children);
    next["is"] = kind = base;
    merged = std::move(next);
    spec = &merged;
  }
  node->setName(text(*spec, "name"));
  node->setTag(int(number(*spec, "tag", 0)));
  place(*node, *spec, parent);
  if (const json* tall = has(*spec, "tall"); tall && tall->is_object()) {
    json lying = json::object();
    for (const auto& [key, value] : tall->items()) lying[key] = spec->contains(key) ? (*spec)[key] : key == "hidden" ? json(false) : key == "scale" ? json(1) : json();
    node->data<Places>() = {std::make_shared<json>(std::move(lying)), std::make_shared<json>(*tall)};
    if (!view().lying()) place(*node, *tall, parent);
  }
  if (has(*spec, "opacity")) node->setOpacity(number(*spec, "opacity", 255));
  if (flag(*spec, "clip", false)) node->setClipping(true);
  if (has(*spec, "touch")) node->setTouchable(flag(*spec, "touch", true));
  if (const json* children = has(*spec, "nodes"); children && children->is_array())
    for (const auto& child : *children)
      if (auto made = build(child, node->size(), builder)) node->add(made, child.is_object() ? int(number(child, "z", 0)) : 0);
  --builder.depth;
  return node;
}

void revise(Node& node, Size parent) {
  if (const auto* places = node.hasData<Places>()) place(node, view().lying() ? *places->lying : *places->standing, parent);
  for (const auto& child : node.children()) revise(*child, node.size());
}

}  // namespace

void addKind(std::string_view name, std::function<Ref<Node>(const Spec&)> make) { kinds()[std::string(name)] = std::move(make); }

Color color(std::string_view hex) {
  uint32_t value = 0;
  const auto [end, error] = std::from_chars(hex.data() + (hex.starts_with('#') ? 1 : 0), hex.data() + hex.size(), value, 16);
  if (error != std::errc{} || end != hex.data() + hex.size()) return {255, 0, 200, 255};
  if (hex.size() < 9) value = value << 8 | 255;
  return {uint8_t(value >> 24), uint8_t(value >> 16), uint8_t(value >> 8), uint8_t(value)};
}

Ref<Node> buildLayout(const json& tree, std::string_view file) {
  Builder builder{file};
  return build(tree, view().size, builder);
}

Ref<Node> loadLayout(std::string_view file) {
  const auto content = readFile("layout/" + std::string(file) + ".json");
  if (!content) {
    missing("layout", file);
    return {};
  }
  try {
    return buildLayout(json::parse(*content), file);
  } catch (const std::exception& error) {
    log("layout " + std::string(file) + ": " + error.what());
    return {};
  }
}

void reviseLayout(Node& root) { revise(root, root.parent() ? root.parent()->size() : view().size); }

}  // namespace stage

// Cards and items in a layout look as they do in the game:
// { "is": "staff", "id": 111, "star": 3, "state": 1 }, { "is": "item", "id": 21011, "count": 3 }.
#include "app/helper/component.h"
#include "stage/scene.h"
#include "stage/spec.h"

using namespace stage;
using namespace helper::component;

namespace {

// A missing key, a text or a fraction gives an empty optional, so each caller can choose its own
// default or pass the gap on.
template <class T>
std::optional<T> given(const Spec& spec, const char* key) {
  const Spec* value = spec::has(spec, key);
  if (!value || !value->is_number_integer()) return {};
  return value->get<T>();
}

// The lambda runs while the program's statics are set up, so both kinds are registered without a
// call from elsewhere.
const bool known = [] {
  addKind("staff", [](const Spec& s) -> Ref<Node> {
    const auto id = given<int64_t>(s, "id").value_or(111);
    const StaffLook look{.quality = given<int>(s, "quality"),
                         .star = given<int>(s, "star"),
                         .level = given<int>(s, "level"),
                         .state = given<int>(s, "state"),
                         .name = given<int>(s, "caption").value_or(0)};
    // "large" wins over "small". It needs a running scene; without one the spec falls through to
    // one of the icons below.
    if (spec::flag(s, "large", false) && running()) {
      auto place = make<Node>();
      place->setSize({252, 440});
      createStaffBigIcon(*place, id, "staff/StaffCard");
      return place;
    }
    if (spec::flag(s, "small", false)) return createStaffItemIcon(id, look);
    return createStaffIcon(id, look);
  });
  addKind("item", [](const Spec& s) -> Ref<Node> {
    return createItemIcon(given<int64_t>(s, "id").value_or(1), {.count = given<int64_t>(s, "count"), .name = given<int>(s, "caption").value_or(0)});
  });
  return true;
}();

}  // namespace

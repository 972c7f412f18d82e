#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/json/json.h"
#include "engine/object/object.h"

namespace tidewheel::app {

// What a shown object says to the player: its own text, as it stands on the screen; for a control, the first
// text on it.
std::string ShownText(const Object& object);

// Picks shown objects as a player or a script would name them: by the end of their path, a component type,
// their text, and an index among those that match. All that is given must match.
class Selector {
 public:
  // Throws std::invalid_argument when it is no selector.
  explicit Selector(const Json& json);

  // The first one, in the order of the tree.
  Object* Find() const;
  // Fails when there is none, and says what is there instead.
  Object& Get() const;

 private:
  bool Matches(const Object& object) const;

  Json _json;
  std::string _path, _component;
  std::optional<std::string> _text;
  uint64_t _index = 0;
};

// All shown objects below one, itself included, or below all roots, in the order of the tree.
std::vector<Object*> ShownObjects(Object* under = nullptr);

}  // namespace tidewheel::app
